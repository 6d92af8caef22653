#include "tools/journey/Journey.h"

#include "account/SigningIn.h"
#include "app/StartOptions.h"
#include "engine/interface/CanvasGroup.h"
#include "stage/tube/PopupInGameEveryoneTubeFail.h"
#include "stage/tube/TubeRun.h"
#include "tools/PretendSignIn.h"

// Runs are errands, and one that goes on fails again. The road's stages are weighed by the losses that it tells of.
TEST_F(TubeRun, TheJourneyTakesNoRunForALostStage) {
    Enter("goal apple 900");
    StartRun("tuto");
    const int stage = Model().currentStage();
    testing::internal::CaptureStdout();
    const Ref<GameObject> journey(Journey::Begin(stage + 1, 1).gameObject);
    EXPECT_TRUE(WaitUntil(IsOpen<PopupInGameEveryoneTubeFail>, 300));
    Wait(1);
    GameObject::Destroy(journey);
    const std::string said = testing::internal::GetCapturedStdout();
    EXPECT_THAT(said, testing::HasSubstr("Start: "));
    EXPECT_THAT(said, testing::Not(testing::HasSubstr("lost")));
}

// Two who play at once would take it from each other for ever. The cards may be out of reach at first.
TEST_F(SigningIn, TheJourneyTakesNobodyElsesAccount) {
    ASSERT_TRUE(Start());
    StartOptions::Given().player = "robin";
    std::string account;
    PopupManager::Instance().Show<PretendSignIn>(
        {{PretendSignIn::EParam::KIND, "SETTING_FACEBOOK"}},
        [&](const Parameters& answer) { account = answer.Get<std::string>(PretendSignIn::EParam::ACCOUNT); });
    Wait(1);
    const auto cards = PopupManager::Instance().topPopup()->gameObject->AddComponent<CanvasGroup>();
    cards->interactable = false;
    const Journey& journey = Journey::Begin(2);
    WaitUntil([&] { return journey.hand.IsBusy(); }, 1);
    cards->interactable = true;
    WaitUntil([&] { return !account.empty(); }, 3);
    EXPECT_EQ(account, "Robin");
    StartOptions::Given() = {};
}

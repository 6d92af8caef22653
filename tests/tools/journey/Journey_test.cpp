#include "tools/journey/Journey.h"

#include "stage/tube/PopupInGameEveryoneTubeFail.h"
#include "stage/tube/TubeRun.h"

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

#include "account/agegate/WithoutAgeGate.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "device/adverts/ADsWrapper.h"
#include "events/EventRound.h"
#include "tools/PopupPretendAdvert.h"
#include "tools/PopupPretendStore.h"
#include "tools/PretendAdverts.h"
#include "tools/PretendStore.h"
#include "tools/journey/Sight.h"
#include "world/hud/banners/UIBannerBase.h"

namespace {

using AdsType = ADsWrapper::AdsType;

// A player looks at an event, or watches an advert for it, and closes the lid. When they come back its round is over.
struct Look {
    const char* name;
    int event;                       // a PermanentEventExtension::EEventId
    int banner = 0;                  // an EWorldBannerId
    const char* button = "";         // that leads to it, where it has no banner
    AdsType advert = AdsType::None;  // that is watched there
    int stage = 25;

    friend std::ostream& operator<<(std::ostream& out, const Look& look) { return out << look.name; }
};

constexpr int SLEPT_OVER = 7, DAYS = 2;

class ClosedLid : public OnEventDays, public testing::WithParamInterface<Look> {
protected:
    void ServeRound() {
        const DateTime begins = DateTime::UtcNow().Date();
        Json round =
            Json::Object().Set("id", SLEPT_OVER).Set("event_id", GetParam().event).Set("subevent_id", SLEPT_OVER);
        round.Set("timer_type", 1).Set("start_date", begins.ToText());
        ServeEvents(Json::Array().Add(round.Set("end_date", begins.AddDays(DAYS).ToText())).WriteCompact());
        ServeTable("team", R"([{"key": "join_min_level", "value": "99"}])");  // their lesson would come first
    }

    // What has opened by itself, and then the event's popup.
    static void CloseAll() {
        ASSERT_TRUE(WaitUntil(
            [] {
                if (Top()) Top()->OnAndroidBackbutton();
                return PopupManager::Instance().hasNoPopup() && IsLive();
            },
            90));
    }
    static void OpenPopup() {
        ASSERT_TRUE(WaitUntil([] {
            for (const auto& banner : GameObject::FindComponents<UIBannerBase>())
                if (int(banner->BannerId) == GetParam().banner) return banner->OnClickButton(), true;
            for (const auto& button : GameObject::FindComponents<Button>())
                if (button->gameObject->name == GetParam().button) return button->Click(), true;
            return false;
        }));
        ASSERT_TRUE(WaitUntil([] { return bool(Top()); }));
        Wait(2);
    }

    static void BeginAdvert() {
        if (GetParam().advert == AdsType::None) return;
        ADsWrapper::Instance().CheckAds();
        Frames(2);
        ADsWrapper::Instance().TryViewAdvertise(GetParam().advert, true);
        ASSERT_TRUE(Meets<PopupPretendAdvert>());
    }
    static void EndAdvert() {
        if (GetParam().advert == AdsType::None) return;
        Wait(PopupPretendAdvert::LENGTH + 1);
        Press("BTN_confirm");
        Wait(4);
    }

    // All but those that lead out.
    static void PressAll() {
        const Ref<QorPopup> popup = Top();
        if (!popup) return;
        for (const Sight::Control& button : Sight::Buttons()) {
            if (Top() != popup || Text::Contains(button.name, "close") || !button.object) continue;
            button.object->GetComponent<Button>()->Click();
            Wait(1.5);
            EXPECT_FALSE(PopupManager::Instance().GetPopup<PopupPretendStore>()) << button.name << " sells";
        }
    }
};

INSTANTIATE_TEST_SUITE_P(Over, ClosedLid,
                         testing::Values(Look{"Punch", 18, 8}, Look{"Tacos", 19, 9}, Look{"Hero", 21, 16},
                                         Look{"Coffee", 40, 25}, Look{"Royale", 30, 14}, Look{"Cards", 37, 20},
                                         Look{"Roulette", 1, 3}, Look{"Wendel", 5, 5}, Look{"Growth", 25, 12},
                                         Look{"Halloween", 20, 10}, Look{"Christmas", 26, 13},
                                         Look{"Valentine", 31, 15}, Look{"Spring", 34, 17}, Look{"Wedding", 36, 23},
                                         Look{"Sandbar", 734, 26}, Look{"Wood", 735, 28},
                                         Look{"Tube", 32, 0, "BTN_everyone"},
                                         Look{"AdvertOfTube", 32, 0, "BTN_everyone", AdsType::EveryoneTube},
                                         Look{"AdvertOfCards", 37, 20, "", AdsType::TaroDoubleCash},
                                         Look{"AdvertOfQuest", 38, 0, "BTN_stage", AdsType::QuillonQuestRefresh}),
                         [](const auto& look) { return look.param.name; });

}  // namespace

TEST_P(ClosedLid, LeavesTheMapItsButtonsAndSellsNothing) {
    ServeRound();
    Approach(GetParam().stage);
    CloseAll();
    SwitchAgeGateOff();
    PretendStore::Install();
    PretendAdverts::Install();
    OpenPopup();
    BeginAdvert();
    if (HasFatalFailure()) return;
    const int cash = Cash();
    Later(TimeSpan::FromDays(DAYS));
    Wait(2);
    EndAdvert();
    Picture("over");
    PressAll();
    CloseAll();
    EXPECT_TRUE(WaitUntil([] { return bool(Sight::Find(Sight::Buttons(), "BTN_setting")); })) << Sight::Describe();
    EXPECT_GE(Cash(), cash);
}

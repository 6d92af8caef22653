#include "account/agegate/WithoutAgeGate.h"
#include "account/settings/PopupPolicyAgreeBeforePayment.h"
#include "data/model/UserFlagExtension.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/values/Text.h"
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
    int banner = 0;                  // an EWorldBannerId; without one and without a way, its popup opens by itself
    const char* way = "";            // the buttons behind that, such as "BTN_stage Bookmark_2"
    AdsType advert = AdsType::None;  // that is watched there
    int stage = 25;
    bool isInTeam = false;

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
        ServeOffers();
        ServeTable("team", R"([{"key": "join_min_level", "value": "99"}])");  // their lesson would come first
    }
    void ServeOffers() {
        ServeRows("special_offer_hvn", R"([{"id": 1, "permanent_sub_id": 7, "payment_id": 504, "end_at": 7,
                                            "order": 1, "title": "SPECIAL_OFFER_HOUSE"}])");
        ServeRows("brief_special_offer", R"([{"id": 7, "payment_id_aos": 511, "title_info": "BRIEF_OFFER_WEEKEND"}])");
        ServeRows("msg_special_offer", R"([
            {"id": 1, "season": 7, "free_item_ids": "1:0:100", "payment_id": "521,522", "bundle_path": "jukebox",
             "item_names": "JUKEBOX_PART_1,JUKEBOX_PART_2,JUKEBOX_PART_3", "letter": "JUKEBOX_LETTER",
             "daily_reward_times": 7, "start_lua_script": "jukebox_start", "end_lua_script": "jukebox_end"}])");
        ServeRows("season_offer", R"([
            {"id": 1, "offer_id": 1, "payment_id_aos": -1, "payment_id_ios": -1, "item_ids": "1:0:50",
             "popup_data": "season_offer_summer", "final_reward_data": "{\"popup\": {\"skeleton\": \"SUMMER\",
             \"asset_path\": \"pictures\", \"picture_name\": \"season_offer_summer\", \"image_size\": \"400x256\"},
             \"lua\": \"sandbar_slide\", \"reward\": \"AREA_SUMMER01_SLIDE\"}"},
            {"id": 2, "offer_id": 2, "payment_id_aos": 531, "payment_id_ios": 531}])",
                  R"({"condition_val": 7, "related_event_type": 734})");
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
    void JoinTeam() {
        bool hasJoined = false;
        Server::Instance().team_joinTeam([&](bool isSuccess) { hasJoined = isSuccess; }, 1, "Anna", 0, false);
        ASSERT_TRUE(WaitUntil([&] { return hasJoined; }));
        StartGame();
    }
    // They have had the lessons about teams and bookmarks.
    static void KnowAll() {
        UserFlagExtension::TEAM_POLICY_AGREE.Set("1");
        for (const auto& lesson : {UserFlagExtension::PIZZA_DRON_TUTORIAL, UserFlagExtension::QUILLON_TUTORIAL})
            lesson.Set(true);
    }

    static bool OpenBanner() {
        for (const auto& banner : GameObject::FindComponents<UIBannerBase>())
            if (int(banner->BannerId) == GetParam().banner) return banner->OnClickButton(), true;
        return false;
    }
    static void OpenPopup() {
        const Look& look = GetParam();
        if (look.banner) ASSERT_TRUE(WaitUntil(OpenBanner)) << Sight::Describe();
        for (const std::string& step : Text::Split(look.way, ' ')) {
            const auto press = [&] {
                for (const auto& button : GameObject::FindComponents<Button>())
                    if (button->gameObject->name == step) return button->Click(), true;
                return false;
            };
            if (look.banner) Wait(2);
            ASSERT_TRUE(step.empty() || WaitUntil(press)) << "no " << step << " in " << Sight::Describe();
            Wait(2);
        }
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
            for (const std::type_info* purchase : {&typeid(PopupPretendStore), &typeid(PopupPolicyAgreeBeforePayment)})
                EXPECT_FALSE(PopupManager::Instance().GetOpenedPopup(*purchase)) << button.name << " sells";
        }
    }
};

INSTANTIATE_TEST_SUITE_P(
    Over, ClosedLid,
    testing::Values(Look{"Punch", 18, 8}, Look{"Tacos", 19, 9}, Look{"Hero", 21, 16}, Look{"Coffee", 40, 25},
                    Look{"Royale", 30, 14}, Look{"Cards", 37, 20}, Look{"Roulette", 1, 3}, Look{"Wendel", 5, 5},
                    Look{"Growth", 25, 12}, Look{"Halloween", 20, 10}, Look{"Christmas", 26, 13},
                    Look{"Valentine", 31, 15}, Look{"Spring", 34, 17}, Look{"Wedding", 36, 23},
                    Look{"Sandbar", 734, 26}, Look{"Wood", 735, 28}, Look{"SeasonOffer", 44, 27},
                    Look{"SpecialOffer", 2, 2}, Look{"BriefOffer", 24, 11}, Look{"Jukebox", 15, 7},
                    Look{"PartOfJukebox", 15, 7, "BTN_item_3"}, Look{"Homework", 8}, Look{"Quillon", 38},
                    Look{"Pizza", 35, 0, "BTN_stage Bookmark_2"},
                    Look{.name = "Burrito", .event = 736, .way = "BTN_stage Bookmark_5", .isInTeam = true},
                    Look{.name = "Ranking", .event = 13, .way = "BTN_stage", .stage = 999},
                    Look{"Tube", 32, 0, "BTN_everyone"},
                    Look{"AdvertOfTube", 32, 0, "BTN_everyone", AdsType::EveryoneTube},
                    Look{"AdvertOfCards", 37, 20, "", AdsType::TaroDoubleCash},
                    Look{"AdvertOfQuest", 38, 0, "BTN_stage", AdsType::QuillonQuestRefresh}),
    [](const auto& look) { return look.param.name; });

}  // namespace

TEST_P(ClosedLid, LeavesTheMapItsButtonsAndSellsNothing) {
    if (WantsPictures()) OpenWindow();
    ServeRound();
    Approach(GetParam().stage);
    KnowAll();
    if (GetParam().isInTeam) JoinTeam();
    if (GetParam().banner || *GetParam().way) CloseAll();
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

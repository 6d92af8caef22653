/*
 * Plays the hot time roulette through its banner, popup and buttons on a clock that stands at
 * noon. The fixture serves one daily event and eight prizes, and LetWin decides which of them the
 * spin can draw. The tests cover a paid spin on two days, a spin that draws nothing, and hours
 * that run out while the wheel is open.
 */
#include "events/roulette/PopupHotTimeRoulette.h"

#include "data/model/records/events/RouletteReward.h"
#include "data/statics/Statics.h"
#include "data/statics/rewards/RouletteReward.h"
#include "engine/interface/Image.h"
#include "events/EventRound.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupSimple.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"
#include "world/hud/banners/UIBanner.h"

namespace {

// It is noon, and the wheel is hot from eleven to two.
class Roulette : public OnEventDays {
protected:
    Roulette() {
        if (WantsPictures()) OpenWindow();
        ServeEvents(
            R"([{"id": 1, "event_id": 1, "subevent_id": 7, "timer_type": 1, "start": "11:00", "end": "14:00",
                "ui_out": "14:00"}])");
        // Prizes 1 to 7 give 10 to 70 cash. Prize 8 gives 300 cash and a second item, and has no
        // icon of its own.
        Json prizes = Json::Array();
        for (int id = 1; id <= 8; ++id)
            prizes.Add(Json::Object()
                           .Set("id", id)
                           .Set("event_id", 7)
                           .Set("item_ids", id == 8 ? "1:0:300,5:0:2" : "1:0:" + std::to_string(id * 10))
                           .Set("icon", id == 8 ? "" : "reward_cash_1")
                           .Set("outback_percent", id == 1 ? 100 : 0));
        ServeTable("roulette_reward", prizes.WriteCompact());
    }

    // The winner's rate becomes 1 and the others' 0, so the draw is certain. A number without a
    // prize, such as 0, leaves nothing to draw.
    static void LetWin(int id) {
        for (const auto& [number, prize] : Statics::Instance().roulette_reward) prize->rate = number == id;
    }
    // Looked up anew each time because the banner comes and goes with the spin; null when it isn't
    // hanging.
    static Ref<UIBannerBase> Banner() {
        return GameObject::FindComponent<UIBanner>()->Find(ServerStatics::EWorldBannerId::BANNER_ID_ROULETTE);
    }

    // In degrees to the left or right of the pointer.
    static double PlaceOf(const std::string& slot) {
        // The wheel has to be open still, even below another popup. An angle of 350 counts as 10,
        // and a slot that isn't found as 180, the farthest, so a check for closeness fails.
        const auto wheel = PopupManager::Instance().GetPopup<PopupHotTimeRoulette>();
        for (const auto& image : wheel->gameObject->GetComponentsInChildren<Image>())
            if (image->gameObject->name == slot) {
                const double angle = image->transform->Angles().z;
                return std::min(angle, 360 - angle);
            }
        return 180;
    }
};

}  // namespace

TEST_F(Roulette, EachHotTimeHasOneSpinThatStopsAtThePrize) {
    Arrive();
    for (const auto& [winner, slot, worth] : {std::tuple(8, "slots8", 300), {1, "slots1", 10}}) {
        LetWin(winner);
        ASSERT_TRUE(Banner()) << slot;
        Banner()->OnClickButton();
        ASSERT_TRUE(Meets<PopupHotTimeRoulette>());
        // Read before the press, since the prize is paid at once and not when the wheel stops.
        const int before = Cash();
        Wait(2);
        Picture("wheel");
        Press("BTN_spin");
        EXPECT_EQ(Cash(), before + worth);
        EXPECT_FALSE(PopupHotTimeRoulette::CheckUsable());
        Wait(2);
        PressBack();
        EXPECT_FALSE(Banner());
        ASSERT_TRUE(Meets<PopupSubtitleMissionAllClear>());
        EXPECT_LE(PlaceOf(slot), 5.1);
        EXPECT_FALSE(SoundManager::Instance().IsPlaying("UI_Roulette_Roll", "sfx_ui"));
        Wait(1);
        Picture("prize");
        PressBack();
        EXPECT_TRUE(IsOnMap());

        // The banner is gone after the spin, so the popup is opened directly to show that a second
        // spin is refused and pays nothing.
        PopupManager::Instance().Show<PopupHotTimeRoulette>();
        ASSERT_TRUE(Meets<PopupHotTimeRoulette>());
        Press("BTN_spin");
        ASSERT_TRUE(Meets<PopupSimple>());
        PressBack();
        EXPECT_TRUE(IsOnMap());
        EXPECT_EQ(Cash(), before + worth);

        // Noon of the next day, within the hours again, with a new spin for the second prize.
        Later(TimeSpan::FromHours(24));
        Wait(3);
    }
}

TEST_F(Roulette, WithoutAPrizeNothingIsShownAndTheSpinIsLeft) {
    Arrive();
    LetWin(0);
    auto& won = ServerModel::Instance().roulette_reward;
    // An older win still lies in the model and must not be shown as the result of this spin.
    won = std::make_shared<ServerDatas::RouletteReward>(ServerDatas::RouletteReward{"3", "1:0:30"});  // last week
    Banner()->OnClickButton();
    ASSERT_TRUE(Meets<PopupHotTimeRoulette>());
    Press("BTN_spin");
    ASSERT_TRUE(Meets<PopupSimple>());
    Wait(1);
    PressBack();
    EXPECT_TRUE(IsOnMap());
    EXPECT_TRUE(PopupHotTimeRoulette::CheckUsable());
    EXPECT_TRUE(Banner());
    EXPECT_FALSE(SoundManager::Instance().IsPlaying("UI_Roulette_Roll", "sfx_ui"));
}

TEST_F(Roulette, ThePlayerIsToldWhenTheHoursEndBeforeTheSpin) {
    Arrive();
    Banner()->OnClickButton();
    ASSERT_TRUE(Meets<PopupHotTimeRoulette>());
    // From noon to 14:05, five minutes past the end, while the popup stays open.
    Later(TimeSpan::FromMinutes(125));
    Wait(1.5);
    EXPECT_FALSE(Banner());
    const int before = Cash();
    Press("BTN_spin");
    ASSERT_TRUE(Meets<PopupSimple>());
    PressBack();
    EXPECT_TRUE(IsOnMap());
    EXPECT_EQ(Cash(), before);
}

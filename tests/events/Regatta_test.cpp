/*
 * Plays one round of the regatta from the title to the prize, in a single test whose steps build
 * on one another. The flag earned by clearing the stage is what makes the payment due after the
 * clock has moved on, and the cash noted before that is compared after it. Most steps wait for a
 * state of the scene, as popups, loading and the captain take their own time.
 */
#include <algorithm>

#include "engine/values/Text.h"
#include "events/RegattaDays.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/rewards/PopupLetter.h"
#include "server/PopupNetworkUnavailable.h"
#include "stage/display/clear/InGameClearSubReward.h"
#include "stage/popups/PopupInGameExit.h"
#include "stage/popups/PopupInGameStart.h"
#include "tools/journey/Sight.h"
#include "world/hud/WorldMapUI.h"
#include "world/hud/banners/UIBanner.h"

class NewEvent : public RegattaDays {
protected:
    static bool IsThere(const char* object) { return bool(GameObject::Find(object)); }
    // False while a stage is still loading: isInitialized is asked first, so the controller isn't
    // touched too early. Sight::Hint() must also find a move, or there would be nothing to play.
    static bool TakesMoves() {
        const auto touch = InGame::isInitialized ? InGameController::Instance().Touch() : nullptr;
        return touch && touch->IsTouchable() && !LoadingManager::Instance().IsShowing() && Sight::Hint();
    }
    // Searches the batches of all visits recorded so far, so the message may have been sent at any
    // earlier moment.
    bool HasToldServer(std::string_view message) const {
        return std::ranges::any_of(gameServer->Journal(), [message](const auto& visit) {
            return Text::Contains(visit.arguments.Get("batch_list"), message);
        });
    }
};

TEST_F(NewEvent, IsThereForAWholeDayWithoutALineElsewhere) {
    const DateTime today = DateTime::UtcNow().Date();
    ServeRound(today, today.AddDays(1));
    Approach();
    EXPECT_TRUE(HasToldServer("event/regatta"));  // at the title
    ASSERT_TRUE(Meets<PopupLetter>());
    PressBack();
    ASSERT_TRUE(WaitUntil(IsLive));
    Wait(1);
    Picture("regatta_map");
    EXPECT_TRUE(WorldMapManager::Instance()->uiBanner()->Find(Regatta::FACTS.banner));

    WorldMapManager::Instance()->worldMapUI()->StartPuzzle();
    ASSERT_TRUE(Meets<PopupInGameStart>());
    Picture("regatta_start");
    EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupInGameStart>()->FindBookmark(Regatta::FACTS.bookmark));
    Press("BTN_start");
    ASSERT_TRUE(WaitUntil(TakesMoves, 60));

    PopupManager::Instance().Show<PopupInGameExit>();
    ASSERT_TRUE(Meets<PopupInGameExit>());
    Picture("regatta_warning");
    EXPECT_TRUE(IsThere("StakeFlag"));
    Press("BTN_continue");
    ASSERT_TRUE(WaitUntil(TakesMoves));

    // A hint with two different cells is a swap and needs a drag; with one cell it is a tap. If a
    // move doesn't bring the captain within 5 seconds another is tried, up to three.
    for (int moves = 0; moves < 3 && !IsThere("Captain"); ++moves) {
        const auto move = Sight::Hint();
        if (move && move->from != move->to) Drag(move->from, move->to);
        else if (move) Tap(move->from);
        WaitUntil([] { return IsThere("Captain"); }, 5);
    }
    ASSERT_TRUE(IsThere("Captain"));
    Picture("regatta_captain");
    ASSERT_TRUE(WaitUntil([] { return !IsThere("Captain"); }));

    InGameController::Instance().MissionFinisher()->ClearGame();
    ASSERT_TRUE(WaitUntil([] { return bool(GameObject::FindComponent<InGameClearSubReward>()); }, 60));
    Wait(1);
    Picture("regatta_clear");
    ASSERT_TRUE(WaitUntil(
        [] {
            if (Top()) Top()->OnAndroidBackbutton();  // the popup before the next stage
            return IsLive();
        },
        90));
    EXPECT_EQ(Regatta::It().Flags(), 1);

    // The round ends at the next midnight, at most 24 hours away, so 26 steps of an hour pass its
    // end.
    Frames(26, 3600);
    const int before = Cash();
    // The claim reaches the server but its answer is lost, so the first arrival has no prize to
    // show. It becomes known afterwards, and the second visit shows it.
    Order("event/update", {Fault::LOSE_REPLY});
    Visit(false);
    EXPECT_TRUE(ArrivesInPeace()) << "they haven't asked for the call";
    ASSERT_TRUE(WaitUntil([] { return bool(UnseenRewards::All(1)); })) << "the server is there again";
    Visit(false);
    ASSERT_TRUE(WaitUntil([] { return bool(Top()); }));
    // The prize contains 1:0:100, hence 100 more. A claim that was paid twice would give 200.
    EXPECT_EQ(Cash(), before + 100);
    EXPECT_FALSE(UnseenRewards::All(1)) << "the popup shows it";
    EXPECT_TRUE(WaitUntil([] { return !WorldMapManager::Instance()->uiBanner()->Find(Regatta::FACTS.banner); }));
}

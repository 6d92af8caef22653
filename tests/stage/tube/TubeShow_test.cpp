#include <algorithm>
#include <set>

#include "TubeRun.h"
#include "data/ItemIdsData.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/interface/RectTransform.h"
#include "engine/values/Random.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/blocks/BlockFactory.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "stage/tube/EveryoneTubeEffector.h"
#include "stage/tube/InGameEveryoneTubeNewRecordFloorCell.h"
#include "stage/tube/InGameEveryoneTubeTableView.h"
#include "stage/tube/PopupInGameEveryoneTubeFail.h"
#include "stage/tube/PrefabEveryoneTubeInGameRankerCell.h"
#include "tools/WrittenStages.h"

// What a run shows while it is played. The tests pay out what boxes would.
class TubeShow : public TubeRun {
protected:
    static constexpr int BOX = 24;

    void StartAmong(const std::vector<int>& likesOfOthers, int likesBefore) {
        Enter("goal apple 900");
        EventHelper::EveryoneTube::Refresh(EventHelper::EveryoneTube::It().GetRaceID(), {});  // as the popup does
        Drain();
        ServerModel& model = Model();
        model.tube_info_set.Clear();
        const auto add = [&](const std::string& id, int likes) {
            auto record = std::make_shared<ServerDatas::TubeInfo>();
            record->user_id = id;
            record->cnt = std::to_string(likes);
            model.tube_info_set.Set(id, record);
        };
        for (std::size_t i = 0; i < likesOfOthers.size(); ++i) add(std::to_string(i + 1), likesOfOthers[i]);
        if (likesBefore >= 0) add(model.user_id(), likesBefore);
        StartRun("tuto");
    }

    static EveryoneTubeEffector& Effects() { return *LayerManager::it().EffectLayer()->EveryoneTubeEffector(); }
    static void Give(int likes) { Run().UpdateLikeCount(BOX, likes); }
    static bool IsSettled() { return Effects().ActiveSmallLikeList().empty() && !Race()->IsTableUpdating(); }
    static void GiveAndSettle(int likes) {
        Give(likes);
        ASSERT_TRUE(WaitUntil(IsSettled));
        EXPECT_EQ(Race()->GetMyPoint(), Likes());
    }

    // The likes on the shelf above the player.
    static int NextShelf() {
        const float shelfBehind = Race()->GetUserProfileTransform()->Position().y + 60;
        int next = 100000;
        for (const auto& shelf : GameObject::FindComponents<InGameEveryoneTubeNewRecordFloorCell>())
            if (shelf->transform->Position().y > shelfBehind) next = std::min(next, shelf->Point());
        return next;
    }

    // The rows of the race as they stand in the window, from above.
    static std::vector<Ref<PrefabEveryoneTubeInGameRankerCell>> Rows() {
        auto rows = GameObject::FindComponents<PrefabEveryoneTubeInGameRankerCell>();
        std::ranges::sort(rows, {}, [](const auto& row) { return -row->transform->Position().y; });
        return rows;
    }
    static void ExpectOrder() {
        const auto rows = Rows();
        const float pitch = 66 * rows.at(0)->transform->Parent()->Scale().y;
        for (std::size_t i = 1; i < rows.size(); ++i) {
            EXPECT_GE(rows[i - 1]->Point(), rows[i]->Point());
            EXPECT_NEAR(rows[i - 1]->transform->Position().y - rows[i]->transform->Position().y, pitch, 0.1);
        }
        const float mine = Race()->GetUserProfileTransform()->Position().y;
        EXPECT_GT(mine, 100);  // within the window
        EXPECT_LT(mine, 385);
    }
};

TEST_F(TubeShow, LikesCarryThePlayerPastTheOthersAndOntoTheLadder) {
    StartAmong({900, 500, 300, 200, 100, 60, 40, 20, 10}, 30);
    EXPECT_FALSE(Race()->IsNewRecordDisplaying());
    EXPECT_EQ(TextOf("txtGroupCount").substr(0, 2), "11");  // the run races against the player's own record too
    EXPECT_EQ(Race()->GetMyRank(), 11);
    ExpectOrder();
    Picture("race");

    struct {
        int likes, rank, ahead;
    } const steps[] = {
        {9, 11, 10},    // not enough
        {1, 10, 20},    // as many as the next
        {25, 8, 40},    // past the player's own record
        {400, 3, 500},  // five at once
        {70, 2, 900},
    };
    for (const auto& step : steps) {
        GiveAndSettle(step.likes);
        EXPECT_EQ(Race()->GetMyRank(), step.rank);
        EXPECT_EQ(Race()->GetAheadUserTubeInfo()->cnt, std::to_string(step.ahead));
        EXPECT_EQ(TextOf("TXT_rank_mine"), Text::Format("No. {0}", step.rank));
        ExpectOrder();
        Picture("race" + std::to_string(step.rank));
    }

    const auto row = Race()->GetUserProfileTransform();
    GiveAndSettle(600);
    EXPECT_TRUE(Race()->IsNewRecordDisplaying());
    EXPECT_FALSE(Race()->IsFirstGameOnSeason());
    EXPECT_EQ(Race()->GetMyRank(), 1);
    EXPECT_EQ(Race()->GetUserProfileTransform(), row);
    EXPECT_EQ(Race()->GetBehindUserTubeInfo()->cnt, "900");
    Wait(2);
    Picture("ladder_after_race");
}

TEST_F(TubeShow, ItStandsBesideTheBoardInAWindowOfAnyShape) {
    OpenWindow();
    InstallBundle("ingame_bg");
    StartAmong({900, 500, 300}, 30);
    int lastColumn = 0;
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (LayerManager::it().BlockLayer()->GetBlockAt(cell))
            lastColumn = std::max(lastColumn, cell % BoardSize::columns);
    const float edge = Coordinate::ToBlockPosition(lastColumn).x + GameConfig::BLOCK_HALF_WIDTH;
    for (const auto& [width, height] : {std::pair{1136, 640}, {1024, 768}, {1152, 720}, {1400, 600}, {1136, 640}}) {
        DrawingDevice::ResizeWindow(width, height);
        Wait(1);
        const Rect window = GameObject::Find("Race")->GetComponent<RectTransform>()->WorldRect();
        EXPECT_GE(window.x, edge) << width;
        EXPECT_LT(window.Right(),
                  Camera::Main()->transform->Position().x + Camera::Main()->size * GameConfig::ScreenRatio())
            << width;
        Picture("beside_" + std::to_string(width));
    }
}

TEST_F(TubeShow, LikesThatLandAfterTheRaceStillCountOnTheLadder) {
    StartAmong({50}, 30);
    Give(90);
    ASSERT_TRUE(WaitUntil([] { return Effects().ActiveSmallLikeList().empty(); }));
    Wait(0.3);  // the row climbs
    EXPECT_FALSE(Race()->IsNewRecordDisplaying());
    Give(90);
    ASSERT_TRUE(WaitUntil([] { return Race()->IsNewRecordDisplaying(); }));
    EXPECT_FALSE(Effects().ActiveSmallLikeList().empty());
    Wait(4);
    EXPECT_EQ(Race()->GetMyPoint(), 180);
    EXPECT_EQ(NextShelf(), 200);
}

TEST_F(TubeShow, WhoeverHasNoRecordYetClimbsALadder) {
    StartAmong({900, 500, 300}, 0);
    EXPECT_TRUE(Race()->IsFirstGameOnSeason());
    EXPECT_EQ(TextOf("TXT_rank_mine"), "Your show");
    const float place = Race()->GetUserProfileTransform()->Position().y;
    Picture("ladder");
    struct {
        int likes, next, rank;
    } const steps[] = {{80, 100, 4}, {19, 100, 4}, {1, 200, 4}, {250, 400, 3}, {900, 1300, 1}};
    for (const auto& step : steps) {
        GiveAndSettle(step.likes);
        EXPECT_EQ(NextShelf(), step.next) << Likes();
        EXPECT_EQ(Race()->GetMyRank(), step.rank) << "others are ahead all the same";
        EXPECT_NEAR(Race()->GetUserProfileTransform()->Position().y, place, 0.1);
    }
    Picture("ladder1250");
}

TEST_F(TubeShow, NoLikeIsLostInAShowerOfHearts) {
    StartAmong({90000, 200, 100}, 5);
    for (const int likes : {1, 7, 11, 30, 60, 61}) {
        Give(likes);
        const auto hearts = int(Effects().ActiveSmallLikeList().size());
        const int level = Run().GetEffectLevel(likes);
        EXPECT_GE(hearts, level == 0 ? 1 : level == 1 ? 4 : 10);
        EXPECT_LE(hearts, level == 0 ? 2 : level == 1 ? 5 : 12);
        EXPECT_LT(Race()->GetMyPoint(), Likes()) << "they count when they land";
        ASSERT_TRUE(WaitUntil([&] { return int(Effects().ActiveSmallLikeList().size()) <= hearts / 2; }));
        Picture("landing" + std::to_string(likes));
        ASSERT_TRUE(WaitUntil([] { return Effects().ActiveSmallLikeList().empty(); }));
        EXPECT_EQ(Race()->GetMyPoint(), Likes());
    }
    for (int frame = 0; frame < 300; ++frame) {
        if (frame % 7 == 0) Run().UpdateLikeCount(Random::Int(0, 60), Random::Int(1, 60));
        if (frame == 150) Picture("shower");
        Frames(1);
        for (const auto& heart : Effects().ActiveSmallLikeList())
            ASSERT_LT(heart->transform->Position().x, 1200) << "one that flies was put away";
    }
    ASSERT_TRUE(WaitUntil(IsSettled));
    EXPECT_EQ(Race()->GetMyPoint(), Likes());
}

TEST_F(TubeShow, TurnsOnTheirWaySaveALevelAndSpentOnesDoNot) {
    StartAmong({90}, 5);
    while (Turns().RemainTurn() > 1) Turns().UpdateTurn(true);
    Run().UpdateTurnCount(BOX, 2);
    Run().UpdateTurnCount(BOX + 1, 1);
    Turns().UpdateTurn(true);
    Wait(1.5);
    Picture("turns");
    EXPECT_EQ(Turns().RemainTurn(), 0);
    EXPECT_TRUE(Effects().HasActiveBonusTurnEffect());
    Wait(0.5);
    EXPECT_EQ(Turns().RemainTurn(), 3);
    EXPECT_EQ(Run().GetRemainTurn(), 3);
    EXPECT_FALSE(Effects().HasActiveBonusTurnEffect());
    Wait(6);
    EXPECT_FALSE(Top());

    Run().UpdateTurnCount(BOX, 1);
    Wait(2);
    while (Turns().RemainTurn() > 0) Turns().UpdateTurn(true);  // while the badge still fades
    EXPECT_TRUE(Opens<PopupInGameEveryoneTubeFail>());
}

TEST_F(TubeShow, AThingHopsToTheBakerAndWhatFliesEndsWithTheStage) {
    StartAmong({90}, 5);
    Effects().DisplayTubeRewardNormalItemEffect(BOX, ItemIdsData("3:3001:1"));
    Wait(0.5);
    Picture("thing");
    const auto thing = GameObject::FindComponent<EveryoneTubeNormalItemEffect>();
    const auto baker = Race()->GetPibboSpinePosition();
    float nearest = 2000;
    for (int frame = 0; frame < 120; ++frame, Frames(1))
        nearest = std::min(nearest, (Vector2(thing->transform->Position()) - Vector2(baker)).Length());
    EXPECT_LT(nearest, 10);
    EXPECT_GT(thing->transform->Position().x, 1200) << "is put away";

    Effects().DisplayEveryoneTubeLoading();
    Wait(0.8);
    Picture("blind");
    EXPECT_TRUE(LayerManager::it().EffectLayer()->IsBlockingTouch());
    Give(60);
    Run().UpdateTurnCount(BOX, 2);
    Effects().DisplayTubeRewardNormalItemEffect(BOX, ItemIdsData("3:3001:1"));
    Effects().HideEveryoneTubeLoading();
    Effects().DisplayHiddenLevelEffect();
    Wait(0.6);
    InGameStarter::EndRunningStage();
    const auto left = [] {
        return GameObject::FindComponents<EveryoneTubeLikeEffect>(true).size() +
               GameObject::FindComponents<EveryoneTubeLikeChildEffect>(true).size() +
               GameObject::FindComponents<EveryoneTubeNormalItemEffect>(true).size() +
               GameObject::FindComponents<EveryoneTubeItemDotEffect>(true).size() +
               GameObject::FindComponents<InGameBonusTurnEffect>(true).size() +
               GameObject::FindComponents<EveryoneTubeLoading>(true).size() +
               GameObject::FindComponents<EveryoneTubeInGameHiddenEffect>(true).size();
    };
    EXPECT_EQ(left(), 0u);
    const int shown = Race() ? Race()->GetMyPoint() : 0;
    Wait(4);
    EXPECT_EQ(Race() ? Race()->GetMyPoint() : 0, shown);
}

TEST_F(TubeShow, ASecretLevelIsAnnouncedAndHasLamps) {
    Json rows = Json::Array();
    for (const Json row : Json::Parse(WrittenStages::Runs()).Items())
        if (row["type"].AsInt() == 1) rows.Add(row);
    ASSERT_GT(rows.Count(), 0);
    EnterLevels(rows.WriteCompact(), TURNS, R"([{"id": 1, "item_id": 1, "rate": 1, "items": "1:1-1"}])");
    StartRun("tuto");
    const auto isShown = [] { return bool(GameObject::FindComponent<EveryoneTubeLoading>()); };
    Effects().DisplayEveryoneTubeLoading();
    Wait(0.5);
    Picture("secret0");
    Effects().HideEveryoneTubeLoading();
    Wait(0.8);
    Picture("secret1");
    Wait(0.9);
    EXPECT_TRUE(isShown()) << "long enough to see the baker";
    Wait(0.2);
    EXPECT_FALSE(isShown());

    Effects().DisplayHiddenLevelEffect();
    const auto lit = [] {
        std::set<std::string> names;
        for (const auto& lamps : GameObject::FindComponent<EveryoneTubeInGameHiddenEffect>()
                                     ->gameObject->GetComponentsInChildren<SpriteRenderer>())
            if (lamps->IsVisible()) names.insert(lamps->gameObject->name);
        return names;
    };
    const std::set<std::string> first{"Top1", "Right1", "Bottom1", "Left1"},
        second{"Top2", "Right2", "Bottom2", "Left2"};
    EXPECT_EQ(lit(), first);
    Wait(0.6);
    Picture("lamps");
    EXPECT_EQ(lit(), second);
    Wait(0.5);
    EXPECT_EQ(lit(), first);
    Effects().HideHiddenLevelEffect();
    EXPECT_FALSE(GameObject::FindComponent<EveryoneTubeInGameHiddenEffect>());
}

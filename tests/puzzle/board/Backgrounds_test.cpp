/*
 * Checks the picture behind a stage and the animated props on it. MoveTo() sets the player's world
 * and area, from which InGameBGPainter picks a background, falling back to another one while the
 * art for it isn't installed. The later tests start real stages, compare pictures and tap the
 * props through their window positions. Two special backgrounds, for an event and for high levels,
 * replace the one of the area.
 */
#include "assets/Installed.h"
#include "core/GameConfig.h"
#include "data/model/records/Episode.h"
#include "engine/drawing/DrawingDevice.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/motion/Skeleton.h"
#include "events/royale/DiradAdizuz.h"
#include "puzzle/board/background/InGameBGMotion.h"
#include "puzzle/board/background/InGameBGPainter.h"
#include "stage/events/EventStage.h"
#include "stage/records/InGameDataManager.h"
#include "ui/popup/SimplePopup.h"

namespace {

// Every shape of the frame is somewhere on it.
constexpr std::string_view BOARD_WITH_HOLES = R"(
    . . o o o o o o o o .
    . o o o o o o o o o o
    o o o . o o . . . o o
    o o o o o o . . . o o
    o o . . o o . . . o o
    o o o . o o o o o o o
    o o o o o o o o o o o
    o o o o o o o o o o o
    o o o o o . o o o o o
)";

// Ends with the line that opens the board, so the rows can be appended directly.
constexpr const char* STAGE = "name STAGE_7\ncolours 1 2 3 4 5\nturns 25\ngoal apple 30\nboard\n";

class Backgrounds : public EventStage {
protected:
    // Puts the player into an area of a world. The record is stored under the key from
    // GameConfig::GetWorldInfo(), which is asked after the current episode has been set.
    static void MoveTo(int world, int area) {
        InGameDataManager::it().SetCurrentEpId(world);
        const auto place = std::make_shared<ServerDatas::EpisodeHvn>();
        place->area = std::to_string(area);
        ServerModel::Instance().episode_hvn_set.Set(std::to_string(int(GameConfig::GetWorldInfo())), place);
    }
};

TEST_F(Backgrounds, OneWithoutArtGivesWayToOneThatHasIt) {
    MoveTo(2, 1);
    // The bundle is listed but not installed here, so world 2 gets background 1, not the 4 it gets
    // below.
    ListBundle("ingame_bg");
    EXPECT_EQ(InGameBGPainter::GetBgEpisodeId(), 1) << "until the download is there";

    InstallBundle("ingame_bg");
    // World, area and the expected background. Area 2 of world 2 has the id 5 by
    // InGameBGPainter::GetBgIdOfArea(), but the expected result is 4, a lower one that has art.
    const int cases[][3] = {{1, 1, 1}, {1, 2, 2}, {1, 3, 2}, {2, 1, 4}, {2, 2, 4}, {2, 9, 4}, {734, 1, 4}};
    for (const auto& [world, area, background] : cases) {
        MoveTo(world, area);
        EXPECT_EQ(InGameBGPainter::GetBgEpisodeId(), background) << world << ", " << area;
    }
}

// A piece, a picture or a sound that is missing fails the test by itself.
TEST_F(Backgrounds, EachIsWholeAndItsPropsAnswer) {
    InstallBundle("ingame_bg");
    // substr(1) drops the line break with which the raw string begins, so that the text starts
    // with the first row.
    Enter(7, "turns 25", BOARD_WITH_HOLES.substr(1));
    const int cases[][3] = {{1, 1, 1}, {1, 2, 2}, {2, 1, 4}};
    for (const auto& [world, area, background] : cases) {
        SCOPED_TRACE(background);
        const std::string id = std::to_string(background);
        MoveTo(world, area);
        InGameStarter::Start("STAGE_7", world);
        ASSERT_TRUE(WaitUntil(IsPlayable));
        GameObject::Find("testModeUI")->SetActive(false);  // the developers' buttons lie over the props
        // Background 1 has a picture name of its own; the others are named after their id.
        EXPECT_EQ(GameObject::Find("BgLayer")->GetComponent<SpriteRenderer>()->sprite->name,
                  background == 1 ? "bg_day" : "backdrop_ep" + id);
        Picture("background_" + id);

        const auto motion = GameObject::FindComponent<InGameBGMotion>();
        const auto figure = motion->GetComponent<Skeleton>();
        EXPECT_EQ(motion->gameObject->name, "InGameBgMotionEpisode_" + id);
        for (const std::string prop : {"touch_0", "touch_1"}) {
            const Vector2 point = WindowPoint(motion->transform->Find(prop)->Position());
            Tap(point);
            EXPECT_EQ(figure->AnimationName(), prop);
            // One tap has been made above, so the loop starts at 1 and brings the total to
            // MULTIPLE_TOUCH_COUNT, the tap that switches to the other animation.
            for (int tap = 1; tap < InGameBGMotion::MULTIPLE_TOUCH_COUNT; ++tap) Tap(point);
            EXPECT_EQ(figure->AnimationName(), "multiple_" + prop);
            Wait(0.7);
            Picture("background_" + id + "_" + prop);
            // The figure has to be idle again before the next prop is tapped, because a prop
            // doesn't answer while another one is moving.
            EXPECT_TRUE(WaitUntil([&] { return figure->AnimationName() == "idle_1"; }, 2));
        }
        Leave();
    }
}

TEST_F(Backgrounds, APropBehindAPopupStaysStill) {
    InstallBundle("ingame_bg");
    Begin(STAGE + std::string(BOARD_WITH_HOLES.substr(1)));
    const auto motion = GameObject::FindComponent<InGameBGMotion>();
    SimplePopup::Alert("Hello");
    // Gives the popup time to appear before the tap. The tap goes to the same spot that makes the
    // prop answer on an open stage, so staying idle shows that the popup keeps it away.
    Wait(0.5);
    Tap(WindowPoint(motion->transform->Find("touch_0")->Position()));
    EXPECT_EQ(motion->GetComponent<Skeleton>()->AnimationName(), "idle_1");
}

TEST_F(Backgrounds, APropStaysInSightWhenTheWindowGetsNarrower) {
    OpenWindow();
    InstallBundle("ingame_bg");
    Enter(7, "turns 25", BOARD_WITH_HOLES.substr(1));
    MoveTo(2, 1);
    InGameStarter::Start("STAGE_7", 2);
    ASSERT_TRUE(WaitUntil(IsPlayable));
    // The window shrinks while the stage is running. The prop's position is read after two more
    // frames and must lie left of the new right edge at 800.
    DrawingDevice::ResizeWindow(800, 600);
    Frames(2);
    const auto motion = GameObject::FindComponent<InGameBGMotion>();
    EXPECT_LT(WindowPoint(motion->transform->Find("touch_0")->Position()).x, 800);
}

TEST_F(Backgrounds, TheNightShiftAndTheLanternShowHaveTheirOwn) {
    InstallBundle("ingame_bg");
    // The event runs during both passes. The second one therefore also shows that a high level
    // takes precedence over the event's background.
    Schedule(EventHelper::DiradAdizuz::It());
    for (const int background : {InGameBGPainter::BG_ID_EVENT_LAZER_ROYALE, InGameBGPainter::BG_ID_EVENT_HIGH_LEVEL}) {
        const std::string id = std::to_string(background);
        // Has to be set before Begin(), as the background is chosen when the stage starts. The
        // first pass switches it off explicitly.
        InGameStarter::SetHighLevel(background == InGameBGPainter::BG_ID_EVENT_HIGH_LEVEL);
        Begin(STAGE + std::string(BOARD_WITH_HOLES.substr(1)));
        EXPECT_EQ(GameObject::Find("BgLayer")->GetComponent<SpriteRenderer>()->sprite->name, "backdrop_ep" + id);
        Picture("background_" + id);
        Leave();
    }
}

}  // namespace

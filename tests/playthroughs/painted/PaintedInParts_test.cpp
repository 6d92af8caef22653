// The window is only painted where something has changed. Here real scenes are compared with pictures painted at once.
#include "FromTitle.h"
#include "engine/drawing/Screen.h"
#include "stage/InGameStarter.h"
#include "tools/journey/Sight.h"
#include "world/OnTheMap.h"
#include "world/WorldMapManager.h"
#include "world/WorldMapWeatherManager.h"

namespace {

void LookWhile(const std::function<void()>& step, int steps) {
    for (int i = 0; i < steps; ++i) {
        step();
        Screen::Draw();
        const auto atOnce = Screen::TakePicture();  // has waited for sheets that the window may still lack
        Screen::Draw();
        ASSERT_TRUE(Screen::ShownPicture() == atOnce) << "step " << i << "\n" << Sight::Describe();
    }
}

}  // namespace

// Its tutorial darkens all but some cells.
TEST_F(FromTitle, AStageWithCutOutsIsPaintedInParts) {
    StartGame();
    OpenWindow(568, 320);
    InGameStarter::Start("STAGE_2", 1);
    const auto play = [] {
        Frames(10);
        const auto lesson = Sight::Lesson(), move = lesson ? lesson : Sight::Hint();
        if (!move) return;
        if (move->from == move->to) Tap(move->from);
        else Drag(move->from, move->to, 2);
    };
    LookWhile(play, 25);
    InGameStarter::EndRunningStage();
}

TEST_F(OnTheMap, TheMapIsPaintedInParts) {
    Arrive();
    OpenWindow(568, 320);
    const auto sky = WorldMapManager::Instance()->WeatherManager();
    for (const char* const weather : {"fine", "snow", "rain", "fog"}) {
        SCOPED_TRACE(weather);
        sky->SetWeather(weather, "day", true);
        LookWhile([] { Frames(7); }, 5);
    }
}

/*
 * Drives the town map's weather manager and checks what a player would see and hear of it. The
 * first test follows darkness, lamps and rain through timed fades, direct changes, names that
 * aren't accepted and a hidden map. The second reads pixels of the town under a lamp, in an open
 * square and behind a popup. Within a test the weather carries over, so each step starts from the
 * look the last one left.
 */
#include "engine/drawing/Material.h"
#include "sound/SoundManager.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"
#include "ui/popup/SimplePopup.h"
#include "world/Town.h"
#include "world/WorldMapWeatherManager.h"

namespace {

class Weather : public Town {
protected:
    void Set(const std::string& weather, const std::string& time, bool isDirect = false) {
        map->WeatherManager()->SetWeather(weather, time, isDirect);
    }
    float Lamps() const { return map->WeatherManager()->LightMaterial()->lightOn; }
    float Darkness() const { return map->WeatherManager()->BrightnessColor().a; }
    // Also fails the calling test when the sound and the Rain object disagree, so one call checks
    // both.
    static bool IsRaining() {
        const bool isHeard = SoundManager::Instance().IsPlaying("Town_Rain", "sfx_ui");
        EXPECT_EQ(isHeard, bool(GameObject::Find("Rain")));
        return isHeard;
    }
};

TEST_F(Weather, ALookFadesInAndTheLampsFollowAtItsEnd) {
    ASSERT_TRUE(Boot());
    Set("rain", "night");
    Wait(0.2);
    EXPECT_TRUE(IsRaining());
    EXPECT_GT(Darkness(), 0.1f);
    EXPECT_EQ(Lamps(), 0);

    Set("snow", "day");  // ends the first fade, with its own time of day
    // Nothing waits after Set, so the interrupted night must reach its full darkness and light its
    // lamps at once.
    EXPECT_GT(Darkness(), 0.7f);
    EXPECT_EQ(Lamps(), 1);
    Wait(0.6);
    EXPECT_FALSE(IsRaining());
    EXPECT_EQ(Lamps(), 0);
    EXPECT_EQ(map->WeatherManager()->GetWeather(), "snow");

    // An unknown weather, a wrong capital and an unknown time each end as a fine day. The direct
    // rainy night before them makes sure there is something to clear.
    for (const auto& [weather, time] : {std::pair{"hail", "night"}, {"Rain", "night"}, {"rain", "dusk"}}) {
        Set("rain", "night", true);
        EXPECT_EQ(Lamps(), 1);
        Set(weather, time);
        Wait(0.6);
        EXPECT_EQ(map->WeatherManager()->GetWeather(), "fine") << weather << " " << time;
        EXPECT_EQ(Darkness(), 0);
        EXPECT_EQ(Lamps(), 0);
        EXPECT_FALSE(IsRaining());
    }

    Set("rain", "day");
    map->gameObject->SetActive(false);
    EXPECT_FALSE(IsRaining()) << "a stage doesn't hear the town's rain";
}

TEST_F(Weather, NightIsDarkButUnderTheLampsAtEveryZoom) {
    OpenWindow();
    BuildTown();
    for (const char* id : {"BAKERY", "DOOR", "ROOF", "FRONT", "TEAROOM", "LIGHTHOUSE", "FOUNTAIN"})
        Show(id, "Complete_1");
    const Vector2 underLamp = Vector2(objects->GetObject("LAMP_1")->transform->Position()) + Vector2(22, 0);
    const Vector2 square = ExtensionMethod::ConvertToWorldPosition({27, 31});
    for (const float size : {320.f, 420.f}) {
        LookAt({29, 34}, size);
        Set("fine", "day", true);
        // Taken again at each zoom, so night is compared with the same view. A red of 200 by day
        // must stay above 150 under the lamp and fall below 100 in the square.
        const int litByDay = PixelAt(underLamp).red, squareByDay = PixelAt(square).red;
        Set("fine", "night", true);
        EXPECT_GT(PixelAt(underLamp).red, litByDay * 3 / 4);
        EXPECT_LT(PixelAt(square).red, squareByDay / 2);
    }

    // A popup shows a picture of the map, which the weather darkens as much.
    for (const std::string time : {"day", "night"}) {
        Set("snow", time, true);
        const Pixel open = PixelAt(square);
        SimplePopup::Alert("");
        Wait(1);
        const Ref<QorPopup> popup = PopupManager::Instance().topPopup();
        // Without the dimming and the background, the pixel shows the map's picture itself.
        popup->ShowDimmedImage(false);
        popup->Bg()->SetActive(false);
        EXPECT_NEAR(PixelAt(square).red, open.red, 12) << time;
        EXPECT_NEAR(PixelAt(square).blue, open.blue, 12) << time;
        popup->Close(false, false);
        Frames(2);
    }

    if (!WantsPictures()) return;
    LookAt({29, 35});
    for (const std::string weather : {"fine", "rain", "fog", "snow", "flower"})
        for (const std::string time : {"day", "night"}) {
            Set(weather, time);
            // Set fades here, so the look needs frames to settle before its picture.
            Frames(6, weather == "rain" ? 0.1 : 0.33);
            Picture(weather + "_" + time);
        }
}

}  // namespace

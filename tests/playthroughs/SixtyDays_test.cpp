/*
 * Compares a game left open for weeks with one started afresh at the same moments. The first pass
 * restarts the game at each moment and notes the events, worlds, banners and bookmarks on show;
 * the second begins again on the first day with its own save folder and database, and lets the
 * hours run by without a restart. At each moment it must show the same set. Now and then it also
 * visits a stage, and at the end the count of "init" calls proves that the game didn't go back to
 * its title.
 */
#include <cstdlib>
#include <map>
#include <set>

#include "data/statics/events/PermanentEvent.h"
#include "engine/DrivenDate.h"
#include "engine/files/Files.h"
#include "engine/values/Text.h"
#include "events/EventRound.h"
#include "stage/popups/PopupInGameStart.h"
#include "tools/journey/Sight.h"
#include "world/hud/banners/UIBannerBase.h"
#include "world/hud/bookmarks/UIBookmarkBase.h"
#include "world/travel/MinimapCell.h"

namespace {

// A game that nobody closes for two months of autumn, somewhere on earth. At any time it shows the events, worlds,
// banners and bookmarks that somebody sees who starts it then.
class SixtyDays : public OnEventDays, public testing::WithParamInterface<const char*> {
protected:
    static constexpr int STAGE = 20, DAYS = 60, DAYS_BETWEEN_STAGES = 9;

    SixtyDays() {
        setenv("TZ", GetParam(), 1);
        tzset();
        Json events = Json::Array();  // the tube's first run would start by itself
        const Json all = Json::Parse(Files::ReadContent("tables/permanent_event.json").value());
        // Copies the table without the tube's event and serves the copy in its place.
        for (const Json event : all.Items())
            if (event["event_id"].AsInt() != PermanentEventExtension::EVERYONE_TUBE_EVENT) events.Add(event);
        serverOptions.tables.Set("permanent_event", events.WriteCompact());
        ServeTable("team", R"([{"key": "join_min_level", "value": "99"}])");  // their tutorial would come first
        AllowMissing("");
    }
    ~SixtyDays() override {
        unsetenv("TZ");
        tzset();
    }

    // A few days apart, at different hours, and around the first day of Lantern Wood.
    static std::set<DateTime> Moments() {
        std::set<DateTime> moments;
        for (int i = 1; i < DAYS / 6; ++i) moments.insert(FirstDay().AddDays(i * 6).AddHours(i * 7 % 24 + 0.1));
        for (const double hours : {-8.9, -0.9, 7.1, 8.1}) moments.insert(DateTime(2026, 9, 5).AddHours(hours));
        return moments;
    }
    static DateTime FirstDay() { return DateTime(2026, 9, 1); }

    // Sets the clock back to the first day and gives the pass its own files and database, so that
    // the second doesn't inherit what the first has played or seen.
    void BeginAnew(const std::string& name) {
        DrivenDate::Start(FirstDay());
        Files::UseSaveFolder(Files::TemporaryFolder() + "/" + name);
        serverOptions.database = Files::TemporaryFolder() + "/" + name + ".db";
        RestartServer();
        Approach(STAGE);
        Settle();
    }
    static void Settle() {
        ASSERT_TRUE(WaitUntil(
            [] {
                // Popups are closed one after another, as closing one may bring up the next.
                if (Top()) Top()->OnAndroidBackbutton();
                return IsLive() && PopupManager::Instance().hasNoPopup();
            },
            120))
            << Sight::Describe();
        Wait(3);
    }

    static std::set<std::string> Shown() {
        std::set<std::string> shown;
        for (const auto* event : EventHelper::EventInstances())
            for (const auto& round : event->PreCheckedEvents)
                shown.insert(Text::Format("event {0}, round {1}", round->event_id, round->subevent_id));
        for (const char* world : {"summer_19", "halloween_19"})
            if (MinimapCell::CanEnter(world)) shown.insert(world);
        for (const auto& banner : GameObject::FindComponents<UIBannerBase>())
            shown.insert(Text::Format("banner {0}", int(banner->BannerId)));

        // The bookmarks are gathered with a stage's start popup open. Settle closes it afterwards,
        // so that calling Shown leaves the player on the map.
        InGameStarter::Load(Text::Format("STAGE_{0}", STAGE), 1);
        PopupManager::Instance().Show<PopupInGameStart>();
        Wait(2);
        for (const auto& bookmark : GameObject::FindComponents<UIBookmarkBase>())
            shown.insert(Text::Format("bookmark {0}", int(bookmark->BookmarkID)));
        Settle();
        return shown;
    }
};

}  // namespace

TEST_P(SixtyDays, LeftOpenTheGameShowsWhatAFreshStartShows) {
    std::map<DateTime, std::set<std::string>> fresh;
    BeginAnew("fresh");
    for (const DateTime moment : Moments()) {
        Later(moment - DateTime::UtcNow());
        StartGame();
        Settle();
        fresh[moment] = Shown();
    }

    BeginAnew("open");
    // Counted after the second beginning, whose own start must not be taken for a return to the
    // title.
    const auto starts = std::ranges::count(Paths(), "init");
    // The map hands out the moments in order of time. Whole hours pass while more than one is
    // left, each followed by two ordinary frames in which the game can react, and the line after
    // the loop covers the rest.
    for (int hour = 0, day = 0; const auto& [moment, expected] : fresh) {
        // A reply that comes an hour after its call would set the clock back by as much.
        for (; DateTime::UtcNow().AddHours(1) < moment; ++hour) Frames(1, 3600), Frames(2);
        Frames(1, (moment - DateTime::UtcNow()).TotalSeconds());
        Wait(3);
        EXPECT_EQ(Shown(), expected) << moment.ToText();
        // A stage is due at the first moment and then once nine more days have gone by. At the
        // first, on 4 September, day becomes 9; the moment on the 7th is too early, and the one on
        // the 13th, after 12 days, makes it 18.
        if (hour / 24 < day) continue;
        day += DAYS_BETWEEN_STAGES;
        Visit(false);
        Settle();
    }
    EXPECT_EQ(std::ranges::count(Paths(), "init"), starts) << "it was at the title";
}

// The parameters hold signs that a test's name may not contain, so each gets a city. POSIX signs
// are reversed: "UTC-9" is nine hours ahead, as in Seoul, and "UTC+8" eight behind, as on
// Pitcairn.
static std::string CityIn(const testing::TestParamInfo<const char*>& zone) {
    const std::string hours = zone.param;
    return hours == "UTC-9" ? "Seoul" : hours == "UTC" ? "Accra" : "Pitcairn";
}
INSTANTIATE_TEST_SUITE_P(In, SixtyDays, testing::Values("UTC-9"), CityIn);
// A suite name of its own lets these two zones be chosen or left out by a filter.
INSTANTIATE_TEST_SUITE_P(Rarely, SixtyDays, testing::Values("UTC", "UTC+8"), CityIn);

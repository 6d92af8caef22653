// The walk through the gallery, which tools/gallery starts. ./test leaves this folder out, as it has no *_test.cpp.
#include <algorithm>
#include <cstdlib>

#include "FromTitle.h"
#include "core/GameConfig.h"
#include "data/model/UserFlagExtension.h"
#include "engine/values/Text.h"
#include "gallery/Exhibit.h"
#include "server/Server.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "stage/InGameStarter.h"
#include "tools/journey/Sight.h"

namespace {

struct Display {
    const char* name;
    const char* locale;
    int width, height;
};
// googletest finds this through the argument's namespace, and PrintToStringParamName makes the end
// of the test's name from it, as in On/Gallery.Map/ko. Names must therefore be unique and consist
// of letters, digits and underscores.
void PrintTo(const Display& display, std::ostream* out) { *out << display.name; }

constexpr Display DISPLAYS[] = {{"en", "en_US", 1136, 640}, {"ko", "ko_KR", 800, 600}, {"wide", "en_US", 1280, 576}};

class Gallery : public FromTitle, public testing::WithParamInterface<Display> {
protected:
    static constexpr int NEXT_STAGE = 60;

    // The event tables are served empty before the game starts, so an event is there only when an
    // exhibit opens it. Language and window are likewise settled before a test body launches
    // anything.
    Gallery() {
        ServeTable("events", "[]");
        ServeTable("permanent_event", "[]");
        UseDeviceLanguage(GetParam().locale);
        OpenWindow(GetParam().width, GetParam().height);
    }
    // The running stage and GameConfig are static state that outlives the fixture, so they are put
    // back for the next test.
    ~Gallery() override {
        InGameStarter::EndRunningStage();
        GameConfig::ResetWorldInfo();
        GameConfig::INGAME_TESTER = false;
    }

    // GALLERY has the beginnings of the names that are wanted, if not all are. A view needs the views before it.
    static std::vector<Exhibit> Wanted(ERoom room) {
        const char* given = std::getenv("GALLERY");
        const std::vector<std::string> beginnings = Text::Split(given ? given : "", ' ');
        std::vector<Exhibit> exhibits = Exhibit::In(room);
        const auto isNamed = [&](const Exhibit& one) {
            return std::ranges::any_of(beginnings, [&](const auto& start) { return one.name.starts_with(start); });
        };
        while (!exhibits.empty() && !isNamed(exhibits.back())) exhibits.pop_back();
        // The loop above has cut everything behind the last named exhibit. Of the rest, those with
        // a type go unless they are named, while those without one stay, because a later view may
        // build on them. With typed P, untyped X, typed Q and untyped Y, asking for Y alone leaves
        // X and Y.
        std::erase_if(exhibits, [&](const Exhibit& one) { return one.type && !isNamed(one); });
        return exhibits;
    }

    static void WalkThrough(ERoom room) {
        for (const Exhibit& exhibit : Wanted(room)) {
            if (!exhibit.hasPicture) continue;
            const std::string picture = Text::Format("build/gallery/{0}.{1}.png", exhibit.name, GetParam().name);
            // ADD_FAILURE doesn't end the test, so the remaining exhibits are still visited after
            // a fault.
            for (const std::string& fault : exhibit.Visit(picture)) ADD_FAILURE() << picture << ": " << fault;
        }
    }

    // Once is enough: what the questions do is the same in each window.
    static void PassOverQuestions(ERoom room) {
        for (const Exhibit& exhibit : Wanted(room)) {
            // The test for a type comes first because the second condition dereferences it.
            // Exhibits whose type has no PopupAttribute are left out as well.
            if (!exhibit.type || !PopupAttribute::Of(*exhibit.type)) continue;
            for (const std::string& fault : exhibit.PassOver()) ADD_FAILURE() << exhibit.name << ": " << fault;
        }
    }
    // Compares pointers and not letters. That works because ValuesIn copies the displays and each
    // copy points to the same literal.
    static bool IsFirstDisplay() { return GetParam().name == DISPLAYS[0].name; }

    // Starts the game, writes the progress straight into the server, and starts again so that the
    // game loads what was written. The player then stands before stage NEXT_STAGE with the tearoom
    // mission open.
    void ArriveInTheFirstChapter() {
        StartGame();
        Server& server = Server::Instance();
        // With NEXT_STAGE at 60 this clears stages 1 to 59; the last round names stage 60 as the
        // next one.
        for (int stage = 1; stage < NEXT_STAGE; ++stage) {
            // Lives until the end of the round and so spans all the server calls for one stage.
            const OfflineValidationDataManager::OneChange change;
            server.userAttr_heart_decr({}, 1, true, false);  // a clear gives it back
            server.stage_attr_set({}, stage, Json::Object().Set("cash", 60).Set("star_cnt", 1), true);
            server.stage_info_set({}, stage + 1, 1, false, true);
            server.stage_reward_clear({}, stage, "normal", false, true);
        }
        for (const char* mission : {"AREA01_INTRO", "AREA01_ABORTWORK_BROKENWOOD", "AREA01_DOOR", "AREA01_ROOF",
                                    "AREA01_ABORTWORK_PICTURESUGGEST", "AREA01_FRONT", "AREA01_PAVING"})
            server.mission_clear({}, mission, false, false);
        server.userflag_update({}, UserFlagExtension::TEAM_POLICY_AGREE, "1", false);  // knows the teams
        // Unlike the hearts in the loop, these two aren't given back by a clear, so the player
        // arrives with some missing.
        server.userAttr_heart_decr({}, 2, true, false);
        server.mission_set({}, "AREA01_TEAROOM", Json::Object().Set("count", "0"), true);
        // A fatal assertion inside StartGame only leaves StartGame itself; the wrapper makes this
        // function stop too. Callers wrap this function for the same reason.
        ASSERT_NO_FATAL_FAILURE(StartGame());
        // Whatever greets the player on arrival must be gone, or it would lie over the first
        // exhibit.
        Visitor::LeaveAll(4);
    }

    void BeginAStage() {
        ASSERT_NO_FATAL_FAILURE(ArriveInTheFirstChapter());
        Visitor::Press("BTN_stage");
        Visitor::Press("BTN_start");
        // The stage counts as ready once a hint can be found; the description is added to the
        // message only on failure.
        ASSERT_TRUE(WaitUntil([] { return bool(Sight::Hint()); })) << Sight::Describe();
        Wait(3);
    }
};

}  // namespace

TEST_P(Gallery, Title) {
    // Leaves before the slow start when GALLERY asks for nothing in this room. The other tests do
    // the same.
    if (Wanted(ERoom::TITLE).empty()) return;
    ServeWrittenStages(true);
    Launch();
    WalkThrough(ERoom::TITLE);
}

TEST_P(Gallery, Map) {
    if (Wanted(ERoom::MAP).empty()) return;
    ASSERT_NO_FATAL_FAILURE(ArriveInTheFirstChapter());
    WalkThrough(ERoom::MAP);
}

TEST_P(Gallery, World) {
    if (Wanted(ERoom::WORLD).empty()) return;
    ASSERT_NO_FATAL_FAILURE(ArriveInTheFirstChapter());
    WalkThrough(ERoom::WORLD);
}

TEST_P(Gallery, Stage) {
    if (Wanted(ERoom::STAGE).empty()) return;
    ASSERT_NO_FATAL_FAILURE(BeginAStage());
    WalkThrough(ERoom::STAGE);
}

TEST_P(Gallery, QuestionsOfTheMap) {
    if (!IsFirstDisplay() || Wanted(ERoom::MAP).empty()) return;
    ASSERT_NO_FATAL_FAILURE(ArriveInTheFirstChapter());
    PassOverQuestions(ERoom::MAP);
}

TEST_P(Gallery, QuestionsOfAStage) {
    if (!IsFirstDisplay() || Wanted(ERoom::STAGE).empty()) return;
    ASSERT_NO_FATAL_FAILURE(BeginAStage());
    PassOverQuestions(ERoom::STAGE);
}

INSTANTIATE_TEST_SUITE_P(On, Gallery, testing::ValuesIn(DISPLAYS), testing::PrintToStringParamName());

// Needs no fixture and no running game: the exhibits register themselves during static
// initialisation, so the catalogue is complete when tests run.
TEST(Catalogue, HasEveryBuiltPopup) {
    for (const std::string& name : Exhibit::BuiltPopupsNotAmong(Exhibit::All()))
        ADD_FAILURE() << name << " has no exhibit: see tests/gallery/Exhibit.h";
}

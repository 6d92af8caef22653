#include "server/ServerSilence.h"

#include "Screens.h"
#include "core/QORBehaviour.h"
#include "core/ResourceName.h"
#include "engine/platform/Device.h"
#include "locale/ProjectExtensions.h"
#include "server/ServerReach.h"

namespace {

constexpr double LOOK = 2;  // seconds until the server has failed to answer one

Routine Co_Look(std::vector<double>* looks) {
    looks->push_back(Time::real);
    co_await Seconds(LOOK);
}

class ServerSilenceTest : public WithScreens<Headless> {
protected:
    ServerSilenceTest() {
        Device::SetNetworkStatus("WIFI");
        IndicatorUI::CreateInstance();
    }
    ~ServerSilenceTest() override { Device::SetNetworkStatus({}); }

    void MissAnswers(int count) {
        for (int i = 0; i < count; ++i) silence.NoteMissingAnswer();
    }
    // What the player reads within some seconds.
    std::string Told() {
        std::string told;
        for (int frame = 0; frame < 5 * 60; ++frame) {
            silence.TellPlayer();
            Frames(1);
            if (told.empty()) told = Toast();
        }
        return told;
    }

    std::vector<double> looks;
    Ref<QORBehaviour> host = GameObject::Create("host")->AddComponent<QORBehaviour>();
    ServerSilence silence{*host, [this] { return Co_Look(&looks); }};
};

TEST_F(ServerSilenceTest, BeginsWithAMissingAnswerIsSureWithTheNextAndEndsWithTheFirstThatComes) {
    const struct {
        const char* name;
        int missing;
        bool isSlow, hasNetwork, isSilent, isSure;
    } cases[] = {
        {"one", 1, false, true, true, false},
        {"one for long", 1, true, true, true, true},
        {"two", 2, false, true, true, true},
        {"without a network", 2, true, false, false, false},
    };
    for (const auto& [name, missing, isSlow, hasNetwork, isSilent, isSure] : cases) {
        ServerReach::isSlow = isSlow;
        Device::SetNetworkStatus(hasNetwork ? "WIFI" : "NOT_CONNECTED");
        MissAnswers(missing);
        EXPECT_EQ(ServerReach::isSilent, isSilent) << name;
        EXPECT_EQ(silence.IsSure(), isSure) << name;
        EXPECT_EQ(silence.HasTriedLately(), hasNetwork) << name;
        EXPECT_EQ(silence.NoteAnswer(), isSilent) << name;
        EXPECT_FALSE(ServerReach::isSilent || silence.IsSure() || silence.NoteAnswer()) << name;
        Wait(11);
        EXPECT_FALSE(silence.HasTriedLately()) << name;
    }
}

TEST_F(ServerSilenceTest, TheServerIsLookedForSoonAndThenEveryHalfMinute) {
    const auto expectLooks = [&](std::initializer_list<double> seconds) {
        const double begun = Time::real;
        looks.clear();
        MissAnswers(2);
        Wait(70);
        ASSERT_EQ(looks.size(), seconds.size());
        for (size_t i = 0; i < looks.size(); ++i) EXPECT_NEAR(looks[i] - begun, seconds.begin()[i], 0.1);
    };
    expectLooks({1, 1 + LOOK + 30, 1 + 2 * (LOOK + 30)});
    silence.NoteAnswer();
    looks.clear();
    Wait(40);
    EXPECT_TRUE(looks.empty()) << "it is there";

    MissAnswers(1);
    Wait(5);
    silence.NoteAnswer();
    expectLooks({1, 1 + LOOK + 30, 1 + 2 * (LOOK + 30)});

    // As at a new start from the title
    host->StopAllRoutines();
    Device::SetNetworkStatus("NOT_CONNECTED");
    expectLooks({1, 1 + LOOK + 30, 1 + 2 * (LOOK + 30)});
}

TEST_F(ServerSilenceTest, TheServerIsLookedForAtOnceWhenTheLidOpens) {
    MissAnswers(1);
    Wait(5);
    ASSERT_EQ(looks.size(), 1);
    Time::real += 3600;
    Wait(1);
    EXPECT_EQ(looks.size(), 2);
}

// Then the network may need some seconds more, and the server has long recovered.
TEST_F(ServerSilenceTest, TheServerIsLookedForEveryHalfMinuteAfterAnEveningOfSmallAnswersToo) {
    for (int silences = 0; silences < 9; ++silences) {
        MissAnswers(1);
        silence.NoteAnswer(true);
    }
    MissAnswers(1);
    Time::real += 3600;
    Wait(1);
    ASSERT_EQ(looks.size(), 1);
    Wait(LOOK + 31);
    EXPECT_EQ(looks.size(), 2);
}

TEST_F(ServerSilenceTest, AServerThatAnswersOnlySmallQuestionsIsLookedForLessAndLess) {
    const auto secondsUntilLook = [&] {
        const double begun = Time::real;
        looks.clear();
        MissAnswers(1);
        EXPECT_TRUE(WaitUntil([&] { return !looks.empty(); }, 150));
        silence.NoteAnswer(true);
        return int(Time::real - begun + 0.1);
    };
    for (const int seconds : {1, 2, 4, 8, 16, 32, 64, 120, 120}) EXPECT_EQ(secondsUntilLook(), seconds);
    silence.NoteAnswer();
    EXPECT_EQ(secondsUntilLook(), 1);
}

TEST_F(ServerSilenceTest, ThePlayerReadsOfItOnceItIsSureAndOnlyOnce) {
    const std::string words = ProjectExtensions::Locale("SERVER_IS_SILENT");
    MissAnswers(1);
    EXPECT_EQ(Told(), "");
    MissAnswers(1);
    EXPECT_EQ(Told(), words);
    MissAnswers(1);
    EXPECT_EQ(Told(), "");

    silence.NoteAnswer();
    silence.NoteTold();  // by a popup
    MissAnswers(2);
    EXPECT_EQ(Told(), "");
    silence.NoteAnswer();
    MissAnswers(2);
    EXPECT_EQ(Told(), words) << "another silence";
}

TEST_F(ServerSilenceTest, WhoeverIsAtTheTitleReadsOfItAfterwards) {
    const auto build = std::exchange(Scene::build, [](const std::string&) {});
    host->gameObject->KeepAcrossScenes();
    Scene::Load(ResourceName::SCENE_TITLE);
    Frames(2);
    MissAnswers(2);
    EXPECT_EQ(Told(), "");
    Scene::Load("Controls");
    Frames(2);
    EXPECT_EQ(Told(), ProjectExtensions::Locale("SERVER_IS_SILENT"));
    Scene::build = build;
}

}  // namespace

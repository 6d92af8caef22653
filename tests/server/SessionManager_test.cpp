#include "server/SessionManager.h"

#include "data/Tables.h"
#include "engine/Application.h"
#include "engine/DrivenDate.h"
#include "storage/LocalDataManager.h"

namespace {

class SessionManagerTest : public Tables {
protected:
    static SessionManager& Sessions() { return SessionManager::Instance(); }

    static void Play(int seconds) { Frames(seconds * 4, 0.25); }
    static void LookAway(int seconds) {
        Application::SetFocused(false);
        Frames(seconds, 1);
        Application::SetFocused(true);
    }
    static std::string Counts() {
        std::string counts;
        for (const auto& [end, count] : Sessions().GetSessionTimeData()["st"].Members()) counts += count.AsText() + " ";
        return counts;
    }
};

TEST_F(SessionManagerTest, ALongBreakOrMidnightEndsASession) {
    EXPECT_FALSE(Sessions().Init("", 300));
    Play(5);
    ASSERT_TRUE(Sessions().Init("7", 300));
    EXPECT_EQ(Sessions().GetSessionTimeData().Count(), 0);
    Play(30);
    LookAway(120);
    EXPECT_TRUE(Sessions().Init("7", 300));
    Play(35);
    LookAway(600);
    EXPECT_EQ(Sessions().GetSessionTimeData().Write(), R"({"st":{"1767615190000":"64"}})");

    DrivenDate::Advance(DateTime::Now().Date().AddDays(1).AddMinutes(-1) - DateTime::Now());
    Play(10);
    LookAway(120);
    Play(1);
    LookAway(600);
    EXPECT_EQ(Counts(), "64 9 ");
}

TEST_F(SessionManagerTest, EachPlayerKeepsHisTimesUntilTheyAreReported) {
    Sessions().Init("7", 300);
    Play(10);
    Engine::Reset();
    Sessions().Init("8", 300);
    Play(4);
    EXPECT_EQ(Counts(), "");
    Sessions().Init("7", 300);
    EXPECT_EQ(Counts(), "9 ");

    Play(20);
    LookAway(301);  // while the report is under way
    Sessions().RemoveSessionTimeData();
    EXPECT_EQ(Counts(), "19 ");
    Sessions().RemoveSessionTimeData();
    EXPECT_EQ(Counts(), "");
    Sessions().Init("8", 300);
    EXPECT_EQ(Counts(), "3 ");
}

TEST_F(SessionManagerTest, TheTimeAwayCountsFromTheLastTenSeconds) {
    LocalDataManager::Instance().Init("7");
    At("2026-01-05 12:00:00");
    Sessions().UpdateLastPlayedTime();
    EXPECT_EQ(Sessions().GetTimeSpanFromLastPlay(), TimeSpan());
    Play(25);
    At("2026-01-05 13:00:20.5");
    Sessions().UpdateLastPlayedTime();
    EXPECT_EQ(Sessions().GetTimeSpanFromLastPlay().TotalSeconds(), 3600);
}

}  // namespace

#include "engine/Log.h"

#include <gmock/gmock.h>

#include <stdexcept>
#include <thread>

using testing::ElementsAre;

[[gnu::noinline]] std::string WhereAmI() { return Log::CallStack(); }

TEST(Log, NamesTheCallers) { EXPECT_THAT(WhereAmI(), testing::StartsWith("WhereAmI[abi:cxx11]()\n")); }

TEST(Log, ListenersHearOnTheMainThread) {
    const Log::Recorder quiet;
    std::vector<std::string> heard;
    const int number = Log::Listen([&](const Log::Line& line) {
        heard.push_back(line.text);
        EXPECT_EQ(line.callStack.empty(), line.level != ELog::ERROR);
        Log::Info("from a listener");
    });
    Log::Error("here");
    std::thread([] { Log::Warning("there"); }).join();
    EXPECT_THAT(heard, ElementsAre("here"));
    Log::Deliver();
    EXPECT_THAT(heard, ElementsAre("here", "there"));

    Log::StopListening(number);
    Log::Info("unheard");
    EXPECT_THAT(heard, ElementsAre("here", "there"));
    EXPECT_EQ(quiet.Count(ELog::LOG), 3);
}

TEST(Log, AListenerMayFailOrEndOthers) {
    const Log::Recorder log;
    int second = 0, calls = 0;
    const int first = Log::Listen([&](const Log::Line&) {
        Log::StopListening(second);
        throw std::runtime_error("broken");
    });
    second = Log::Listen([&](const Log::Line&) { ++calls; });
    Log::Info("line");
    Log::StopListening(first);
    EXPECT_EQ(calls, 0);
    EXPECT_TRUE(log.Has(ELog::EXCEPTION, "broken")) << log.Text();
}

TEST(Log, TheOutputCanBeReplaced) {
    std::string written;
    Log::SetOutput([&](ELog level, std::string_view text) {
        written += std::string(Log::LevelName(level)) + "    " + std::string(text) + "\n";
    });
    Log::Warning("a");
    Log::Write(ELog::ASSERT, "b");
    Log::SetOutput(nullptr);
    EXPECT_EQ(written, "Warning    a\nAssert    b\n");
}

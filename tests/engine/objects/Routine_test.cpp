/*
 * Checks when routines run, wait, fail and stop. The routines of Host append to the global seen at
 * each step, so the text shows in which frame and in what order they went on. StartRoutine runs a
 * routine up to its first wait within the call, and Frames then carries it from wait to wait. The
 * component that starts a routine owns it, even if the code belongs to another one.
 */
#include <string>
#include <vector>

#include "Headless.h"
#include "engine/Log.h"
#include "engine/Time.h"
#include "engine/objects/GameObject.h"

namespace {

std::string seen;

class Host : public Component {
public:
    std::string title = "a title that lives on the heap";

    // The text is taken by value, so that the routine holds its own copy after the caller's
    // temporary is gone.
    Routine Co_Repeat(std::string text, int times) {
        for (int i = 0; i < times; ++i) {
            seen += text;
            co_await NextFrame();
        }
    }
    Routine Co_Nested() {
        seen += "a";
        co_await Co_Repeat("c", 2);
        co_await Co_Repeat("", 0);
        seen += "d";
    }
    Routine Co_StopsItsHost() {
        std::string local = "2";
        co_await NextFrame();
        StopAllRoutines();
        StartRoutine(Co_Repeat("n", 2));
        seen += local;
        // The condition is already true, yet a stopped routine ends at this wait.
        co_await Until([] { return true; });
        seen += "never";
    }
    Routine Co_Fails(int depth) {
        // Each level waits for the one below, so a depth of 50 sends the error up through 51
        // routines.
        if (depth > 0) co_await Co_Fails(depth - 1);
        co_await NextFrame();
        throw std::runtime_error("failed");
    }
    Routine Co_Catches() {
        try {
            co_await Co_Fails(50);
        } catch (const std::exception&) {
            seen += "caught,";
        }
        co_await Co_Fails(0);
        seen += "never";
    }
    Routine Co_WaitsBadly() {
        // The first question is answered with false, so the error comes from a later one, asked by
        // the engine between steps.
        co_await Until([asked = 0]() mutable -> bool {
            if (asked++ > 0) throw std::runtime_error("dead reference");
            return false;
        });
        seen += "never";
    }
    Routine Co_WaitsFor(RoutineHandle awaited) {
        co_await awaited;
        seen += "on";
    }
    Routine Co_WaitsNoTime() {
        for (int i = 0; i < 3; ++i) {
            seen += "z";
            co_await Seconds(0);
        }
    }
    Routine Co_Waits(double seconds) {
        co_await Seconds(seconds);
        seen += "!";
    }
    Routine Co_Refresh() {
        co_await NextFrame();
        seen += title;
    }
    Routine Co_Closes() {
        GameObject::Destroy(gameObject);
        seen += title;
        co_await NextFrame();
        seen += "never";
    }
};

class RoutineTest : public Headless {
protected:
    RoutineTest() { seen.clear(); }
    std::string Seen() { return std::exchange(seen, ""); }
    Ref<Host> host = GameObject::Create("host")->AddComponent<Host>();
    Ref<Host> other = GameObject::Create("other")->AddComponent<Host>();
};

TEST_F(RoutineTest, RunsToItsFirstWaitAndOnWhenAnInnerOneEnds) {
    host->StartRoutine(host->Co_Nested());
    EXPECT_EQ(Seen(), "ac");
    Frames(2);
    // The second c comes in the first frame. In the second the inner routine ends, the one with no
    // repeats takes no frame, and d follows at once.
    EXPECT_EQ(Seen(), "cd");
}

TEST_F(RoutineTest, AStoppedOneFinishesItsStepAndWhatStartsAfterTheStopLives) {
    host->StartRoutine(host->Co_StopsItsHost());
    Frames(1);
    // The new routine runs its first step inside StartRoutine, so n comes before the 2 of the
    // routine that started it.
    EXPECT_EQ(Seen(), "n2");
    Frames(2);
    EXPECT_EQ(Seen(), "n");
}

TEST_F(RoutineTest, ErrorsPassThroughEveryLevelThenEndOneRoutine) {
    Log::Recorder log;
    host->StartRoutine(host->Co_Catches());
    host->StartRoutine(host->Co_WaitsBadly());
    host->StartRoutine(host->Co_Repeat("g", 3));
    Frames(4);
    // The first g comes at the start. In the first frame the error is caught and the second g
    // follows, and the last g comes in the second frame.
    EXPECT_EQ(Seen(), "gcaught,gg");
    // One error is from the second Co_Fails, which nobody catches, and one from the condition that
    // throws.
    EXPECT_EQ(log.Count(ELog::EXCEPTION), 2) << log.Text();
}

TEST_F(RoutineTest, WhoWaitsForAHandleGoesOnInTheFrameInWhichItEnds) {
    RoutineHandle early = host->StartRoutine(host->Co_WaitsFor(other->StartRoutine(other->Co_Repeat("", 2))));
    EXPECT_TRUE(early);
    Frames(1);
    EXPECT_EQ(Seen(), "");
    Frames(1);
    EXPECT_EQ(Seen(), "on");
    EXPECT_FALSE(early);

    RoutineHandle endless = host->StartRoutine(host->Co_Repeat("", 1000));
    other->StartRoutine(other->Co_WaitsFor(endless));
    // Stopping a routine releases whoever waits for it, just as its normal end does.
    endless.Stop();
    EXPECT_FALSE(endless);
    Frames(1);
    EXPECT_EQ(Seen(), "on");
}

TEST_F(RoutineTest, WaitsCountFromTheNextFrame) {
    host->StartRoutine(host->Co_WaitsNoTime());
    Frames(1);
    // A wait of zero seconds still takes one frame, so the loop adds one z per frame instead of
    // all at once.
    EXPECT_EQ(Seen(), "zz");
    Frames(5);
    Seen();
    host->StartRoutine(host->Co_Waits(0.25));
    Frames(14);
    EXPECT_EQ(Seen(), "");
    Frames(1);
    EXPECT_EQ(Seen(), "!");
    // With time standing still, a wait in seconds does not end, however many frames pass.
    Time::scale = 0;
    host->StartRoutine(host->Co_Waits(0.1));
    Frames(100);
    EXPECT_EQ(Seen(), "");
}

TEST_F(RoutineTest, EndsWithItsHostButKeepsTheMemoryOfItsCode) {
    other->StartRoutine(host->Co_Refresh());  // the code is the host's, the routine is the other's
    GameObject::Destroy(host->gameObject);
    Frames(1);
    // The routine belongs to other and so goes on, and it can still read the title of the
    // destroyed host.
    EXPECT_EQ(Seen(), "a title that lives on the heap");

    other->StartRoutine(other->Co_Closes());
    Frames(3);
    // The title appears once: the step that destroyed its own object finishes, and the routine
    // ends at its next wait.
    EXPECT_EQ(Seen(), "a title that lives on the heap");
}

TEST_F(RoutineTest, AnObjectThatIsOffRunsNone) {
    host->StartRoutine(host->Co_Repeat("x", 10));
    host->gameObject->SetActive(false);
    // On an inactive object not even the first step runs, and the handle is empty. Switching the
    // object on again does not revive the routine that was running before.
    EXPECT_FALSE(host->StartRoutine(host->Co_Repeat("y", 10)));
    host->gameObject->SetActive(true);
    Frames(2);
    EXPECT_EQ(Seen(), "x");
}

TEST_F(RoutineTest, StopsByNameAndTimedCallsCancelTogether) {
    host->StartRoutine(host->Co_Repeat("p", 10), "pulse");
    host->StartRoutine(host->Co_Repeat("q", 10), "beat");
    host->StopRoutine("pulse");
    host->Invoke(FRAME * 2, [] { seen += "t"; });
    Frames(2);
    // p and q come at the start, q in the first frame, and in the second the timed call runs
    // before the routine.
    EXPECT_EQ(Seen(), "pqqtq");
    // Even with no delay the call does not run at once, so it can still be cancelled.
    host->Invoke(0, [] { seen += "t"; });
    host->CancelInvokes();
    host->StopAllRoutines();
    Frames(2);
    EXPECT_EQ(Seen(), "");
}

}  // namespace

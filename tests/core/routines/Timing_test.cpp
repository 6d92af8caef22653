/*
 * Runs delayed calls, signals and chains of steps frame by frame and writes down what happened in
 * the string seen. Frames moves time on by a number of frames and Wait by seconds, so a test can
 * look at seen between two steps. The lambdas and routines hold references or pointers to seen,
 * which belongs to the fixture and so outlives the test body.
 */
#include <string>

#include "Headless.h"
#include "core/QORBehaviour.h"
#include "core/routines/CoroutineRunner.h"
#include "core/routines/DelayedCall.h"
#include "core/routines/WaitForSignal.h"
#include "engine/objects/Scene.h"

namespace {

class Timing : public Headless {
protected:
    Ref<QORBehaviour> host = GameObject::Create("host")->AddComponent<QORBehaviour>();
    std::string seen;
};

TEST_F(Timing, DelayedCallsFireInTheFrameAfterTheirTimeIsUp) {
    auto& calls = DelayedCall::Instance();
    // Without a delay the function runs inside Call, and there is no pending call to return.
    EXPECT_FALSE(calls.Call(0, [&] { seen += "now"; }));
    EXPECT_EQ(seen, "now");
    seen.clear();

    calls.Call(0.5f, [&] { seen += "c"; });
    auto one = calls.CallOneFrame([&] { seen += "1"; });
    // With frames of 0.25 seconds the call for one frame fires in the second frame, and the one
    // for 0.5 seconds in the fourth, not in the third.
    Frames(1, 0.25);
    EXPECT_TRUE(one);
    Frames(1, 0.25);
    EXPECT_EQ(seen, "1");
    EXPECT_FALSE(one);
    Frames(1, 0.25);
    EXPECT_EQ(seen, "1");
    Frames(1, 0.25);
    EXPECT_EQ(seen, "1c");
}

TEST_F(Timing, DelayedCallsCancelEachOtherAndEndWithTheStage) {
    auto& calls = DelayedCall::Instance();
    DelayedCallObject second;
    // Both calls are due together, and the first stops the second just before its turn. The lambda
    // refers to the variable, which is filled on the next line.
    calls.Call(0.01f, [&] { seen += "a", second.Stop(); });
    second = calls.Call(0.01f, [&] { seen += "b"; });
    Frames(5);
    EXPECT_EQ(seen, "a");
    calls.Call(1, [&] { seen += "x"; });
    calls.Call(
        1, [&] { seen += "r"; }, true);
    calls.Call(1, [&] { seen += "y"; });
    // Dispose drops x and y, but the call made with true stays and still fires.
    calls.Dispose();
    Wait(2);
    EXPECT_EQ(seen, "ar");
}

// The signal is passed by value, yet its copies share one state: the Signal in the test wakes the
// routine.
Routine Co_Hear(WaitForSignal signal, float timeout, std::string* seen) {
    co_await signal.Wait(timeout);
    *seen += signal.GetSignal() ? "set" : "!";
}

TEST_F(Timing, TheFirstWaiterTakesTheSignal) {
    WaitForSignal signal;
    signal.Signal();
    host->StartRoutine(Co_Hear(signal, 0, &seen));
    // The signal was given before anyone waited and is kept for the first waiter. Waiting uses it
    // up, so GetSignal is already false again.
    EXPECT_EQ(seen, "!");
    host->StartRoutine(Co_Hear(signal, 0, &seen));
    host->StartRoutine(Co_Hear(signal, 1, &seen));
    Frames(1);
    signal.Signal();
    Frames(1);
    // A timeout of 0 sets no limit, so the first of the two was still waiting and took the signal.
    // The other one ends by its timeout of 1 second.
    EXPECT_EQ(seen, "!!");
    Wait(1.1);
    EXPECT_EQ(seen, "!!!");
}

Routine Co_Two(std::string* seen) {
    *seen += "(";
    co_await NextFrame();
    *seen += ")";
}

TEST_F(Timing, ARunnerTakesItsStepsInOrder) {
    int objects = int(Scene::Active().Roots().size());
    // The runner is a temporary that is gone after this line, while its steps go on in later
    // frames.
    CoroutineRunner().Add([&] { seen += "a"; }, 0.1f).Add(Co_Two(&seen)).Add([&] { seen += "b"; }).Run();
    EXPECT_EQ(seen, "");
    Frames(6);
    EXPECT_EQ(seen, "a(");
    Frames(1);
    // The step after a routine follows in the same frame in which the routine ends.
    EXPECT_EQ(seen, "a()b");
    // Whatever the runner put into the scene for its work must be gone when it is done.
    EXPECT_EQ(int(Scene::Active().Roots().size()), objects);
}

}  // namespace

/*
 * Runs coroutines one step at a time. Start puts a routine into a reused record and runs it to its
 * first wait; a wait writes its kind into the record, and Step, after the timed calls, resumes the
 * routines whose wait is over. StepEndOfFrame serves those that wait for the end of the frame.
 * Stopping only sets a mark: Free destroys the marked coroutines later, and not while a step is
 * under way, because a running coroutine must not be destroyed. Time::frame has to move on between
 * two calls of Step, or frame waits never end.
 */
#include "engine/objects/Routine.h"

#include <algorithm>
#include <array>
#include <memory>
#include <string>
#include <vector>

#include "engine/Guard.h"
#include "engine/Time.h"
#include "engine/objects/Component.h"
#include "engine/objects/CurrentRoutine.h"

// One started routine: the chain from its root to the innermost routine, which is the one to resume.
// Its memory serves the next routine afterwards, so that handles never dangle.
struct RunningRoutine {
    enum class EWait { FRAME, END_OF_FRAME, SECONDS, CONDITION, ROUTINE };

    Routine root{Routine::Handle()};
    Routine::Handle innermost;
    const Component* host = nullptr;
    std::string name;
    long serial = 0;
    bool stopped = true;  // never resumed again; freed once its current step is over
    // True while the routine's own code or its condition runs. The search for waiters in Step
    // skips such a routine, since only a suspended coroutine may be resumed.
    bool stepping = false;
    std::exception_ptr error;

    EWait wait = EWait::FRAME;
    long since = 0;  // the frame in which the wait began
    double elapsed = 0, seconds = 0;
    std::function<bool()> condition;
    RoutineHandle awaited;

    void Begin(Routine routine, const Component& component, std::string_view routineName, long number) {
        // The assignment swaps handles, so the record must have been freed before: the empty
        // handle it held then goes away with the parameter.
        root = std::move(routine);
        innermost = root._handle;
        // Only the root gets the pointer here; a routine awaited inside it copies the pointer from
        // its caller.
        innermost.promise().run = this;
        host = &component;
        name = routineName;
        serial = number;
        stopped = false;
        error = nullptr;
    }

    void WaitFor(EWait kind) {
        wait = kind;
        since = Time::frame;
        elapsed = 0;
    }

    bool IsReady() {
        switch (wait) {
            // A wait that began in this frame is not over in it, so a routine resumed early by
            // another one's end doesn't get a second turn in the same frame.
            case EWait::FRAME: return Time::frame != since;
            case EWait::END_OF_FRAME: return false;
            // In the frame in which the wait began the && skips the addition, so time that passed
            // before the wait is not counted.
            case EWait::SECONDS: return Time::frame != since && Time::Reached(elapsed += Time::delta, seconds);
            case EWait::CONDITION: return condition();
            case EWait::ROUTINE: return !awaited;
        }
        return true;
    }

    RoutineHandle Handle() {
        RoutineHandle handle;
        handle._run = this;
        handle._serial = serial;
        return handle;
    }
    bool IsOver() const { return root._handle.done(); }
    // The swap leaves the old coroutine in the temporary, which destroys it. Routines awaited
    // inside it are held by its frame and go with it. IsOver must not be called until the next
    // Begin, as root is empty.
    void Free() { root = Routine(Routine::Handle()); }
};

namespace {

struct TimedCall {
    const Component* host;
    // The frame of the request, whose delta doesn't count towards the delay.
    long since;
    double elapsed, seconds;
    std::function<void()> call;
};

struct Scheduler {
    std::vector<std::unique_ptr<RunningRoutine>> all;  // never shrinks: handles point here
    // A record is in one of these lists, except while Start or Free is moving it.
    std::vector<RunningRoutine*> running, idle;
    RunningRoutine* current = nullptr;
    std::vector<TimedCall> calls;
    long serial = 0;
    // Above zero while a routine or a condition runs, nested ones included. Step and Free return
    // at once then.
    int depth = 0;

    // Freed memory of ended routines, by size.
    static constexpr size_t GRAIN = 64, SIZES = 32;
    std::array<std::vector<void*>, SIZES> memory;
};

Scheduler& Get() {
    static auto* scheduler = new Scheduler;  // outlives whatever ends with the program
    return *scheduler;
}

}  // namespace

// Memory

void* Routine::promise_type::operator new(size_t size) {
    // Rounds up to whole grains: 100 bytes give (100 + 63) / 64 = 2, a block of 128. Blocks of up
    // to 31 grains, 1984 bytes, are reused; larger ones go back to the heap. Deleting must round
    // the same way, or a block would land in the list of another size.
    size_t grains = (size + Scheduler::GRAIN - 1) / Scheduler::GRAIN;
    if (grains < Scheduler::SIZES && !Get().memory[grains].empty()) {
        void* memory = Get().memory[grains].back();
        Get().memory[grains].pop_back();
        return memory;
    }
    return ::operator new(grains* Scheduler::GRAIN);
}

void Routine::promise_type::operator delete(void* memory, size_t size) {
    size_t grains = (size + Scheduler::GRAIN - 1) / Scheduler::GRAIN;
    if (grains < Scheduler::SIZES) Get().memory[grains].push_back(memory);
    else ::operator delete(memory);
}

// Routines inside others

std::coroutine_handle<> Routine::await_suspend(Handle caller) {
    auto* run = caller.promise().run;
    _handle.promise().caller = caller;
    _handle.promise().run = run;
    // The scheduler resumes only the innermost routine, so the caller sleeps until this one ends.
    // Returning the handle starts the awaited routine at once, without a turn of the scheduler.
    run->innermost = _handle;
    return _handle;
}

void Routine::await_resume() {
    if (auto error = _handle.promise().error) std::rethrow_exception(error);
}

std::coroutine_handle<> Routine::promise_type::BackToCaller::await_suspend(Handle ended) noexcept {
    auto [caller, run] = std::pair(ended.promise().caller, ended.promise().run);
    // With no caller the whole chain is over; with a stopped run the caller must not go on. Either
    // way control returns to Step, and the error moves to the run so that it isn't lost. Otherwise
    // the caller resumes at once and await_resume rethrows the error there.
    if (!caller || run->stopped) {
        run->error = ended.promise().error;
        return std::noop_coroutine();
    }
    run->innermost = caller;
    return caller;
}

// The waits

void FrameWait::await_suspend(Routine::Handle waiting) const {
    waiting.promise().run->WaitFor(endOfFrame ? RunningRoutine::EWait::END_OF_FRAME : RunningRoutine::EWait::FRAME);
}

void Seconds::await_suspend(Routine::Handle waiting) const {
    waiting.promise().run->WaitFor(RunningRoutine::EWait::SECONDS);
    waiting.promise().run->seconds = seconds;
}

bool Until::await_suspend(Routine::Handle waiting) {
    auto* run = waiting.promise().run;
    // Returning false goes on without a wait. An exception from the condition surfaces here inside
    // the routine, which can catch it; one thrown in a later check stops the routine instead.
    if (!run->stopped && condition()) return false;
    run->WaitFor(RunningRoutine::EWait::CONDITION);
    run->condition = std::move(condition);
    return true;
}

// Handles

RoutineHandle CurrentRoutine() { return Get().current ? Get().current->Handle() : RoutineHandle(); }

// Records are reused, so the serial tells routines apart: a handle with serial 1 reads as none
// once its record has begun routine 2.
RoutineHandle::operator bool() const { return _run && _run->serial == _serial && !_run->stopped; }

void RoutineHandle::Stop() {
    // A routine that stops itself still runs on to its next suspension.
    if (*this) _run->stopped = true;
}

void RoutineHandle::await_suspend(Routine::Handle waiting) const {
    waiting.promise().run->WaitFor(RunningRoutine::EWait::ROUTINE);
    waiting.promise().run->awaited = *this;
}

// Running

RoutineHandle Routines::Start(Component& host, Routine routine, std::string_view name) {
    // A refused routine is destroyed with the parameter. None of its body has run, since it starts
    // out suspended.
    if (!host.IsAlive() || !host.gameObject->IsActive()) return {};

    auto& scheduler = Get();
    if (scheduler.idle.empty()) {
        scheduler.all.push_back(std::make_unique<RunningRoutine>());
        scheduler.idle.push_back(scheduler.all.back().get());
    }
    RunningRoutine* run = scheduler.idle.back();
    scheduler.idle.pop_back();
    run->Begin(std::move(routine), host, name, ++scheduler.serial);
    scheduler.running.push_back(run);
    const RoutineHandle handle = run->Handle();
    Step(*run);
    // The first step has already run, so a routine that ended or was stopped in it gives an empty
    // handle.
    return handle ? handle : RoutineHandle();
}

void Routines::Step(RunningRoutine& run) {
    ++Get().depth;
    run.stepping = true;
    // Steps nest when a routine starts another, so the outer one is put back afterwards.
    RunningRoutine* const outer = std::exchange(Get().current, &run);
    Guarded("a routine", [&] { run.innermost.resume(); });
    Get().current = outer;
    run.stepping = false;
    if (run.IsOver()) run.stopped = true;
    --Get().depth;

    // Taken out of the record before it is rethrown under the host's guard. Waiters go on after a
    // failure too.
    if (auto error = std::exchange(run.error, nullptr))
        Guarded(*run.host, "a routine", [&] { std::rethrow_exception(error); });
    if (!run.stopped) return;

    // Whoever waits for this one goes on in the same frame.
    const RoutineHandle ended = run.Handle();
    // Goes by index and asks for the size each time, because a resumed waiter may start routines
    // and so move the list.
    for (size_t i = 0; i < Get().running.size(); ++i) {
        RunningRoutine& other = *Get().running[i];
        if (!other.stopped && !other.stepping && other.wait == RunningRoutine::EWait::ROUTINE && other.awaited == ended)
            Step(other);
    }
}

void Routines::Step() {
    auto& scheduler = Get();
    if (scheduler.depth > 0) return;  // called from inside a step

    // The count is taken first, so calls added by a call wait for the next Step.
    for (size_t i = 0, count = scheduler.calls.size(); i < count; ++i) {
        auto& timed = scheduler.calls[i];
        if (!timed.host || timed.since == Time::frame || !Time::Reached(timed.elapsed += Time::delta, timed.seconds))
            continue;
        // An empty host marks the entry as done for the removal below. Neither the entry nor its
        // reference is used once the call runs.
        const Component* host = std::exchange(timed.host, nullptr);
        auto call = std::move(timed.call);  // the list may grow inside the call
        Guarded(*host, "a timed call", call);
    }
    std::erase_if(scheduler.calls, [](const TimedCall& timed) { return !timed.host; });

    // Routines started during this loop have had their first step already and are left for the
    // next frame.
    for (size_t i = 0, count = scheduler.running.size(); i < count; ++i) {
        RunningRoutine& run = *scheduler.running[i];
        if (run.stopped) continue;
        bool ready = false;
        ++scheduler.depth;
        // The condition is foreign code that may start or stop routines, so it is shielded like a
        // step.
        run.stepping = true;
        if (!Guarded(*run.host, "the condition of a routine", [&] { ready = run.IsReady(); })) run.stopped = true;
        run.stepping = false;
        --scheduler.depth;
        if (ready && !run.stopped) Step(run);
    }
    Free();
}

void Routines::StepEndOfFrame() {
    auto& scheduler = Get();
    for (size_t i = 0, count = scheduler.running.size(); i < count; ++i) {
        RunningRoutine& run = *scheduler.running[i];
        // The frame of the wait isn't compared: a routine that asked for the end of this frame
        // gets it. If it asks again when resumed, it waits for the next one.
        if (!run.stopped && run.wait == RunningRoutine::EWait::END_OF_FRAME) Step(run);
    }
    Free();
}

// Locals of a freed routine may start routines of their own, so the lists are in order before the first is freed.
void Routines::Free() {
    auto& scheduler = Get();
    if (scheduler.depth > 0) return;
    static std::vector<RunningRoutine*> ended;
    std::erase_if(scheduler.running, [](RunningRoutine* run) {
        if (run->stopped) ended.push_back(run);
        return run->stopped;
    });
    for (size_t i = 0; i < ended.size(); ++i) {
        // The record becomes idle only after its coroutine is gone, so a routine started by a
        // dying local can't take it over too early.
        ended[i]->Free();
        ended[i]->condition = nullptr;
        scheduler.idle.push_back(ended[i]);
    }
    ended.clear();
}

// Stopping, and timed calls

void Routines::StopAll(const Component& host) {
    // Only marks, and thus may be called from a routine in the list. Routines that wait for a
    // marked one find its handle empty at their next check.
    for (RunningRoutine* run : Get().running)
        if (run->host == &host) run->stopped = true;
}

void Routines::Stop(const Component& host, std::string_view name) {
    for (RunningRoutine* run : Get().running)
        if (run->host == &host && run->name == name) run->stopped = true;
}

void Routines::Invoke(Component& host, double seconds, std::function<void()> call) {
    if (host.IsAlive()) Get().calls.push_back({&host, Time::frame, 0, seconds, std::move(call)});
}

void Routines::CancelInvokes(const Component& host) {
    // The entry stays in the list until Step removes it, so cancelling from inside a timed call
    // doesn't shift the others.
    for (auto& timed : Get().calls)
        if (timed.host == &host) timed.host = nullptr;
}

void Routines::Reset() {
    for (RunningRoutine* run : Get().running) run->stopped = true;
    Get().calls.clear();
    // Does nothing when called from inside a step; the marked routines are then freed by the next
    // Free outside one.
    Free();
}

#pragma once

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <string_view>
#include <type_traits>
#include <utility>

#include "engine/objects/Object.h"

// Work that spans frames. A coroutine that returns Routine runs to its first wait when it is started, and is
// resumed once a frame from then on.
//
//   Routine Door::Co_Open(double seconds) {
//       Play("open");
//       co_await Seconds(seconds);
//       co_await Until([this] { return _opened; });
//       co_await Co_Greet();                       // another routine, inside this one
//   }
//
// A routine is a member of an Object or a free function, and takes its arguments by value. A lambda that
// captures is never a routine: its captures end with the expression that made it.

class Component;
struct RunningRoutine;

class [[nodiscard]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine&& other) noexcept : _handle(std::exchange(other._handle, {})) {}
    Routine& operator=(Routine&& other) noexcept {
        std::swap(_handle, other._handle);
        return *this;
    }
    ~Routine() {
        if (_handle) _handle.destroy();
    }

    bool await_ready() const { return _handle.done(); }
    std::coroutine_handle<> await_suspend(Handle caller);
    void await_resume();

private:
    friend struct RunningRoutine;
    explicit Routine(Handle handle) : _handle(handle) {}
    Handle _handle;
};

struct Routine::promise_type {
    Handle caller;  // waits for this routine to end; none for a started one
    RunningRoutine* run = nullptr;
    std::exception_ptr error;
    const Object* self = nullptr;  // the object that the routine is a member of; its memory outlives the routine

    promise_type() = default;
    template <class Self, class... Rest> explicit promise_type(Self& object, Rest&...) {
        if constexpr (std::derived_from<Self, Object>) (self = &object)->Pin();
    }
    ~promise_type() {
        if (self) self->Unpin();
    }

    struct BackToCaller {
        bool await_ready() noexcept { return false; }
        std::coroutine_handle<> await_suspend(Handle ended) noexcept;
        void await_resume() noexcept {}
    };

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    BackToCaller final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { error = std::current_exception(); }

    // Ended routines leave their memory to the next ones.
    static void* operator new(size_t size);
    static void operator delete(void* memory, size_t size);
};

// Refuses what would dangle after the first wait.
template <class First, class... Rest> struct std::coroutine_traits<Routine, First, Rest...> {
    static_assert((!std::is_reference_v<Rest> && ...), "a routine takes its arguments by value");
    static_assert(!std::is_reference_v<First> || std::derived_from<std::remove_cvref_t<First>, Object>,
                  "a routine is a free function or a member of an Object");
    using promise_type = Routine::promise_type;
};

// Reads as none once its routine has ended, failed or was stopped. Waiting for it goes on then.
class RoutineHandle {
public:
    RoutineHandle() = default;
    explicit operator bool() const;
    void Stop();
    friend bool operator==(const RoutineHandle&, const RoutineHandle&) = default;

    bool await_ready() const { return !*this; }
    void await_suspend(Routine::Handle waiting) const;
    void await_resume() const {}

private:
    friend class Routines;
    friend struct RunningRoutine;
    RunningRoutine* _run = nullptr;
    long _serial = 0;
};

// The waits

struct [[nodiscard]] FrameWait {
    bool endOfFrame;
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle waiting) const;
    void await_resume() const {}
};
inline FrameWait NextFrame() { return {false}; }
inline FrameWait EndOfFrame() { return {true}; }  // after drawing

// Scaled game time. 0 seconds last one frame.
struct [[nodiscard]] Seconds {
    explicit Seconds(double seconds) : seconds(seconds) {}
    double seconds;
    bool await_ready() const { return false; }
    void await_suspend(Routine::Handle waiting) const;
    void await_resume() const {}
};

// A condition that holds already does not wait. It may use up what it finds (a signal, say): the first waiter
// that sees it has it.
struct [[nodiscard]] Until {
    explicit Until(std::function<bool()> condition) : condition(std::move(condition)) {}
    std::function<bool()> condition;
    bool await_ready() const { return false; }
    bool await_suspend(Routine::Handle waiting);
    void await_resume() const {}
};

// Runs all started routines. There is one, and it lives as long as the program.
class Routines {
public:
    static RoutineHandle Start(Component& host, Routine routine, std::string_view name = {});
    static void StopAll(const Component& host);
    static void Stop(const Component& host, std::string_view name);

    // A timed call of a component, apart from its routines.
    static void Invoke(Component& host, double seconds, std::function<void()> call);
    static void CancelInvokes(const Component& host);

    static void Step();  // once a frame
    static void StepEndOfFrame();
    static void Reset();  // ends everything

private:
    friend class RoutineHandle;
    friend struct RunningRoutine;
    static void Step(RunningRoutine& run);
    static void Free();
};

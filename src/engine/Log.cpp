/*
 * Takes lines from any thread, prints them or hands them to the output, and tells listeners on the
 * main thread. Write does the output at once on the thread that logs, while lines of other threads
 * wait in the shared state until Deliver passes them to Tell. One lock guards that state; outputs
 * and listeners are copied under it and called after its release, so a listener may itself log,
 * listen or stop listening.
 */
#include "engine/Log.h"

#include <dlfcn.h>
#include <execinfo.h>

#include <algorithm>
#include <cstdio>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/Guard.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"

namespace {

struct ListenerEntry {
    int number;
    Log::Listener call;
};

struct LogState {
    std::mutex lock;  // never held while anybody is called
    std::function<void(ELog, std::string_view)> output;
    std::vector<ListenerEntry> listeners;
    std::vector<Log::Line> waiting;  // from other threads, for the next frame
    Log::Recorder* recorder = nullptr;
    int lastNumber = 0;
    bool isTelling = false;  // a listener is at work; used on the main thread only
    const std::thread::id mainThread = std::this_thread::get_id();
};

LogState& State() {
    static LogState* state = new LogState;  // lives to the very end, so destructors may log too
    return *state;
}

// Made before main, on its thread.
[[maybe_unused]] const LogState& stateOfMainThread = State();

std::vector<ListenerEntry> Listeners() {
    const std::lock_guard guard(State().lock);
    return State().listeners;
}

// Tell works on a copy of the list, so this asks again before each call. A listener that an
// earlier one has just removed is then not called any more.
bool StillListens(int number) {
    const std::lock_guard guard(State().lock);
    return std::any_of(State().listeners.begin(), State().listeners.end(),
                       [&](const ListenerEntry& entry) { return entry.number == number; });
}

// Listeners may come and go meanwhile.
void Tell(const Log::Line& line) {
    // A line logged by a listener comes back here while the flag is set and returns at once, which
    // prevents endless recursion.
    if (std::exchange(State().isTelling, true)) return;
    for (const ListenerEntry& listener : Listeners())
        if (StillListens(listener.number)) Guarded("a log listener", [&] { listener.call(line); });
    State().isTelling = false;
}

void Print(ELog level, std::string_view text) {
    std::string line(text);
    if (level != ELog::LOG) line.insert(0, std::string(Log::LevelName(level)) + ": ");
    // The line and its end go out in one call, so lines of several threads do not mix.
    std::fputs((line + "\n").c_str(), stderr);
}

}  // namespace

void Log::Write(ELog level, std::string_view text) {
    LogState& state = State();
    const bool onMainThread = std::this_thread::get_id() == state.mainThread;
    const bool isGrave = level == ELog::ERROR || level == ELog::EXCEPTION || level == ELog::ASSERT;
    // The stack costs a name lookup for each call, so it is taken only for grave lines that a
    // listener can see. This must come before the lock is taken below, because Listeners takes the
    // same lock.
    const Line line{level, std::string(text), isGrave && !Listeners().empty() ? CallStack() : ""};

    std::function<void(ELog, std::string_view)> output;
    bool isRecorded = false;
    {
        const std::lock_guard guard(state.lock);
        output = state.output;
        isRecorded = Recorder::Keep(line);
        if (!onMainThread) state.waiting.push_back(line);
    }
    // A recorder only silences stderr; an output still gets the line.
    if (output) output(level, text);
    else if (!isRecorded) Print(level, text);
    if (onMainThread) Tell(line);
}

void Log::Info(std::string_view text) { Write(ELog::LOG, text); }
void Log::Warning(std::string_view text) { Write(ELog::WARNING, text); }
void Log::Error(std::string_view text) { Write(ELog::ERROR, text); }
void Log::Exception(std::string_view text) { Write(ELog::EXCEPTION, text); }

std::string_view Log::LevelName(ELog level) {
    // In the order of ELog, whose number is the index: WARNING is 2.
    constexpr std::string_view NAMES[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    return NAMES[static_cast<int>(level)];
}

static std::string CallName(void* call) {
    Dl_info info;
    if (!dladdr(call, &info)) return "?";
    if (info.dli_sname) return ReadableName(info.dli_sname);
    const std::string_view file = info.dli_fname;
    // Counted from where the file was loaded, so the number stays the same when the next run loads
    // it elsewhere.
    const auto place = static_cast<const char*>(call) - static_cast<const char*>(info.dli_fbase);
    return Text::Format("{0}+0x{1:x}", file.substr(file.rfind('/') + 1), std::int64_t(place));
}

std::string Log::CallStack() {
    void* calls[64];
    const int count = backtrace(calls, 64);
    // Skips up to the first call of Log and then past all of them in a row. With CallStack, Write
    // and Error in places 0 to 2, the text starts at place 3.
    const auto isOfLog = [&](int call) { return CallName(calls[call]).starts_with("Log::"); };
    int first = 0;  // below the calls that brought us here
    while (first < count && !isOfLog(first)) ++first;
    while (first < count && isOfLog(first)) ++first;

    std::string text;
    for (int i = first; i < count; ++i) text += CallName(calls[i]) + "\n";
    return text;
}

int Log::Listen(Listener listener) {
    LogState& state = State();
    const std::lock_guard guard(state.lock);
    // Numbers count up from 1 and are not given again, so an old number cannot end a newer
    // listener.
    state.listeners.push_back({++state.lastNumber, std::move(listener)});
    return state.lastNumber;
}

void Log::StopListening(int number) {
    const std::lock_guard guard(State().lock);
    std::erase_if(State().listeners, [&](const ListenerEntry& entry) { return entry.number == number; });
}

void Log::Deliver() {
    LogState& state = State();
    std::vector<Line> lines;
    {
        const std::lock_guard guard(state.lock);
        // Taking all lines at once frees the lock before listeners run; lines that other threads
        // add meanwhile wait for the next call.
        lines.swap(state.waiting);
    }
    for (const Line& line : lines) Tell(line);
}

void Log::SetOutput(std::function<void(ELog, std::string_view)> output) {
    LogState& state = State();
    const std::lock_guard guard(state.lock);
    state.output = std::move(output);
}

// Recorders nest: the newest gets the lines, and its end gives the place back to the one before.
// They must therefore end in reverse order.
Log::Recorder::Recorder() {
    const std::lock_guard guard(State().lock);
    _outer = std::exchange(State().recorder, this);
}

Log::Recorder::~Recorder() {
    const std::lock_guard guard(State().lock);
    State().recorder = _outer;
}

// Write calls this with the lock held; taking it here again would deadlock.
bool Log::Recorder::Keep(const Line& line) {
    Recorder* recorder = State().recorder;
    if (recorder) recorder->_lines.push_back(line);
    return recorder != nullptr;
}

std::vector<Log::Line> Log::Recorder::Lines() const {
    const std::lock_guard guard(State().lock);
    return _lines;
}

int Log::Recorder::Count(ELog level) const {
    int count = 0;
    for (const Line& line : Lines()) count += line.level == level;
    return count;
}

bool Log::Recorder::Has(ELog level, std::string_view part) const {
    // Lines returns a new copy at each call, so both ends of the search must come from this one.
    const auto lines = Lines();
    return std::any_of(lines.begin(), lines.end(),
                       [&](const Line& line) { return line.level == level && Text::Contains(line.text, part); });
}

std::string Log::Recorder::Text() const {
    std::string text;
    for (const Line& line : Lines()) text += std::string(LevelName(line.level)) + ": " + line.text + "\n";
    return text;
}

void Log::Recorder::Clear() {
    const std::lock_guard guard(State().lock);
    _lines.clear();
}

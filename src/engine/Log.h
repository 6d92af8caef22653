#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

// How bad a line is. The numbers are part of stored log settings.
enum class ELog { ERROR, ASSERT, WARNING, LOG, EXCEPTION };

// What the program has to say, on stderr and to listeners. Any thread may log.
//
//   Log::Warning("no picture " + path);
namespace Log {

struct Line {
    ELog level;
    std::string text;
    std::string callStack;  // set for errors and exceptions, while a listener is registered
};

void Info(std::string_view text);
void Warning(std::string_view text);
void Error(std::string_view text);
void Exception(std::string_view text);
void Write(ELog level, std::string_view text);

std::string_view LevelName(ELog level);  // "Warning"
std::string CallStack();                 // one call a line, the caller first

// Listeners run on the main thread; lines of other threads reach them with the next frame. What a listener logs
// is printed but reaches no listener. The number that Listen gives ends it again.
using Listener = std::function<void(const Line&)>;
int Listen(Listener listener);
void StopListening(int number);
void Deliver();  // called by the frame loop

// Takes the place of stderr, on whatever thread logs; an empty one gives it back.
void SetOutput(std::function<void(ELog level, std::string_view text)> output);

// For tests: keeps the lines of every thread off stderr while it lives, and shows them.
//
//   Log::Recorder log;
//   goals.GetCount(99);
//   EXPECT_TRUE(log.Has(ELog::ERROR, "mission type error"));
class Recorder {
public:
    Recorder();
    ~Recorder();
    Recorder(const Recorder&) = delete;

    std::vector<Line> Lines() const;
    int Count(ELog level) const;
    bool Has(ELog level, std::string_view part) const;  // a line of this level that contains the part
    std::string Text() const;                           // all lines, for a failed test's message
    void Clear();

private:
    friend void Write(ELog level, std::string_view text);
    static bool Keep(const Line& line);  // false when no recorder is active

    std::vector<Line> _lines;
    Recorder* _outer;
};

}  // namespace Log

#pragma once

#include <functional>

#include "engine/Time.h"
#include "engine/objects/Routine.h"

// A game server that doesn't answer. The silence begins with a call that was given up, and ends with the first answer
// to any; until then the server is looked for now and then. Everybody else reads of it in ServerReach.
class ServerSilence {
public:
    // The host runs the look-out. A look asks the server for a sign of life, and is over when that has come or failed.
    using Look = std::function<Routine()>;
    ServerSilence(Component& host, Look look) : _host(host), _look(std::move(look)) {}

    void NoteMissingAnswer();
    // True when it ends a silence. A server may answer small questions alone: then it is silent again as soon as more
    // is asked of it, and is looked for less and less.
    bool NoteAnswer(bool isToSmallQuestion = false);

    bool IsSure() const { return _isSure; }  // more than one answer is missing, or one for long
    bool HasTriedLately() const { return Time::real - _triedAt < LATELY; }

    void TellPlayer();  // once, when it is sure and they are where they can read it
    void NoteTold() { _isTold = true; }

private:
    static constexpr double FIRST_LOOK = 1, BETWEEN_LOOKS = 30, LATELY = 10;  // seconds

    static Routine Co_LookOut(Look look, double firstPause);

    Component& _host;
    const Look _look;
    RoutineHandle _lookOut;          // runs while the server is silent
    double _nextPause = FIRST_LOOK;  // until the first look in the next silence
    double _triedAt = -LATELY;       // when it was last asked in vain; seconds of Time::real
    bool _isSure = false;
    bool _isTold = false;  // also of a server that only fails
};

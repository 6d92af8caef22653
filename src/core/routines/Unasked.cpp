/*
 * Keeps a list of marked routines and, above it, an optional fixed answer. IsNow returns the fixed
 * answer if there is one, and otherwise looks for the current routine in the list.
 */
#include "core/routines/Unasked.h"

#include <algorithm>
#include <utility>
#include <vector>

#include "engine/Single.h"
#include "engine/objects/CurrentRoutine.h"

namespace {

struct Marks {
    std::vector<RoutineHandle> routines;
    std::optional<bool> answer;
};

}  // namespace

Unasked::Unasked() : _routine(CurrentRoutine()) { Single<Marks>().routines.push_back(_routine); }

Unasked::~Unasked() {
    auto& routines = Single<Marks>().routines;
    // Removes one entry, not all equal ones: with two marks alive in a routine, it stays marked
    // until both are gone.
    if (const auto mine = std::ranges::find(routines, _routine); mine != routines.end()) routines.erase(mine);
}

bool Unasked::IsNow() {
    const Marks& marks = Single<Marks>();
    if (marks.answer) return *marks.answer;
    const RoutineHandle current = CurrentRoutine();
    return current && std::ranges::count(marks.routines, current) > 0;
}

// Remembers the answer before it, so nested ones must end in reverse order, as locals do.
Unasked::Answer::Answer(bool isUnasked) : _outer(std::exchange(Single<Marks>().answer, isUnasked)) {}
Unasked::Answer::~Answer() { Single<Marks>().answer = _outer; }

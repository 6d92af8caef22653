/*
 * Collects steps in a block that the runner and its routine share, then plays them in order as one
 * routine of the host. Add only appends, and nothing happens before Run.
 */
#include "core/routines/CoroutineRunner.h"

#include <utility>

namespace {

class CoroutineManager : public Component {};  // hosts the routine of a runner without a host

}  // namespace

CoroutineRunner::CoroutineRunner() {
    _steps->ownObject = GameObject::Create();
    _steps->host = _steps->ownObject->AddComponent<CoroutineManager>();
}

CoroutineRunner::CoroutineRunner(Component& host) { _steps->host = &host; }

CoroutineRunner& CoroutineRunner::Add(std::function<void()> action, float delay) {
    _steps->all.push_back({delay, std::move(action), std::nullopt});
    return *this;
}

CoroutineRunner& CoroutineRunner::Add(Routine routine) {
    _steps->all.push_back({0, nullptr, std::move(routine)});
    return *this;
}

void CoroutineRunner::Run() {
    if (_steps->host) _running = _steps->host->StartRoutine(Co_Run(_steps));
}

void CoroutineRunner::Stop() { _running.Stop(); }

// Takes the shared pointer by value, so the steps live as long as the routine does.
Routine CoroutineRunner::Co_Run(std::shared_ptr<Steps> steps) {
    // The size is read anew each time round, so a step added by a running step is still played.
    for (size_t i = 0; i < steps->all.size(); ++i) {
        if (steps->all[i].delay > 0) co_await Seconds(steps->all[i].delay);
        if (steps->all[i].action) {
            // A copy, because the action may call Add, and the growing vector would move the
            // function away while it runs.
            auto action = steps->all[i].action;
            action();
        } else if (steps->all[i].routine) {
            // Moved out and cleared first, so a routine step is spent once played.
            Routine routine = std::move(*steps->all[i].routine);
            steps->all[i].routine.reset();
            co_await routine;
        }
    }
    GameObject::Destroy(steps->ownObject);
}

#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "engine/objects/Component.h"

// Steps that run one after another as one routine: calls, each after a delay if it has one, and routines.
//
//   CoroutineRunner(*this).Add([this] { Open(); }).Add([this] { Fill(); }, 0.5f).Add(Co_Greet()).Run();
//
// Without a host it runs on an object of its own, which ends with the last step.
class CoroutineRunner {
public:
    CoroutineRunner();
    explicit CoroutineRunner(Component& host);

    CoroutineRunner& Add(std::function<void()> action, float delay = 0);
    CoroutineRunner& Add(Routine routine);

    void Run();
    void Stop();

private:
    struct Step {
        float delay;
        std::function<void()> action;
        std::optional<Routine> routine;
    };
    struct Steps {
        std::vector<Step> all;
        Ref<Component> host;
        Ref<GameObject> ownObject;
    };
    static Routine Co_Run(std::shared_ptr<Steps> steps);

    std::shared_ptr<Steps> _steps = std::make_shared<Steps>();  // the routine may outlive the runner
    RoutineHandle _running;
};

#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/objects/Routine.h"

// A yes or no that a routine waits for and that comes by callback, perhaps late, when nobody waits any more.
//
//   const WaitForAnswer answer;
//   server.batch(answer.Receiver(), calls);
//   co_await answer.Wait();
//   if (answer.IsYes()) ...
class WaitForAnswer {
public:
    std::function<void(bool)> Receiver() const {
        return [given = _given](bool isYes) { *given = isYes; };
    }
    Until Wait() const {
        return Until([given = _given] { return given->has_value(); });
    }
    bool HasCome() const { return _given->has_value(); }
    bool IsYes() const { return _given->value_or(false); }

private:
    std::shared_ptr<std::optional<bool>> _given = std::make_shared<std::optional<bool>>();
};

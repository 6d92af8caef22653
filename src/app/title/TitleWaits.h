#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/objects/Routine.h"

// What the steps of the title wait for.
namespace TitleWaits {

// A yes or no that comes by callback. It may come late, when nobody waits any more.
//
//   Answer answer;
//   server.batch(answer.Receiver(), calls);
//   co_await answer.Wait();
//   if (answer.IsYes()) ...
class Answer {
public:
    std::function<void(bool)> Receiver() const;
    Until Wait() const;
    bool IsYes() const { return _given->value_or(false); }

private:
    std::shared_ptr<std::optional<bool>> _given = std::make_shared<std::optional<bool>>();
};

// These end when the player has closed the popup.
Routine Co_Alert(std::string text, bool isLoadingLayer = false, std::string title = {});
Routine Co_NetworkUnavailable(bool hasCross = true);

Until Forever();  // for a step that only the end of the scene or of the program ends

}  // namespace TitleWaits

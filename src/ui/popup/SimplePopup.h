#pragma once

#include <functional>
#include <string>

#include "engine/objects/Object.h"
#include "ui/popup/PopupSimple.h"

class Sprite;

// Alerts and questions. Texts may be text keys, and an empty one stands for the usual title or button. A further one
// waits until the first has closed.
namespace SimplePopup {

using Callback = std::function<void()>;

// One button. Above the loading layer it can be read while the game waits for something.
void Alert(const std::string& text, Callback callback = {}, const std::string& title = {}, bool isLoadingLayer = false,
           PopupSimple::ESoundType soundType = PopupSimple::ESoundType::normal);

// A button, and a cross to decline.
void Alert_WithExit(const std::string& text, Callback yesCallback, Callback noCallback, const std::string& title = {},
                    bool useBackButton = true, Ref<Sprite> itemSprite = nullptr);

// Two buttons.
void Alert_YesNo(const std::string& text, Callback yesCallback, Callback noCallback, const std::string& title = {},
                 const std::string& yesButtonText = {}, const std::string& noButtonText = {},
                 bool isLoadingLayer = false, Ref<Sprite> itemSprite = nullptr);

// A question one of whose answers deletes, leaves or gives away something for good. Only a press of its button says
// that: the back key and a scene that ends say nothing, and whoever asks decides what follows then.
using EAnswer = PopupSimple::EAnswer;
struct Question {
    std::string text;
    std::string title = {}, yesButtonText = {}, noButtonText = {};
    EAnswer forGood = EAnswer::YES;
    bool isLoadingLayer = false;
};
void Ask(const Question& question, std::function<void(EAnswer)> onAnswered);
void Confirm(const Question& question, Callback forGood);  // anything but that one answer leaves all as it is

// The same, once the popup on top has closed, whichever that is.
void ConfirmReserved(const std::string& text, Callback yesCallback = {}, Callback noCallback = {},
                     const std::string& title = {}, const std::string& yesButtonText = {},
                     const std::string& noButtonText = {});

}  // namespace SimplePopup

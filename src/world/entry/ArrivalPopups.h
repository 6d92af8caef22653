#pragma once

#include <functional>
#include <string>

#include "core/WaitForSignal.h"
#include "ui/popup/PopupManager.h"

// The popups of an arrival come one after another: each of these ends when its popup has closed. None lies over a story
// that the player has begun meanwhile.
namespace ArrivalPopups {

bool IsStoryPlaying();

// onClosed runs also when the routine was stopped meanwhile.
template <class Popup> Routine Co_Show(Parameters param = nullptr, std::function<void()> onClosed = {}) {
    // A second one of its kind would be refused.
    co_await Until([] { return !IsStoryPlaying() && !PopupManager::Instance().GetOpenedPopup(typeid(Popup)); });
    WaitForSignal closed;
    PopupManager::Instance().Show<Popup>(param, [closed, onClosed](const Parameters&) mutable {
        closed.Signal();
        if (onClosed) onClosed();
    });
    co_await closed.Wait();
}

Routine Co_Alert(std::string text, std::string title, bool isLoadingLayer);

}  // namespace ArrivalPopups

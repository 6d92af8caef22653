#pragma once

#include <functional>
#include <string>

#include "core/WaitForSignal.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"

// The popups of an arrival come one after another: each of these ends when its popup has closed.
namespace ArrivalPopups {

// onClosed runs also when the routine was stopped meanwhile.
template <class Popup> Routine Co_Show(Parameters param = nullptr, std::function<void()> onClosed = {}) {
    co_await Until([] { return !PopupManager::Instance().GetOpenedPopup(typeid(Popup)); });  // it would be refused
    WaitForSignal closed;
    PopupManager::Instance().Show<Popup>(param, [closed, onClosed](const Parameters&) mutable {
        closed.Signal();
        if (onClosed) onClosed();
    });
    co_await closed.Wait();
}

inline Routine Co_Alert(std::string text, std::string title, bool isLoadingLayer) {
    WaitForSignal closed;
    SimplePopup::Alert(
        text, [closed]() mutable { closed.Signal(); }, title, isLoadingLayer);
    co_await closed.Wait();
}

}  // namespace ArrivalPopups

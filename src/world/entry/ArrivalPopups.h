#pragma once

#include <functional>
#include <string>
#include <typeinfo>

#include "core/routines/WaitForSignal.h"
#include "ui/popup/PopupManager.h"

// The popups of an arrival come one after another: each of these ends when its popup has closed. None lies over what
// the player has opened or begun meanwhile, since a slow server doesn't keep them from the map.
namespace ArrivalPopups {

bool IsMapBusy();

// Once the loading screen has gone. A second popup of the same class would be refused. One that the player has asked
// for may lie over others.
Until Room(const std::type_info& popupType);
// Whoever clears the screen may call a popup off before it has opened. Nobody hears of that, and it is over all the
// same.
Until End(const std::type_info& popupType, WaitForSignal closed);

// onClosed runs also when the routine was stopped meanwhile.
template <class Popup> Routine Co_Show(Parameters param = nullptr, std::function<void()> onClosed = {}) {
    co_await Room(typeid(Popup));
    WaitForSignal closed;
    PopupManager::Instance().Show<Popup>(param, [closed, onClosed](const Parameters&) {
        closed.Signal();
        if (onClosed) onClosed();
    });
    co_await End(typeid(Popup), closed);
}

Routine Co_Alert(std::string text, std::string title, bool isLoadingLayer);

}  // namespace ArrivalPopups

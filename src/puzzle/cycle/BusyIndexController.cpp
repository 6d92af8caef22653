/*
 * Records busy cells as a list of marks, where marking a cell again adds another entry. A release
 * looks only at the cell, so the reason passed with it has no effect.
 */
#include "puzzle/cycle/BusyIndexController.h"

#include <algorithm>

void BusyIndexController::SetAsBusy(int cell, bool busy, EBlockBusyBy reason) {
    if (busy) _busyIndice.push_back({cell, reason});
    else ReleaseBusy(cell);
}

void BusyIndexController::ReleaseBusy(int cell) {
    std::erase_if(_busyIndice, [cell](const Mark& mark) { return mark.cell == cell; });
}

bool BusyIndexController::IsBusy(int cell) const {
    return std::ranges::any_of(_busyIndice, [cell](const Mark& mark) { return mark.cell == cell; });
}

/*
 * Toggles the automatic player between paused and running, and does nothing while it is off.
 */
#include "tools/TestManager.h"

#include "tools/AutoPlayManager.h"

void TestManager::OnTestButtonTouched() {
    AutoPlayManager& player = AutoPlayManager::it();
    if (!player.IsOn()) return;
    if (player.IsPaused()) player.Resume();
    else player.Pause();
}

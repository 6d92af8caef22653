#include "puzzle/cycle/BlockStableJudgeManager.h"

void BlockStableJudgeManager::Init() {}
void BlockStableJudgeManager::Clear() {
    _stableJudgeRequired = false;
    _stableJudgeCount = 0;
    _busyIndexController.Clear();
}
void BlockStableJudgeManager::AdvanceTime(float /*seconds*/) {}
EBlockStableJudgeResult BlockStableJudgeManager::CheckStable(bool /*deep*/) const { return EBlockStableJudgeResult::STABLE; }
RoutineHandle BlockStableJudgeManager::RunStableCheck(Ref<Component> /*runner*/, float /*waitSeconds*/,
                                                      std::function<void()> onStable, bool /*deep*/) {
    if (onStable) onStable();
    return {};
}
Routine BlockStableJudgeManager::RunStableCheck(Ref<Component> /*runner*/, float /*waitSeconds*/) { co_return; }
bool BlockStableJudgeManager::IsStableAt(int cell) const { return !IsBusy(cell); }

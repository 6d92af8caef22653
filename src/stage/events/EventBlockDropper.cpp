#include "stage/events/EventBlockDropper.h"

#include "data/statics/Setting.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Tween.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/LayerManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/events/InGameSupportBlockTargeter.h"

static const InGameTurnCounter& TurnsOfStage() { return *InGameController::Instance().TurnCounter(); }

bool EventBlockDropper::ReadPlan(Setting<const char*> setting, int turnCount) {
    const auto plan = EventBlockPlan::Read(setting(), turnCount);
    _plan = plan.value_or(EventBlockPlan());
    _dropCount = 0;
    return plan.has_value();
}

bool EventBlockDropper::DropsBeforeFirstMove() const { return _plan.HasDropAt(TurnsOfStage().InitialTurnCount()); }

// Before the first move only the opening of the stage drops anything.
bool EventBlockDropper::IsTurn() const {
    return HasNextDrop() && TurnsOfStage().UsedTurn() > 0 &&
           _plan.drops[_dropCount].remainTurn >= TurnsOfStage().RemainTurn();
}

bool EventBlockDropper::IsNextTurn() const {
    return HasNextDrop() && _plan.drops[_dropCount].remainTurn + 1 == TurnsOfStage().RemainTurn();
}

auto EventBlockDropper::TakeDrop() -> std::optional<DueDrop> {
    if (!HasNextDrop()) return std::nullopt;
    const int count = _plan.drops[_dropCount++].count;
    return DueDrop{int(_dropCount), count};
}

Routine EventBlockDropper::Co_Drop(DueDrop drop, std::function<void(Ref<Block>)> onLanded) const {
    const int blockType = _blockType;  // the stage may end meanwhile
    constexpr float SECONDS_BETWEEN_BLOCKS = 0.15f, SECONDS_OF_DROP = 0.5f, SECONDS_OF_SHAKE = 0.15f;
    float elapsed = 0;
    for (const int cell : InGameSupportBlockTargeter().Find(drop.count)) {
        LayerManager::it().BlockLayer()->ChangeBlock(cell, blockType, onLanded);
        co_await Seconds(SECONDS_BETWEEN_BLOCKS);
        elapsed += SECONDS_BETWEEN_BLOCKS;
    }
    if (const auto camera = Camera::Main()) Tween::ShakePosition(*camera->transform, SECONDS_OF_SHAKE, {5, 5});
    if (elapsed < SECONDS_OF_DROP) co_await Seconds(SECONDS_OF_DROP - elapsed);
}

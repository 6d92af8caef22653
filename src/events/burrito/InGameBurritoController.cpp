#include "events/burrito/InGameBurritoController.h"

#include "core/ExtensionMethod.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Tween.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"
#include "stage/events/InGameSupportBlockTargeter.h"

static const InGameTurnCounter& TurnsOfBurrito() { return *InGameController::Instance().TurnCounter(); }

void InGameBurritoController::Init() {
    _createdCount = 0;
    _plan = EventBlockPlan::Read(
                ExtensionMethod::Get(Statics::Instance().systems, ESystem::INGAME_BURRITO_BLOCK_DATA, std::string()),
                TurnsOfBurrito().RemainTurn())
                .value_or(EventBlockPlan());
}

void InGameBurritoController::Clear() { _plan = {}; }

const EventBlockPlan::Drop* InGameBurritoController::NextDrop() const {
    return _createdCount < _plan.drops.size() ? &_plan.drops[_createdCount] : nullptr;
}

bool InGameBurritoController::IsBurritoTurn() const {
    return NextDrop() && NextDrop()->remainTurn >= TurnsOfBurrito().RemainTurn();
}

bool InGameBurritoController::IsNextBurritoTurn() const {
    return NextDrop() && NextDrop()->remainTurn + 1 == TurnsOfBurrito().RemainTurn();
}

bool InGameBurritoController::HasInitialQuillonBlock() const {
    return _plan.HasDropAt(TurnsOfBurrito().InitialTurnCount());
}

Routine InGameBurritoController::Co_DoBurrito() {
    constexpr float SECONDS_BETWEEN_BLOCKS = 0.15f, SECONDS_OF_DROP = 0.5f;
    if (!NextDrop()) co_return;
    const int count = NextDrop()->count, number = int(++_createdCount);
    LayerManager::it().InGameUI()->EventUI().DisplayExtraSkeletonUI(Text::Format("start_{0}", number),
                                                                    Text::Format("idle_{0}", number + 1));
    co_await Seconds(0.2);
    SoundManager::Instance().PlaySFX("Block_Switch");
    co_await Seconds(0.3);
    SoundManager::Instance().PlaySFX("Block_PopcornMachine3");

    const Ref<BlockLayer> blocks = LayerManager::it().BlockLayer();
    float elapsed = 0;
    for (const int cell : InGameSupportBlockTargeter().Find(count)) {
        blocks->ChangeBlock(cell, EBlockType::SPECIAL_BURRITO, [blocks](Ref<Block> burrito) {
            if (burrito) blocks->StartRoutine(Co_ChangeLayer(burrito));
        });
        co_await Seconds(SECONDS_BETWEEN_BLOCKS);
        elapsed += SECONDS_BETWEEN_BLOCKS;
    }
    Tween::ShakePosition(*Camera::Main()->transform, 0.15, {5, 5, 0});
    if (elapsed < SECONDS_OF_DROP) co_await Seconds(SECONDS_OF_DROP - elapsed);
}

// A new burrito is seen above the board for a while. It may fall meanwhile, or go.
Routine InGameBurritoController::Co_ChangeLayer(Ref<Block> target) {
    Transform* above = LayerManager::it().EffectLayer()->transform;
    target->transform->SetParent(above, Transform::EKeep::LOCAL);
    co_await Seconds(1);
    if (!target || target->IsRemoving() || target->transform->Parent() != above) co_return;
    target->transform->SetParent(LayerManager::it().BlockLayer()->transform, Transform::EKeep::LOCAL);
}

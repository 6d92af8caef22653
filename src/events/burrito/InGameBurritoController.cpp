#include "events/burrito/InGameBurritoController.h"

#include "data/statics/Setting.h"
#include "engine/values/Text.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/effects/EffectLayer.h"
#include "puzzle/board/LayerManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/display/InGameUI.h"

// After which moves burritos drop, and what they hit
static constexpr Setting INGAME_BURRITO_BLOCK_DATA{"ingame_burrito_block_data", ""};

InGameBurritoController::InGameBurritoController() : EventBlockDropper(EBlockType::SPECIAL_BURRITO) {}

void InGameBurritoController::Init() {
    ReadPlan(INGAME_BURRITO_BLOCK_DATA, InGameController::Instance().TurnCounter()->RemainTurn());
}

// A new burrito is seen above the board for a while. It may fall meanwhile, or go.
static Routine Co_ChangeLayer(Ref<Block> target) {
    Transform* above = LayerManager::it().EffectLayer()->transform;
    target->transform->SetParent(above, Transform::EKeep::LOCAL);
    co_await Seconds(1);
    if (!target || target->IsRemoving() || target->transform->Parent() != above) co_return;
    target->transform->SetParent(LayerManager::it().BlockLayer()->transform, Transform::EKeep::LOCAL);
}

Routine InGameBurritoController::Co_DoBurrito() {
    const auto drop = TakeDrop();
    if (!drop) co_return;
    LayerManager::it().InGameUI()->EventUI().DisplayExtraSkeletonUI(Text::Format("start_{0}", drop->number),
                                                                    Text::Format("idle_{0}", drop->number + 1));
    co_await Seconds(0.2);
    SoundManager::Instance().PlaySFX("Block_Switch");
    co_await Seconds(0.3);
    SoundManager::Instance().PlaySFX("Block_PopcornMachine3");
    co_await Co_Drop(*drop, [](const Ref<Block>& burrito) {
        if (burrito) LayerManager::it().BlockLayer()->StartRoutine(Co_ChangeLayer(burrito));
    });
}

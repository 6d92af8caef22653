/*
 * Drops Quillon's bombs after the planned moves and sets them off when their turn comes. Init
 * reads the plan and listens for turn updates, and Co_DoQuillon takes the drop that is due and
 * gives each bomb the turn count at which it ends. On each update ReceiveEvent goes through the
 * bombs in _quillonBlocks, which attack or show their countdown. Clear undoes both the plan and
 * the listening.
 */
#include "events/quillon/InGameQuillonController.h"

#include <algorithm>

#include "data/statics/Setting.h"
#include "engine/values/Json.h"
#include "events/quillon/QuillonBlock.h"
#include "puzzle/board/EnvironmentLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/events/InGameEventManager.h"

static int RemainTurn() { return InGameController::Instance().TurnCounter()->RemainTurn(); }

// After which moves Quillon drops bombs, where, and how long they wait
static constexpr Setting INGAME_QUILLON_BLOCK_DATA{"ingame_quillon_block_data", ""};

InGameQuillonController::InGameQuillonController() : EventBlockDropper(EBlockType::SPECIAL_QUILLON) {}

InGameQuillonController* InGameQuillonController::InStage() {
    return InGameEventManager::it().ControllerOf<InGameQuillonController>();
}

void InGameQuillonController::Init() {
    // Without a plan the controller doesn't listen either, so no turn reaches it.
    if (!ReadPlan(INGAME_QUILLON_BLOCK_DATA, StageDataManager::it().stageData.turnCount)) return;
    const Json setting = Json::Parse(INGAME_QUILLON_BLOCK_DATA());
    // A setting without this key leaves the wait as it is, which is 1 at first.
    if (const Json turns = setting["bomb_turn_count"]) _quillonBlockTurnToRemove = turns.AsInt();
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_TURN_UPDATE);
}

void InGameQuillonController::Clear() {
    ForgetPlan();
    _quillonBlocks.clear();
    ObserverManager::it().RemoveEventListener(*this);
}

Routine InGameQuillonController::Co_DoQuillon() {
    constexpr float SECONDS_TO_THROW = 0.8f;
    const auto drop = TakeDrop();
    // No drop is due after this move, so neither the shot nor its sound plays.
    if (!drop) co_return;
    LayerManager::it().EnvironmentLayer()->DisplayBgMotion("shot_2", false);
    SoundManager::Instance().PlaySFX("Quillon_Robotnooklings_shot");
    // Gives the shot on the background time to play before the bombs fall.
    co_await Seconds(SECONDS_TO_THROW);
    co_await Co_Drop(*drop, [wait = _quillonBlockTurnToRemove](const Ref<Block>& landed) {
        const auto bomb = Cast<QuillonBlock>(landed);
        if (bomb && !bomb->IsRemoving())  // the bonus phase sets it off at once
            bomb->SetQuillonBlockData(RemainTurn() - wait);
    });
}

// The bombs

void InGameQuillonController::AddQuillonBlock(Block& inBlock) {
    const auto bomb = Cast<QuillonBlock>(Ref(&inBlock));
    // Blocks of another class are ignored, and a bomb that is already listed isn't added twice, or
    // it would be handled twice a turn.
    if (bomb && std::ranges::count(_quillonBlocks, bomb) == 0) _quillonBlocks.push_back(bomb);
}

void InGameQuillonController::RemoveQuillonBlock(const Block& inBlock) {
    // Also sweeps out references whose bomb no longer exists.
    std::erase_if(_quillonBlocks, [&](const Ref<QuillonBlock>& bomb) { return !bomb || bomb.Get() == &inBlock; });
}

void InGameQuillonController::ReceiveEvent(EObserverEventKey inEventKey, const Parameters&) {
    if (inEventKey != EObserverEventKey::INGAME_TURN_UPDATE) return;
    const int turnsLeft = RemainTurn();
    // Goes through a copy, because an attack may lead to RemoveQuillonBlock, and erasing from the
    // list would break the loop.
    for (const Ref<QuillonBlock>& bomb : std::vector(_quillonBlocks)) {
        // The copy can hold bombs that went away earlier in this loop; those already at work
        // mustn't be started again.
        if (!bomb || bomb->IsRemoving() || bomb->IsAttacking()) continue;
        // Not a test for equality: a bomb due at 17 goes off at 17, and still does if the next
        // update it sees comes at 16.
        if (bomb->TurnToRemove() >= turnsLeft) bomb->Attack();
        else bomb->ShowCountdown();
    }
}

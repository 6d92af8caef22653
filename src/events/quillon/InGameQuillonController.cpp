#include "events/quillon/InGameQuillonController.h"

#include <algorithm>

#include "core/ExtensionMethod.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Tween.h"
#include "engine/values/Json.h"
#include "events/quillon/QuillonBlock.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/EnvironmentLayer.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/stage/StageDataManager.h"
#include "sound/SoundManager.h"
#include "stage/InGameController.h"
#include "stage/InGameTurnCounter.h"
#include "stage/events/InGameEventManager.h"
#include "stage/events/InGameSupportBlockTargeter.h"

static int RemainTurn() { return InGameController::Instance().TurnCounter()->RemainTurn(); }

void InGameQuillonController::Init() {
    if (!SetQuillonData()) return;
    _quillonCreatedCount = 0;
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_TURN_UPDATE);
}

void InGameQuillonController::Clear() {
    _plan = {};
    _quillonBlocks.clear();
    ObserverManager::it().RemoveEventListener(*this);
}

// The setting

bool InGameQuillonController::SetQuillonData() {
    const std::string setting =
        ExtensionMethod::Get(Statics::Instance().systems, ESystem::INGAME_QUILLON_BLOCK_DATA, std::string());
    const auto plan = EventBlockPlan::Read(setting, StageDataManager::it().stageData.turnCount);
    if (!plan) return false;
    _plan = *plan;
    const Json turns = Json::Parse(setting)["bomb_turn_count"];
    _quillonBlockTurnToRemove = turns ? turns.AsInt() : 1;
    return true;
}

// When

const EventBlockPlan::Drop* InGameQuillonController::NextDrop() const {
    return _quillonCreatedCount < _plan.drops.size() ? &_plan.drops[_quillonCreatedCount] : nullptr;
}

bool InGameQuillonController::IsQuillonTurn() const { return NextDrop() && NextDrop()->remainTurn >= RemainTurn(); }

bool InGameQuillonController::IsNextQuillonTurn() const {
    return NextDrop() && NextDrop()->remainTurn + 1 == RemainTurn();
}

bool InGameQuillonController::HasInitialQuillonBlock() const {
    return _plan.HasDropAt(InGameController::Instance().TurnCounter()->InitialTurnCount());
}

// The drop

Routine InGameQuillonController::Co_DoQuillon() {
    if (!NextDrop()) co_return;
    const int count = NextDrop()->count;
    LayerManager::it().EnvironmentLayer()->DisplayBgMotion("shot_2", false);
    SoundManager::Instance().PlaySFX("Quillon_Robotnooklings_shot");
    co_await Seconds(SECONDS_TO_THROW);

    float elapsed = 0;
    const auto arm = [](const Ref<Block>& landed) {
        const auto bomb = Cast<QuillonBlock>(landed);
        if (!bomb || bomb->IsRemoving()) return;  // the bonus phase sets it off at once
        const int wait = InGameEventManager::it().QuillonBlockTurnToRemove();
        bomb->SetQuillonBlockData(RemainTurn() - wait);
    };
    for (const int cell : InGameSupportBlockTargeter().Find(count)) {
        LayerManager::it().BlockLayer()->ChangeBlock(cell, EBlockType::SPECIAL_QUILLON, arm);
        co_await Seconds(SECONDS_BETWEEN_BOMBS);
        elapsed += SECONDS_BETWEEN_BOMBS;
    }
    if (const auto camera = Camera::Main())
        Tween::ShakePosition(*camera->transform, SECONDS_BETWEEN_BOMBS, {5, 5}, 10, 90);
    if (elapsed < SECONDS_OF_DROP) co_await Seconds(SECONDS_OF_DROP - elapsed);
    ++_quillonCreatedCount;
}

// The bombs

void InGameQuillonController::AddQuillonBlock(Block& inBlock) {
    const auto bomb = Cast<QuillonBlock>(Ref(&inBlock));
    if (bomb && std::ranges::count(_quillonBlocks, bomb) == 0) _quillonBlocks.push_back(bomb);
}

void InGameQuillonController::RemoveQuillonBlock(const Block& inBlock) {
    std::erase_if(_quillonBlocks, [&](const Ref<QuillonBlock>& bomb) { return !bomb || bomb.Get() == &inBlock; });
}

void InGameQuillonController::ReceiveEvent(EObserverEventKey inEventKey, const Parameters&) {
    if (inEventKey != EObserverEventKey::INGAME_TURN_UPDATE) return;
    const int turnsLeft = RemainTurn();
    for (const Ref<QuillonBlock>& bomb : std::vector(_quillonBlocks)) {
        if (!bomb || bomb->IsRemoving() || bomb->IsAttacking()) continue;
        if (bomb->TurnToRemove() >= turnsLeft) bomb->Attack();
        else bomb->ShowCountdown();
    }
}

#include "events/quillon/InGameQuillonController.h"

#include <algorithm>
#include <functional>

#include "core/ExtensionMethod.h"
#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"
#include "data/statics/Systems.h"
#include "engine/drawing/Camera.h"
#include "engine/motion/Tween.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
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
    _quillonBlockRange.reset();
    _quillonBlocks.clear();
    ObserverManager::it().RemoveEventListener(*this);
}

// The setting

static std::vector<std::pair<int, int>> PairsIn(const Json& list) {
    std::vector<std::pair<int, int>> pairs;
    for (const std::string& entry : Text::Split(list.View(), ','))
        if (const auto parts = Text::Split(entry, ':'); parts.size() == 2)
            pairs.emplace_back(ExtensionMethod::IntValue(parts[0]), ExtensionMethod::IntValue(parts[1]));
    return pairs;
}

bool InGameQuillonController::SetQuillonData() {
    const Json data = Json::Parse(
        ExtensionMethod::Get(Statics::Instance().systems, ESystem::INGAME_QUILLON_BLOCK_DATA, std::string()));
    const Json turns = data["active_turn"];
    if (!turns) return false;
    AddTurns(turns["remain_turn_base"], false);
    AddTurns(turns["used_turn_base"], true);
    std::ranges::sort(_quillonActiveTurns, std::greater());
    _quillonBlockTurnToRemove = data["bomb_turn_count"] ? data["bomb_turn_count"].AsInt() : 1;
    if (data["range"]) _quillonBlockRange = PairsIn(data["range"]);
    return true;
}

void InGameQuillonController::AddTurns(const Json& list, bool isUsedTurn) {
    for (const auto& [turn, count] : PairsIn(list)) {
        const int left = isUsedTurn ? StageDataManager::it().stageData.turnCount - turn : turn;
        if (_quillonBlockActiveTurnAndCount.emplace(left, count).second) _quillonActiveTurns.push_back(left);
    }
}

// When

std::optional<int> InGameQuillonController::NextTurn() const {
    if (size_t(_quillonCreatedCount) >= _quillonActiveTurns.size()) return std::nullopt;
    return _quillonActiveTurns[size_t(_quillonCreatedCount)];
}

bool InGameQuillonController::IsQuillonTurn() const {
    const auto turn = NextTurn();
    return turn && *turn >= RemainTurn();
}

bool InGameQuillonController::IsNextQuillonTurn() const {
    const auto turn = NextTurn();
    return turn && *turn + 1 == RemainTurn();
}

bool InGameQuillonController::HasInitialQuillonBlock() const {
    return std::ranges::count(_quillonActiveTurns, InGameController::Instance().TurnCounter()->InitialTurnCount()) > 0;
}

// The drop

Routine InGameQuillonController::Co_DoQuillon() {
    const auto turn = NextTurn();
    if (!turn) co_return;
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
    for (const int cell : InGameSupportBlockTargeter().Find(_quillonBlockActiveTurnAndCount[*turn])) {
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

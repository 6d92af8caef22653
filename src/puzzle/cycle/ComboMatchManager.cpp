/*
 * Groups special blocks into chains and shows the rising combo count. Process looks for the chain
 * that already holds the blast's source block and opens a new one if there is none. Blocks that
 * the blast hits are added under the returned id, so when one of them goes off later, Process
 * finds the same chain and counts on. A robot cleaner takes a path of its own, on which the
 * cleaner is what identifies the chain.
 */
#include "puzzle/cycle/ComboMatchManager.h"

#include <algorithm>
#include <utility>

#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/cycle/combos/ComboMatchInfo.h"
#include "puzzle/cycle/combos/ComboText.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/cleaner/CleanerEnergyManager.h"
#include "puzzle/obstacles/cleaner/GaugeEnergyFactory.h"
#include "puzzle/obstacles/cleaner/RobotCleanerManager.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/records/InGameDataManager.h"

void ComboMatchManager::Init() {
    _idGenerator = 0;
    _info.clear();
    _activeComboTexts.clear();
}

void ComboMatchManager::Clear() {
    _info.clear();
    // The list is moved out first, so a call of RemoveActiveComboText during the loop can't change
    // the vector being walked.
    for (const Ref<ComboText>& text : std::exchange(_activeComboTexts, {}))
        if (text) text->Clear();
    _idGenerator = 0;
}

// The id counter runs on here, unlike in Init and Clear, so an id kept from before can't match a
// chain that is opened later.
void ComboMatchManager::ClearMatchInfos() { _info.clear(); }

// Chains

static bool IsLastpang() { return InGameController::Instance().Flow()->IsLastpang(); }

static bool IsDisplayingCombo(const BlockRemovalInfo& info) {
    switch (info.type) {
        case EBlockRemovalType::SPECIAL_DOUBLE_BOMB_STEP_1:
        case EBlockRemovalType::SPECIAL_DOUBLE_BOMB_STEP_2:
        case EBlockRemovalType::SPECIAL_POINT_ATTACKER_REMOVAL: return false;
        case EBlockRemovalType::SPECIAL_CLEANER_BOMB:
            if (RobotCleanerManager::IsCleanerStage()) return false;
            break;
        default: break;
    }
    return !IsLastpang();
}

// Two special blocks that were swapped with each other are one chain.
static bool IsComboDisplayedBySwap(const Ref<Block>& block) {
    return block && block->IsSpecialBlock() && block->Type() != EBlockType::SPECIAL_RAINBOW &&
           block->Type() != EBlockType::SPECIAL_CLEANER;
}

int ComboMatchManager::Process(const BlockRemovalInfo& info) {
    if (!IsDisplayingCombo(info)) return -1;
    if (info.removingCleaner) return ProcessRobotCleanerCombo(info);

    BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const Ref<Block> source = blocks.GetBlockAtOrMovingTo(info.srcIndex);
    if (!source || !source->IsSpecialBlock()) return -1;
    int chainId = GetComboMatchId(source);
    // The source is in a chain already, so this blast is a follow-up and shows a count. The blast
    // that opens a chain below shows none.
    if (chainId >= 0) {
        DisplayComboAt(info.srcIndex, chainId);
        return chainId;
    }
    chainId = AddNewMatch(source);
    if (info.IsSwapped()) {
        const auto [from, to] = info.SwapInfo();
        const Ref<Block> partner = blocks.GetBlockAt(to);
        // Both swapped blocks have to qualify. The partner's own blast then finds this chain and
        // raises its count instead of opening a second one.
        if (IsComboDisplayedBySwap(blocks.GetBlockAt(from)) && IsComboDisplayedBySwap(partner))
            AddBlock(chainId, partner);
    }
    return chainId;
}

// All that a robot cleaner sets off belongs to its own chain, which ends with its bomb.
int ComboMatchManager::ProcessRobotCleanerCombo(const BlockRemovalInfo& info) {
    const bool isBomb = info.type == EBlockRemovalType::SPECIAL_CLEANER_BOMB;
    if (!isBomb) {
        const Ref<Block> source = LayerManager::it().BlockLayer()->GetBlockAtOrMovingTo(info.srcIndex);
        // Ordinary blocks and those under a locking obstacle add nothing to the cleaner's chain.
        // The bomb skips this test, as it needs no special block in its cell.
        if (LayerManager::it().ObstacleLayer()->HasLockingBlockObstacleAt(info.srcIndex) || !source ||
            !source->IsSpecialBlock())
            return -1;
    }
    // The search is for the cleaner and not for the block it hit, so all special blocks on its way
    // share one chain. Unlike in Process, the first of them shows a count already.
    int chainId = GetComboMatchId(info.removingCleaner);
    if (chainId < 0) chainId = AddNewMatch(info.removingCleaner, isBomb);
    // The chain was found or added just above, so the lookup can't give null here.
    if (isBomb) GetMatchInfoById(chainId)->CheckLastCombo(SECONDS_AFTER_CLEANER_BOMB);
    else DisplayComboAt(info.srcIndex, chainId);
    return chainId;
}

int ComboMatchManager::AddNewMatch(Ref<Block> block, bool checkLastComboRequired) {
    _info.push_back(std::make_shared<ComboMatchInfo>(_idGenerator++, checkLastComboRequired));
    _info.back()->AddBlock(block);
    return _info.back()->Id();
}

void ComboMatchManager::AddBlock(int chainId, Ref<Block> block) {
    ComboMatchInfo* chain = GetMatchInfoById(chainId);
    // An unknown id is ignored, and so is -1, because ids start at 0. The result of Process can
    // therefore be passed on without a check.
    if (chain && block) chain->AddBlock(block);
}

void ComboMatchManager::RemoveMatch(const ComboMatchInfo& chain) {
    // Compares addresses, not ids. The manager gives up its share of the chain here, which may
    // destroy it, so the reference must not be used after the call.
    std::erase_if(_info, [&chain](const auto& open) { return open.get() == &chain; });
}

int ComboMatchManager::GetComboMatchId(const Ref<Block>& block) const {
    const auto found = std::ranges::find_if(_info, [&block](const auto& chain) { return chain->HasBlock(block); });
    return found != _info.end() ? (*found)->Id() : -1;
}

// The pointer is borrowed from _info and must not be kept beyond the chain's removal.
ComboMatchInfo* ComboMatchManager::GetMatchInfoById(int id) const {
    const auto found = std::ranges::find_if(_info, [id](const auto& chain) { return chain->Id() == id; });
    return found != _info.end() ? found->get() : nullptr;
}

// What the player sees

void ComboMatchManager::DisplayComboAt(int cell, int chainId) {
    ComboMatchInfo* chain = GetMatchInfoById(chainId);
    if (!chain) return;
    // The cell that goes off now is recorded only at the end, hence the extra one: after a last
    // count of 2 the text shows 3.
    const int count = chain->GetLastComboCount() + 1;
    const bool isCharged = CleanerEnergyManager::it().SetComboGaugeData(count);
    // Captures plain values and not the chain, which may be closed by the time the text fades.
    DisplayComboTextAt(cell, count, [count, isCharged](Vector3 position) {
        if (isCharged) CleanerEnergyManager::it().CreateComboEnergyAt(position, count);
    });
    chain->AddDisplayedIndex(cell);
}

void ComboMatchManager::DisplayComboTextAt(int cell, int count, std::function<void(Vector3 position)> onFading) {
    const Ref<ComboText> text = InGameObjectPoolManager::it().GaugeEnergyFactory().GetComboText();
    // Without a text there is no fading to wait for. The callback runs at once, so that a charged
    // gauge still gets its energy.
    if (!text) return onFading(Coordinate::ToBlockPosition(cell));
    text->DisplayCombo(Coordinate::ToBlockPosition(cell), count, std::move(onFading));
    _activeComboTexts.push_back(text);
}

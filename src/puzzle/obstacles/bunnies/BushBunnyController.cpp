/*
 * Puts bunnies into bushes when a stage starts and passes on to them what happens on the board. A
 * match reaches the visible bunnies through TryToEscape; each then comes back through MoveBunny
 * for every hop, and the delay between hops is kept here. A caught bunny passes from _bunnies to
 * _flyingBunnies, so it no longer holds a cell, yet Clear can still return it to the pool.
 */
#include "puzzle/obstacles/bunnies/BushBunnyController.h"

#include <algorithm>
#include <utility>

#include "core/lists/RandomUtil.h"
#include "core/routines/DelayedCall.h"
#include "engine/Log.h"
#include "engine/values/Text.h"
#include "puzzle/InGameManagerHandler.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/bunnies/BushBunnyObject.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageLists.h"
#include "stage/InGamePassedTimeManager.h"

void BushBunnyController::Init() { Init(StageDataManager::it().stageData.missionObjectData.bushBunnyData); }

void BushBunnyController::Init(const BushBunnyData& data) {
    for (const int cell : GetInitialBunnyIndice(data)) {
        _bunnies.push_back(InGameObjectPoolManager::it().CreateBunnyObject());
        _bunnies.back()->Init(cell);
    }
    _idleCallback = InGamePassedTimeManager::it().AddInteractedCallback(
        IDLE_2_ANIMATION_TIME, WhileThere(*this, [this] { OnIdle2AnimationRequired(); }));
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_BLOCK_MATCHED);
}

// Each bunny needs a bush of its own.
std::vector<int> BushBunnyController::GetInitialBunnyIndice(const BushBunnyData& data) {
    const StageData& stage = StageDataManager::it().stageData;
    std::vector<int> bushes = IndexUtil::GetIndiceList(0, BoardSize::cells), cells;
    std::erase_if(bushes, [&](int cell) { return !EBlockTypeUtil::IsBushBlock(stage.GetBlockDataAt(cell)); });

    const size_t wanted = data.isRandomSetting ? size_t(data.bunnyCount) : data.bunnyIndice.size();
    // A drawn bush leaves the list, so no two bunnies share one, and the loop ends early when the
    // bushes run out.
    if (data.isRandomSetting) {
        while (cells.size() < wanted && !bushes.empty()) cells.push_back(RandomUtil::RemoveOneItemByRandom(bushes));
    } else {
        // Erasing the bush as it is used drops cells without a bush and repeated ones. With bushes
        // at 5 and 7, the list 5, 5, 9 yields one bunny at 5, and the error says 1 of 3.
        for (const int cell : data.bunnyIndice)
            if (std::erase(bushes, cell) > 0) cells.push_back(cell);
    }
    if (cells.size() < wanted) Log::Error(Text::Format("only {0} of {1} bunnies have a bush", cells.size(), wanted));
    return cells;
}

void BushBunnyController::Clear() {
    // Each list is emptied before its bunnies go back, so the loop runs over a copy that no call
    // from the pool can change.
    for (auto* bunnies : {&_bunnies, &_flyingBunnies})
        for (const Ref<BushBunnyObject>& bunny : std::exchange(*bunnies, {}))
            InGameObjectPoolManager::it().PushBunnyObject(bunny);
    if (InGameManagerHandler::it().DestroyRequired()) InGameObjectPoolManager::it().ClearBunnyPool();
    ObserverManager::it().RemoveEventListener(*this);
}

// Where they are

Ref<BushBunnyObject> BushBunnyController::GetBunnyAt(int cell) const {
    const auto* found = StageLists::FindFirst(
        _bunnies, [cell](const Ref<BushBunnyObject>& bunny) { return bunny && bunny->Index() == cell; });
    return found ? *found : nullptr;
}

bool BushBunnyController::HasStandingBushAt(int cell) {
    const Ref<Block> block = LayerManager::it().BlockLayer()->GetBlockAt(cell);
    return block && EBlockTypeUtil::IsBushBlock(block->Type()) && !block->IsRemoving();
}

// A bunny holds the cell it sits in and the next one it flees to, but not the one after that. So
// two bunnies may plan the same second hop, and MoveBunny has to look again.
bool BushBunnyController::CanBunnyHideAt(int cell) const {
    return HasStandingBushAt(cell) && std::ranges::none_of(_bunnies, [cell](const Ref<BushBunnyObject>& bunny) {
               return bunny->Index() == cell || bunny->NextIndexToHide() == cell;
           });
}

// The level of the bush decides, not the state of the bunny, so one in the middle of a flight can
// be among them. The bunny's own check of its status sorts that out.
std::vector<Ref<BushBunnyObject>> BushBunnyController::GetVisibleBunnies() const {
    std::vector<Ref<BushBunnyObject>> visible = _bunnies;
    std::erase_if(visible, [](const Ref<BushBunnyObject>& bunny) {
        return LayerManager::it().BlockLayer()->GetBlockTypeAt(bunny->Index()) != EBlockType::BUSH_LV_1;
    });
    return visible;
}

// What the bushes say

void BushBunnyController::MakeBunnyAppearAt(int cell) {
    if (const Ref<BushBunnyObject> bunny = GetBunnyAt(cell)) bunny->Appear();
}

void BushBunnyController::SetAppearTurn(int cell) {
    if (const Ref<BushBunnyObject> bunny = GetBunnyAt(cell)) bunny->SetAppearTurn();
}

void BushBunnyController::CatchBunny(int cell) {
    const Ref<BushBunnyObject> bunny = GetBunnyAt(cell);
    if (!bunny) return;
    // The bunny changes lists before its flight begins, because the flight ends by taking it off
    // _flyingBunnies. With the last one gone nobody is left to wiggle, so the idle callback goes
    // too.
    std::erase(_bunnies, bunny);
    _flyingBunnies.push_back(bunny);
    bunny->OnCatched();
    if (_bunnies.empty()) InGamePassedTimeManager::it().DeleteInteractedCallback(_idleCallback);
}

void BushBunnyController::RemoveFlyingBunny(BushBunnyObject& bunny) { std::erase(_flyingBunnies, Ref(&bunny)); }

void BushBunnyController::FollowBushes(const std::function<int(int cell)>& newCellOf, float seconds) {
    for (const Ref<BushBunnyObject>& bunny : _bunnies) bunny->FollowBushes(newCellOf, seconds);
}

// Flights

void BushBunnyController::ReceiveEvent(EObserverEventKey key, const Parameters& parameters) {
    if (key == EObserverEventKey::INGAME_BLOCK_MATCHED) TryToEscape(parameters.Get<std::vector<RemovalRecord>>("info"));
}

void BushBunnyController::TryToEscape(const std::vector<RemovalRecord>& infos) {
    // The cells of all records are gathered before the first bunny looks for a way, or it could
    // flee into a bush that a later record removes.
    std::vector<int> removing;
    for (const RemovalRecord& info : infos)
        for (const int cell : info->indice) StageLists::AddOnce(removing, cell);
    for (const Ref<BushBunnyObject>& bunny : GetVisibleBunnies()) bunny->HideAndEscape(removing);
}

// The bunny is switched off while it hops, so it can't keep the time itself.
void BushBunnyController::MoveBunny(BushBunnyObject& bunny, int to) {
    // The bush was chosen before a delay, and may have gone or been taken since. The bunny then
    // settles in the cell where it is.
    if (!HasStandingBushAt(to) || HasBunnyAt(to)) return bunny.Settle();
    bunny.HopTo(to);
    const auto escape = WhileThere(*this, [hopper = Ref(&bunny)] {
        if (hopper) hopper->KeepEscaping();
    });
    DelayedCall::Instance().Call(ESCAPE_DELAY_TIME, escape);
}

void BushBunnyController::OnIdle2AnimationRequired() {
    std::vector<Ref<BushBunnyObject>> visible = GetVisibleBunnies();
    if (!visible.empty()) RandomUtil::RemoveOneItemByRandom(visible)->AnimateIdle2();
}

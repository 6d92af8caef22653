/*
 * Owns the sheets of bubble wrap of a stage, their wraps and the waves that are still looking for
 * one to pop. An attack gets a fresh wave id, is put on its sheet's pending list and handed to the
 * wrap that was hit; from there the wraps pass it on and report back when one takes it. After each
 * pop the sheet is checked, and once all its wraps have popped they are released together and the
 * blocks beneath are freed a little later. Group ids are positions in _groups, so a finished sheet
 * is emptied but keeps its place.
 */
#include "puzzle/obstacles/bubblewrap/BubbleWrapController.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/motion/Tween.h"
#include "engine/values/Text.h"
#include "puzzle/InGameObjectPoolManager.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/ObstacleFactory.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrap.h"
#include "puzzle/obstacles/bubblewrap/BubbleWrapPainter.h"
#include "puzzle/stage/StageDataManager.h"
#include "puzzle/stage/StageSheets.h"
#include "sound/SoundManager.h"

static const bool loadsBubbleWrap =
    StageSheets::Add("bubble_wrap", [](const StageData& stage) { return stage.obstacleData.HasBubbleWrapData(); });

void BubbleWrapController::Init() {
    _bubbleWrapByIndex.assign(size_t(BoardSize::cells), nullptr);
    for (const BubbleWrapData& sheet : StageDataManager::it().stageData.obstacleData.BubbleWrapDatas()) {
        // The size before the new entry is its position, so the first sheet gets 0 and the second
        // 1.
        const int groupId = int(_groups.size());
        Group& group = _groups.emplace_back();
        group.container = GameObject::Create(Text::Format("BubbleWrapGroup_{0}", groupId),
                                             LayerManager::it().ObstacleLayer()->transform)
                              ->transform;
        for (const int cell : sheet.groupIndice) {
            group.wraps.push_back(CreateBubbleWrap(cell, groupId, sheet, *group.container));
            _bubbleWrapByIndex.at(size_t(cell)) = group.wraps.back();
        }
    }
}

// Each row lies well in front of the one above, with room for large blocks between them.
Ref<BubbleWrap> BubbleWrapController::CreateBubbleWrap(int cell, int groupId, const BubbleWrapData& sheet,
                                                       Transform& container) {
    const Ref<BubbleWrap> wrap = InGameObjectPoolManager::it().ObstacleFactory().GetBubbleWrap();
    wrap->transform->SetParent(&container, Transform::EKeep::LOCAL);
    wrap->transform->SetLocalPosition(Coordinate::ToBlockPosition(cell, true, -5, -0.001f));
    wrap->gameObject->SetActive(true);
    wrap->Init(cell, groupId);
    BubbleWrapPainter::Draw(*wrap, sheet);
    return wrap;
}

// The wraps of a sheet that is going are destroyed with it.
void BubbleWrapController::Clear() {
    for (const Group& group : std::exchange(_groups, {})) {
        // The wraps go back to the pool before the container that they hang from is destroyed.
        for (const auto& wrap : group.wraps) InGameObjectPoolManager::it().ObstacleFactory().PushBubbleWrap(wrap);
        if (group.container) GameObject::Destroy(group.container->gameObject);
    }
    _bubbleWrapByIndex.clear();
    _removingBubbleWraps.clear();
    _waveId = 0;
}

Ref<BubbleWrap> BubbleWrapController::GetBubbleWrapAt(int cell) const {
    // A negative cell turns into a huge number by the cast, so -1 gives null just like a cell
    // beyond the board. After Clear the list is empty and every cell gives null.
    return size_t(cell) < _bubbleWrapByIndex.size() ? _bubbleWrapByIndex[size_t(cell)] : nullptr;
}

bool BubbleWrapController::HasBubbleWrapGotAttackedAt(int cell) const {
    const Ref<BubbleWrap> wrap = GetBubbleWrapAt(cell);
    return wrap && (wrap->Removed() || wrap->IsGettingAttack());
}

// Waves

void BubbleWrapController::AttackAt(int cell) {
    const Ref<BubbleWrap> wrap = GetBubbleWrapAt(cell);
    if (!wrap) return;

    const int waveId = _waveId++;
    // Must come before GetAttacked, because the wrap pops only if AttackRequired finds the wave
    // here. The first attack has id 0, and an unpopped wrap takes 0 off the list again at once.
    _groups[size_t(wrap->GroupId())].pendingWaves.push_back(waveId);
    wrap->GetAttacked(waveId, true);
    LayerManager::it().ObstacleLayer()->DisplayBubbleWrapTension(wrap->GroupId());
}

bool BubbleWrapController::AttackRequired(int groupId, int waveId) const {
    return std::ranges::count(_groups.at(size_t(groupId)).pendingWaves, waveId) > 0;
}

void BubbleWrapController::UpdateAttackWaveList(int groupId, int waveId) {
    std::erase(_groups.at(size_t(groupId)).pendingWaves, waveId);
}

bool BubbleWrapController::HasAttackingBubble() const {
    // A wave on its way through popped wraps has nothing popping for a moment, so pending waves
    // count as well, and so do wraps that are still playing their removal.
    return !_removingBubbleWraps.empty() || std::ranges::any_of(_groups, [](const Group& group) {
        return !group.pendingWaves.empty() ||
               std::ranges::any_of(group.wraps, [](const auto& wrap) { return wrap->IsGettingAttack(); });
    });
}

void BubbleWrapController::DisplayBubbleWrapTension(int groupId) {
    const Group& group = _groups.at(size_t(groupId));
    // A sheet without wraps has already gone, so there is nothing left to shake.
    if (group.wraps.empty()) return;

    // The shake ends at the origin in any case, so that offsets cannot add up over many hits. The
    // callback holds its own reference to the container and does not rely on the group.
    Tween::ShakePosition(*group.container, 0.2, {2, 2, 0}, 5, 90, true).OnComplete([container = group.container] {
        container->SetLocalPosition({});
    });
}

// The end of a sheet

void BubbleWrapController::CheckAllRemoved(int groupId) {
    if (HasAllBubbleWrapsGotAttackedInGroup(groupId)) RemoveAllBubbleWraps(groupId);
}

bool BubbleWrapController::HasAllBubbleWrapsGotAttackedInGroup(int groupId) const {
    // The check for an empty list matters, because all_of is true for one, and a sheet that has
    // gone would be removed again.
    if (size_t(groupId) >= _groups.size() || _groups[size_t(groupId)].wraps.empty()) {
        Log::Error("(!_bubbleWrapsByGroup.ContainsKey(bubbleWrap.GroupId)");
        return false;
    }
    return std::ranges::all_of(_groups[size_t(groupId)].wraps,
                               [](const auto& wrap) { return wrap->Removed() && !wrap->IsGettingAttack(); });
}

void BubbleWrapController::RemoveAllBubbleWraps(int groupId) {
    Group& group = _groups[size_t(groupId)];
    FreedCells freed;
    for (const auto& wrap : group.wraps) {
        // The block is noted now, together with its cell, because the cells are freed only after a
        // delay.
        freed.emplace_back(wrap->Index(), LayerManager::it().BlockLayer()->GetBlockAt(wrap->Index()));
        // From here on the cell counts as uncovered, so a new attack finds no wrap, although the
        // old one is still playing its removal.
        _bubbleWrapByIndex[size_t(wrap->Index())] = nullptr;
        wrap->Remove();
    }
    // Waves left over have no wrap to take them any more and would keep HasAttackingBubble true.
    group.pendingWaves.clear();
    SoundManager::Instance().PlaySFX("Object_bubblewrap_Remove");

    ObstacleLayer& obstacles = *LayerManager::it().ObstacleLayer();
    // The exchange empties the group and hands its wraps to the routine, which keeps them listed
    // as going.
    obstacles.StartRoutine(Co_AddRemovingBubbleWraps(std::exchange(group.wraps, {})));
    obstacles.StartRoutine(Co_SlideBlocks(std::move(freed)));
}

// The list is taken by value, since the routine needs it again after the wait, when the group no
// longer has it.
Routine BubbleWrapController::Co_AddRemovingBubbleWraps(std::vector<Ref<BubbleWrap>> wraps) {
    _removingBubbleWraps.insert(_removingBubbleWraps.end(), wraps.begin(), wraps.end());
    co_await Seconds(BubbleWrap::REMOVE_SECONDS);
    for (const auto& wrap : wraps) std::erase(_removingBubbleWraps, wrap);
}

Routine BubbleWrapController::Co_SlideBlocks(FreedCells cells) {
    co_await Seconds(SECONDS_TO_SLIDE);
    for (const auto& [cell, block] : cells) ObstacleLayer::FreeCell(cell, block);
}

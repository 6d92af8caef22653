/*
 * Holds the open paint buckets and shuts those whose time is up. HasWeakBlocks tells whether there
 * is such a bucket, and Co_DoRemainStableJobs shuts them through RecoverWeakBlocks. Before that,
 * the two events that Init subscribes to take buckets off the list that are about to be hit. Clear
 * empties the list and ends the subscription.
 */
#include "puzzle/obstacles/paint/PaintBucketController.h"

#include <algorithm>

#include "puzzle/cycle/BlockRemovalManager.h"
#include "puzzle/obstacles/paint/PaintBucketBlock.h"
#include "puzzle/stage/StageLists.h"
#include "sound/SoundManager.h"

static bool IsClosing(const Ref<PaintBucketBlock>& bucket) {
    // Empty refs and buckets on their way out don't count, so neither can keep HasWeakBlocks true.
    return bucket && !bucket->IsRemoving() && bucket->IsDue();
}

static bool StandsOn(const Ref<PaintBucketBlock>& bucket, const std::vector<int>& cells) {
    return bucket && std::ranges::find(cells, bucket->Index()) != cells.end();
}

void PaintBucketController::Init() {
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_BLOCK_MATCHED);
    ObserverManager::it().AddEventListener(*this, EObserverEventKey::INGAME_CLEANER_ARRIVED);
}

void PaintBucketController::Clear() {
    _weakBlocks.clear();
    ObserverManager::it().RemoveEventListener(*this);
}

void PaintBucketController::AddWeakBlock(PaintBucketBlock& bucket) { StageLists::AddOnce(_weakBlocks, Ref(&bucket)); }
void PaintBucketController::RemoveWeakBlock(PaintBucketBlock& bucket) { std::erase(_weakBlocks, Ref(&bucket)); }

bool PaintBucketController::HasWeakBlocks() const { return std::ranges::any_of(_weakBlocks, IsClosing); }

Routine PaintBucketController::Co_DoRemainStableJobs() {
    RecoverWeakBlocks();
    co_return;
}

void PaintBucketController::RecoverWeakBlocks() {
    // Shutting and erasing are two passes with the same test, which works because Recover doesn't
    // change what IsClosing looks at. The number erased also decides on the sound, which is played
    // once however many buckets shut.
    for (const Ref<PaintBucketBlock>& bucket : _weakBlocks)
        if (IsClosing(bucket)) bucket->Recover();
    if (std::erase_if(_weakBlocks, IsClosing) > 0) SoundManager::Instance().PlaySFX("Paintbucket_2");
}

void PaintBucketController::ReceiveEvent(EObserverEventKey key, const Parameters& parameters) {
    if (_weakBlocks.empty()) return;
    if (key == EObserverEventKey::INGAME_BLOCK_MATCHED)
        OnBlockMatched(parameters.Get<std::vector<RemovalRecord>>("info"));
    if (key == EObserverEventKey::INGAME_CLEANER_ARRIVED) OnCleanerArrived(parameters.Get<std::vector<int>>("info"));
}

void PaintBucketController::OnBlockMatched(const std::vector<RemovalRecord>& infos) {
    const std::vector<int> cells = BlockRemovalManager::it().GetAttackableIndiceBy(infos);
    // A bucket that isn't due stays listed, as it may have been opened in this very move and must
    // still be able to shut later.
    std::erase_if(_weakBlocks, [&](const auto& bucket) { return StandsOn(bucket, cells) && bucket->IsDue(); });
}

void PaintBucketController::OnCleanerArrived(const std::vector<int>& cells) {
    // Unlike for a match, a bucket leaves the list here whether it is due or not.
    std::erase_if(_weakBlocks, [&](const auto& bucket) { return StandsOn(bucket, cells); });
}

#pragma once

#include <vector>

#include "core/listeners/ObserverManager.h"
#include "puzzle/cycle/BlockRemovalInfo.h"
#include "puzzle/obstacles/ObstacleController.h"

class PaintBucketBlock;

// The open paint buckets of a stage. Those that the next move has not hit close when the board has come to rest.
class PaintBucketController : public ObstacleController, public IHashReceiver {
public:
    void Init() override;
    void Clear() override;
    bool HasRemainStableJobs() const override { return HasWeakBlocks(); }
    Routine Co_DoRemainStableJobs() override;

    void AddWeakBlock(PaintBucketBlock& bucket);
    void RemoveWeakBlock(PaintBucketBlock& bucket);

    bool HasWeakBlocks() const;  // some are due to close
    void RecoverWeakBlocks();

    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;

private:
    // A bucket that is about to be hit doesn't close any more.
    void OnBlockMatched(const std::vector<RemovalRecord>& infos);
    void OnCleanerArrived(const std::vector<int>& cells);

    std::vector<Ref<PaintBucketBlock>> _weakBlocks;
};

#include "puzzle/cycle/BlockSlidingManager.h"

#include "engine/Component.h"

void BlockSlidingManager::Init() {}
void BlockSlidingManager::Clear() {}
void BlockSlidingManager::AdvanceTime(float /*seconds*/) {}
void BlockSlidingManager::SlideAllBlocks() {}
void BlockSlidingManager::SlideBlockTo(int /*cell*/, float /*initialSpeed*/) {}
bool BlockSlidingManager::SlideBlock(Ref<Block> /*block*/, int /*destination*/, float /*initialSpeed*/) { return false; }
void BlockSlidingManager::KeepMovingAfterSwap(const std::vector<RemovalRecord>& /*matches*/, int /*source*/,
                                              int /*destination*/, EBlockSwapResult /*result*/) {}
void BlockSlidingManager::SlideAfterRemoved(int /*cell*/, Ref<Block> /*removed*/) {}
bool BlockSlidingManager::CanSlide(int /*from*/, int /*to*/) const { return false; }
bool BlockSlidingManager::CanSlideTo(int /*to*/) const { return false; }
bool BlockSlidingManager::IsMovingBlock(const Ref<Block>& /*block*/) const { return false; }
Ref<Block> BlockSlidingManager::GetBlockMovingTo(int /*cell*/) const { return {}; }
int BlockSlidingManager::GetBlockTypeMovingTo(int /*cell*/) const { return -1; }
bool BlockSlidingManager::HasBlockMovingTo(int /*cell*/) const { return false; }
Ref<Block> BlockSlidingManager::GetSlowMovingBlock(int /*cell*/) const { return {}; }
void BlockSlidingManager::ClearMovingDic() {}
float BlockSlidingManager::GetVelocityAt(int /*cell*/) const { return 0; }
void BlockSlidingManager::SetVelocityAt(int /*cell*/, float /*speed*/) {}
void BlockSlidingManager::ClearVelocityInfo() {}
void BlockSlidingManager::StopAllBlock(BlockStopper::EStoppedBy reason, std::function<void()> onStopped) {
    _blockStopper.StopAllBlock(reason, std::move(onStopped));
}
void BlockSlidingManager::SlideAllStoppedBlock(BlockStopper::EStoppedBy reason) {
    _blockStopper.SlideAllStoppedBlock(reason);
}
bool BlockSlidingManager::IsAllStoppedBy(BlockStopper::EStoppedBy reason) const {
    return _blockStopper.IsStoppedBy(reason);
}
void BlockSlidingManager::AddAllBlockStoppedCallback(std::function<void()> callback) {
    _onAllBlockStopped.push_back(std::move(callback));
}
void BlockSlidingManager::LeaveTo(int /*from*/, int /*to*/, bool /*intoWarp*/) {}
void BlockSlidingManager::SlideComplete(Ref<Block> /*block*/) {}
void BlockSlidingManager::OnStopped(int /*cell*/) {}
void BlockSlidingManager::SlideCompleteOnException(Ref<Block> /*block*/) {}
void BlockSlidingManager::RemoveMovingBlock(const Ref<Block>& /*block*/) {}

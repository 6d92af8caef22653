#include "puzzle/cycle/BlockRemovalManager.h"

#include "puzzle/cycle/removal/BlockRemovalInfoMaker.h"

void BlockRemovalManager::RemoveMatchedBlockInfos(const std::vector<RemovalRecord>& infos) {
    for (const RemovalRecord& info : infos) RemoveMatchedBlockInfo(info);
}

void BlockRemovalManager::RemoveMatchedBlockInfo(const RemovalRecord& info) {
    if (info) ++_matchComboCount;
}

void BlockRemovalManager::RemoveAt(int index, EBlockRemovalType type, bool hasPaint) {
    const RemovalRecord info = BlockRemovalInfoMaker::CreateRemovalInfo(type, index);
    info->hasPaint = hasPaint;
    RemoveMatchedBlockInfo(info);
}

void BlockRemovalManager::RemoveSpecialBlockByTouch(int /*index*/) {}
bool BlockRemovalManager::IsRemovableBlockByTouch(int /*index*/) const { return false; }
void BlockRemovalManager::RemoveByCleaner(int, Ref<Block>, const std::shared_ptr<CleanerRemovalInfo>&) {}
void BlockRemovalManager::RemoveArrivedRobotCleaner(Ref<Block>, int, std::vector<int>,
                                                    const std::shared_ptr<CleanerRemovalInfo>&) {}
void BlockRemovalManager::RemoveByRCReceiver(const RCReceiverBlock&) {}
void BlockRemovalManager::RemoveBySmashHand(int, const std::vector<int>&) {}
void BlockRemovalManager::RemoveByChamsTobble(int, const std::vector<int>&) {}
void BlockRemovalManager::RemoveBlocksByAroundMatch(const std::vector<int>&, const RemovalRecord&) {}
bool BlockRemovalManager::RemoveCheeseBallByShuffle() { return false; }
void BlockRemovalManager::RemoveBlocksAtOrMovingTo(const std::vector<int>&, const RemovalRecord&) {}
bool BlockRemovalManager::RemoveBlockAtOrMovingTo(int, const RemovalRecord&, bool) { return false; }
void BlockRemovalManager::OnBlockRemoved(int) {}

RemovalRecord BlockRemovalManager::CreateRemovalInfo(EBlockRemovalType matchType, int srcIndex,
                                                     std::vector<int> matchedIndice) const {
    return BlockRemovalInfoMaker::CreateRemovalInfo(matchType, srcIndex, std::move(matchedIndice));
}

RemovalRecord BlockRemovalManager::CreateSpecialRemovalInfo(int srcIndex, int partner) const {
    return BlockRemovalInfoMaker::CreateSpecialRemovalInfo(srcIndex, partner);
}

RemovalRecord BlockRemovalManager::GetSpecialBlockRemovalInfo(const Ref<Block>& block) const {
    return BlockRemovalInfoMaker::CreateSpecialRemovalInfo(block);
}

int BlockRemovalManager::GetRemovalAnimationType(const RemovalRecord&, int) const { return 51; }
std::vector<int> BlockRemovalManager::GetAttackableIndiceBy(const std::vector<RemovalRecord>&) const { return {}; }

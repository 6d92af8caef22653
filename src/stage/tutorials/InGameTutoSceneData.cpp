#include "stage/tutorials/InGameTutoSceneData.h"

#include <algorithm>

#include "puzzle/board/IndexUtil.h"

bool InGameTutoSceneData::IsTouchable(int index) const {
    return touchableIndice == std::vector{EVERY_CELL} || std::ranges::count(touchableIndice, index) > 0;
}

bool InGameTutoSceneData::WaitsFor(EIngameTutoStatus status) const {
    return std::ranges::count(sceneTransitionTriggers, int(status)) > 0;
}

bool InGameTutoSceneData::WaitsForSwap() const {
    return WaitsFor(EIngameTutoStatus::SWAP_MATCHED) || WaitsFor(EIngameTutoStatus::WAIT_AFTER_SWAP);
}

void InGameTutoSceneData::MoveBy(int cells) {
    const auto move = [cells](int& index) { index += IndexUtil::IsCell(index) ? cells : 0; };
    std::ranges::for_each(touchableIndice, move);
    std::ranges::for_each(swappedIndice, move);
    std::ranges::for_each(punchInfos, move, &InGameTutoPunchInfoData::index);
    std::ranges::for_each(blockPunchScale, move, &InGameTutoBlockPunchScale::index);
    if (fingerData) move(fingerData->index);
    if (!hintInfo) return;
    move(hintInfo->targetIndex);
    move(hintInfo->indexToSwap);
    std::ranges::for_each(hintInfo->matchIndice, move);
}

/*
 * Answers what a scene lets the player touch and which events end it, and shifts the scene when
 * its blocks lie elsewhere. Holes, pulses, touchable and swapped cells are moved first, because
 * finger and hint are then set from the moved lists.
 */
#include "stage/tutorials/InGameTutoSceneData.h"

#include <algorithm>
#include <functional>

bool InGameTutoSceneData::IsTouchable(int index) const {
    return touchableIndice == std::vector{EVERY_CELL} || std::ranges::count(touchableIndice, index) > 0;
}

bool InGameTutoSceneData::WaitsFor(EIngameTutoStatus status) const {
    return std::ranges::count(sceneTransitionTriggers, int(status)) > 0;
}

bool InGameTutoSceneData::WaitsForSwap() const {
    return WaitsFor(EIngameTutoStatus::SWAP_MATCHED) || WaitsFor(EIngameTutoStatus::WAIT_AFTER_SWAP);
}

void InGameTutoSceneData::MoveCells(const std::map<int, int>& places) {
    // Each item is looked up once, by its old cell, so 3 to 4 together with 4 to 3 is a clean
    // exchange.
    const auto move = [&places](auto& items, auto cellOf) {
        for (auto& item : items)
            if (const auto place = places.find(std::invoke(cellOf, item)); place != places.end())
                std::invoke(cellOf, item) = place->second;
        std::erase_if(items, [&](auto& item) { return std::invoke(cellOf, item) < 0; });
    };
    // A lit area stays whole.
    using Hole = InGameTutoPunchInfoData;
    const auto isMoved = [&places](const Hole& hole) { return places.contains(hole.index); };
    // Copied before the move, as long as one hole stays put. Holes 10 and 11 with 10 going to 20
    // become 20 and 11, and then 10 is added again.
    const std::vector<Hole> area = std::ranges::all_of(punchInfos, isMoved) ? std::vector<Hole>() : punchInfos;
    move(punchInfos, &Hole::index);
    for (const Hole& hole : area)
        if (std::ranges::count(punchInfos, hole.index, &Hole::index) == 0) punchInfos.push_back(hole);

    move(blockPunchScale, &InGameTutoBlockPunchScale::index);
    move(touchableIndice, std::identity());
    move(swappedIndice, std::identity());
    if (touchableIndice.empty()) return;
    if (fingerData) fingerData->index = touchableIndice.front();
    if (hintInfo) hintInfo->targetIndex = touchableIndice.front();
    if (hintInfo && swappedIndice.size() >= 2) hintInfo->indexToSwap = swappedIndice[1];
}

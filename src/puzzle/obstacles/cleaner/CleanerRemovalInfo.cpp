/*
 * Builds the path of a cleaner as steps, each a place with the cells cleared there, and hands them
 * out from the front. allRemovingIndice isn't shortened when GetNext takes a step, so a cell
 * already cleared stays barred until Clear.
 */
#include "puzzle/obstacles/cleaner/CleanerRemovalInfo.h"

#include <algorithm>

void CleanerRemovalInfo::Add(Vector2 pos, int index) {
    constexpr float SAME_PLACE = 0.00001f;
    if (std::ranges::count(allRemovingIndice, index) > 0) return;
    // Only the last step is compared, so a path that returns to an earlier place gets a new step
    // there.
    if (_datas.empty() || (_datas.back().pos - pos).Length() >= SAME_PLACE) _datas.push_back({pos, {}});
    _datas.back().removingIndice.push_back(index);
    allRemovingIndice.push_back(index);
}

void CleanerRemovalInfo::Add(Vector2 pos, const std::vector<int>& removingIndice) {
    for (const int index : removingIndice) Add(pos, index);
}

std::optional<CleanerRemovalInfoData> CleanerRemovalInfo::GetNext() {
    if (_datas.empty()) return std::nullopt;
    CleanerRemovalInfoData first = std::move(_datas.front());
    _datas.erase(_datas.begin());
    return first;
}

Vector3 CleanerRemovalInfo::GetLastPos() const { return _datas.empty() ? Vector2{} : _datas.back().pos; }

void CleanerRemovalInfo::Clear() {
    _datas.clear();
    allRemovingIndice.clear();
}

/*
 * Draws numbers and items at random, mostly by taking them out of a working copy, so that nothing
 * comes twice. Upper bounds are exclusive throughout.
 */
#include "core/lists/RandomUtil.h"

#include <algorithm>
#include <numeric>

bool RandomUtil::GetRandomTrueFalse() { return Random::Int(0, 2) == 0; }

std::vector<int> RandomUtil::GetIntList(int min, int max) {
    // A max at or below min gives an empty list.
    std::vector<int> left(size_t(std::max(0, max - min)));
    std::iota(left.begin(), left.end(), min);
    std::vector<int> list;
    while (!left.empty()) list.push_back(RemoveOneItemByRandom(left));
    return list;
}

std::vector<int> RandomUtil::GetRandomSelect(int min, int max, int count) {
    std::vector<int> selected;
    // Repeats are drawn again. The cap keeps this from running forever: 5 to 8 with count 10 stops
    // at three numbers.
    while (int(selected.size()) < std::min(count, max - min)) {
        const int number = Random::Int(min, max);
        if (std::ranges::find(selected, number) == selected.end()) selected.push_back(number);
    }
    return selected;
}

int RandomUtil::GetItemByRandom(const std::vector<int>& list, const std::vector<int>& excluded) {
    for (std::vector<int> left = list; !left.empty();) {
        const int item = RemoveOneItemByRandom(left);
        if (std::ranges::find(excluded, item) == excluded.end()) return item;
    }
    return list.at(size_t(Random::Int(0, int(list.size()))));
}

#pragma once

#include <cstddef>
#include <utility>
#include <vector>

#include "engine/values/Random.h"

// Random choices from lists; each is as likely as the others. Single numbers come from Random.
namespace RandomUtil {

bool GetRandomTrueFalse();
std::vector<int> GetIntList(int min, int max);                  // min up to, not including, max in random order
std::vector<int> GetRandomSelect(int min, int max, int count);  // so many different ones of these

// One of the list that isn't excluded, or any one when all are. The list has at least one.
int GetItemByRandom(const std::vector<int>& list, const std::vector<int>& excluded = {});

template <class T> T RemoveOneItemByRandom(std::vector<T>& list) {
    const int chosen = Random::Int(0, int(list.size()));
    T item = std::move(list.at(std::size_t(chosen)));
    list.erase(list.begin() + chosen);
    return item;
}

}  // namespace RandomUtil

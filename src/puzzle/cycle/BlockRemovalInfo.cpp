#include "puzzle/cycle/BlockRemovalInfo.h"

#include <algorithm>
#include <cstdlib>

#include "puzzle/blocks/Block.h"

BlockRemovalInfo::BlockRemovalInfo(EBlockRemovalType type, int index) : type(type), srcIndex(index), indice{index} {}

BlockRemovalInfo::BlockRemovalInfo(EBlockRemovalType type, int srcIndex, std::vector<int> indice)
    : type(type), srcIndex(srcIndex), indice(std::move(indice)), impactIndice(this->indice) {}

BlockRemovalInfo::BlockRemovalInfo(EBlockRemovalType type, int srcIndex, std::vector<int> indice, DelayTimes delayTimes,
                                   std::vector<int> impactIndice)
    : type(type),
      srcIndex(srcIndex),
      indice(std::move(indice)),
      impactIndice(std::move(impactIndice)),
      _delayTimes(std::move(delayTimes)) {}

bool BlockRemovalInfo::IsSpecialMatch() const {
    return (type >= EBlockRemovalType::SPECIAL_MATCH_START && type <= EBlockRemovalType::SPECIAL_MATCH_END) ||
           type == EBlockRemovalType::REMOVE_BY_CLEANER || type == EBlockRemovalType::CHAMS_TOBBLE;
}

// The cells of a row are at most three apart, those of a column whole rows.
bool BlockRemovalInfo::IsHorizontal4Match() const {
    if (type != EBlockRemovalType::NORMAL_4) return false;
    int far = 0, near = 0;
    for (int index : indice)
        if (index != srcIndex) ++(std::abs(index - srcIndex) > 2 ? far : near);
    return far < near;
}

void BlockRemovalInfo::SetSwapInfo(int from, int to) {
    _swappedFrom = from;
    _swappedTo = to;
}

float BlockRemovalInfo::GetDelayTimeAt(int index) const {
    return size_t(index) < _delayTimes.size() ? _delayTimes[size_t(index)] : 0;
}

void BlockRemovalInfo::RemoveDataInRainbowMatch(int index) {
    std::erase(indice, index);
    const float removed = GetDelayTimeAt(index);
    for (float& delay : _delayTimes)
        if (delay > removed) delay -= RAINBOW_LINK_STEP;
}

void BlockRemovalInfo::Clear() {
    indice.clear();
    _delayTimes.clear();
    removingCleaner = nullptr;
}

#include "puzzle/cycle/BlockPlant.h"

#include <algorithm>

#include "engine/values/Random.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/blocks/EBlockType.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/goals/MissionManager.h"

BlockPlant::BlockPlant(const BlockPlantData& data, const MaxCount& maxCount)
    : _data(data),
      _maxCount(maxCount),
      _hasRatio(!data.list.empty() && data.ratio.size() == data.list.size()),
      _hasMaxCount(_hasRatio && std::ranges::any_of(data.list, [&](int type) { return maxCount.Has(type); })) {}

int BlockPlant::GetNextPosition() const {
    if (_data.index >= IndexUtil::PLANT_INDEX_DELTA) return _data.index % IndexUtil::PLANT_INDEX_DELTA;
    return IndexUtil::GetIndexByDirection(_data.index, _data.gravity);
}

int BlockPlant::GetNextType() {
    ++_stepAccumulated;
    if (_data.list.empty()) return EBlockType::RANDOM;
    return _hasRatio && IsTurnByRatio() ? GetNextTypeByRatio() : GetNextTypeByStep();
}

bool BlockPlant::IsTurnByRatio() const {
    static constexpr int ALSO_WITHOUT_END = 9999;
    if (_data.turnBasedRatio.empty()) return true;
    return std::ranges::any_of(_data.turnBasedRatio, [this](const BlockPlantData::Window& window) {
        const bool hasEnd = window.to != BlockPlantData::Window::WITHOUT_END && window.to != ALSO_WITHOUT_END;
        return window.from <= _stepAccumulated && (!hasEnd || _stepAccumulated <= window.to);
    });
}

int BlockPlant::GetNextTypeByStep() {
    if (_step >= int(_data.list.size())) _step = 0;
    return _data.list[size_t(_step++)];
}

int BlockPlant::GetNextTypeByRatio() {
    const float chance = Random::Float(0, 1);
    float sum = 0;
    const auto choose = [&](const std::vector<float>& ratio) {
        for (size_t i = 0; i < ratio.size(); ++i)
            if (chance <= (sum += ratio[i])) return _data.list[i];
        return GetNextTypeByStep();
    };
    return _hasMaxCount ? choose(GetConvertedRatioByMaxBlockCountLimit()) : choose(_data.ratio);
}

// A type that may not come now leaves its chance to the others.
std::vector<float> BlockPlant::GetConvertedRatioByMaxBlockCountLimit() const {
    std::vector<float> ratio = _data.ratio;
    for (size_t i = 0; i < ratio.size(); ++i) {
        if (IsPossibleTypeByMaxBlockCountLimit(_data.list[i])) continue;
        const float share = ratio[i] / float(ratio.size() - 1);
        for (float& other : ratio) other += share;
        ratio[i] = 0;
    }
    return ratio;
}

bool BlockPlant::IsPossibleTypeByMaxBlockCountLimit(int type) const {
    const int primary = EBlockTypeUtil::GetPrimaryTypeId(type);
    const int* cap = _maxCount.Find(primary);
    if (!cap) return true;
    const BlockLayer& blocks = *LayerManager::it().BlockLayer();
    const int count = EBlockTypeUtil::IsSliadableBlockHavingLayer(type)
                          ? blocks.GetCurrentBlockCount(EBlockTypeUtil::GetBlockGroupIds(type))
                          : blocks.GetCurrentBlockCount(type);
    return count < MissionManager::it().GetRemainItemCount(primary) && count < *cap;
}

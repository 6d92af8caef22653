
#include <algorithm>

#include "engine/Log.h"
#include "puzzle/blocks/EBlockType.h"
#include "stage/records/InGameComboFinderData.h"

void InGameComboFinderData::Add(const std::vector<int>& inTypes) {
    for (const int type : inTypes) Add(type, 1);
}

void InGameComboFinderData::Add(std::initializer_list<int> inParams) {
    if (inParams.size() % 2 != 0) return Log::Error("파라미터는 타입, 개수 쌍으로 입력해야함");
    for (const int* pair = inParams.begin(); pair != inParams.end(); pair += 2) Add(pair[0], pair[1]);
}

int InGameComboFinderData::GetCount(const Combo& inData, int inType) {
    const auto found = inData.find(inType);
    return found == inData.end() ? 0 : found->second;
}

int InGameComboFinderData::GetTotalCount(const Combo& inData) {
    int total = 0;
    for (const auto& [type, count] : inData) total += count;
    return total;
}

// Stripes and tacos come in two directions.
int InGameComboFinderData::Counted(const Combo& combo, int wanted) const {
    using namespace EBlockType;
    const auto either = [&](int vertical, int horizontal, bool isVertical) {
        if (SetDivideTacoVerticalHorizontal) return GetCount(combo, isVertical ? vertical : horizontal);
        return GetCount(combo, vertical) + GetCount(combo, horizontal);
    };
    if (wanted == SPECIAL_TACO_V || wanted == SPECIAL_TACO_H)
        return either(SPECIAL_TACO_V, SPECIAL_TACO_H, wanted == SPECIAL_TACO_V);
    if (wanted != SPECIAL_MATCH_4_V && wanted != SPECIAL_MATCH_4_H) return GetCount(combo, wanted);
    const bool isVertical = wanted == SPECIAL_MATCH_4_V;
    const int stripes = either(SPECIAL_MATCH_4_V, SPECIAL_MATCH_4_H, isVertical);
    return stripes + (SetIncludingSpecialTaco ? either(SPECIAL_TACO_V, SPECIAL_TACO_H, isVertical) : 0);
}

bool InGameComboFinderData::Has(const Combo& inComboData) const {
    const auto isMet = [&](const auto& wanted) {
        const int count = Counted(inComboData, wanted.first);
        return SetFindStrict ? count == wanted.second : count >= wanted.second;
    };
    return !_findingTypes.empty() && std::ranges::all_of(_findingTypes, isMet);
}

int InGameComboFinderData::IndexOf(const std::vector<Combo>& inData) const {
    const auto found = std::ranges::find_if(inData, [this](const Combo& combo) { return Has(combo); });
    return found == inData.end() ? -1 : int(found - inData.begin());
}

int InGameComboFinderData::GetComboCount(const std::vector<Combo>& inData) const {
    return int(std::ranges::count_if(inData, [this](const Combo& combo) { return Has(combo); }));
}

#include "puzzle/stage/BlockPlantData.h"

#include <algorithm>

template <class T> static bool HasPosition(const std::vector<T>& list, int position) {
    return position >= 0 && position < int(list.size());
}

bool BlockPlantData::HasType(int blockType) const { return std::ranges::find(list, blockType) != list.end(); }

void BlockPlantData::AddBlockType(int blockType, float chance) {
    list.push_back(blockType);
    if (chance > 0) ratio.push_back(chance);
}

void BlockPlantData::RemoveBlockTypeAt(int position) {
    if (!HasPosition(list, position)) return;
    list.erase(list.begin() + position);
    if (HasPosition(ratio, position)) ratio.erase(ratio.begin() + position);
}

void BlockPlantData::ModifyBlockTypeAt(int position, int blockType) {
    if (HasPosition(list, position)) list[size_t(position)] = blockType;
}

void BlockPlantData::SetRatioAt(int position, float chance) {
    if (HasPosition(ratio, position)) ratio[size_t(position)] = chance;
}

void BlockPlantData::ActiveRatio() {
    ratio.clear();
    float sum = 0;
    for (size_t i = 0; i < list.size(); ++i) {
        const bool isLast = i + 1 == list.size();
        const float share = isLast ? 1 - sum : 1 / float(list.size());
        ratio.push_back(float(int(share * 100)) * 0.01f);
        sum += ratio.back();
    }
}

void BlockPlantData::DeactiveRatio() {
    ratio.clear();
    turnBasedRatio.clear();
}

// The windows are one flat list: from, to, from, to.
void BlockPlantData::DecodeFromCustomData(const Json& json) {
    const Json turns = json["turnBasedRatio"];
    for (int i = 0; i < turns.Count(); i += 2) SetRatioTurn(turns[i].AsInt(), turns[i + 1].AsInt());
}

void BlockPlantData::EncodeToCustomData(Json& json) const {
    Json turns = Json::Array();
    for (const auto [from, to] : turnBasedRatio) turns.Add(from).Add(to);
    if (!turnBasedRatio.empty()) json.Set("turnBasedRatio", turns);
}

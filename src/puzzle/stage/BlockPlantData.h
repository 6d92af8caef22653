#pragma once

#include <vector>

#include "engine/values/Fields.h"

// A place where new blocks come in, and which ones. Without a list they are the stage's colours at random; with one
// they come in its order, or by chance when each type has a ratio.
struct BlockPlantData {
    struct Window {  // spawns of this place, the first is 1
        static constexpr int WITHOUT_END = -1;
        int from = 0, to = 0;
    };

    int index = 0;                       // a cell without blocks, or a place outside the board (IndexUtil.h)
    int gravity = 0;                     // EDirection in which the blocks leave it
    std::vector<int> list;               // EBlockType
    std::vector<float> ratio;            // parts of 1
    std::vector<Window> turnBasedRatio;  // the spawns in which the ratios hold; empty for always

    bool HasType(int blockType) const;
    void AddBlockType(int blockType, float chance = 0);
    void RemoveBlockTypeAt(int position);
    void ModifyBlockTypeAt(int position, int blockType);

    void SetRatioAt(int position, float chance);
    void SetRatioTurn(int from, int to = Window::WITHOUT_END) { turnBasedRatio.push_back({from, to}); }
    void ActiveRatio();  // the same for each type, in whole hundredths
    void DeactiveRatio();

    void Describe(Fields& field) {
        FIELDS(field, index, gravity);
        field("list", list, Fields::UNLESS_EMPTY);
        field("ratio", ratio, Fields::UNLESS_EMPTY);
    }
    void DecodeFromCustomData(const Json& json);
    void EncodeToCustomData(Json& json) const;
};

/*
 * Reads the words for one cell, such as "ice 3 pear", into its floor, block, obstacle, wrap and
 * fore object. Each word is looked up in the table of other things and then among the names of the
 * blocks; what is in neither must be a number, which is taken as a block type. Words for different
 * layers add up, while a later word for the same layer replaces the earlier one. Goal then decides
 * what such a cell counts for.
 */
#include "puzzle/stage/StageTextCell.h"

#include <algorithm>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/values/Text.h"
#include "puzzle/obstacles/hidden/EHiddenObjectType.h"
#include "puzzle/stage/MissionData.h"

namespace {

enum class ELayer { BLOCK, FLOOR, OBSTACLE, WRAP, FORE };

// A number behind the name is its level.
struct Thing {
    std::string_view name;
    ELayer layer;
    int type;
    // How many types in a row, from type on, share the name. With 1, a number behind the name
    // isn't a level but a word of its own.
    int levels = 1;
    BlockWord::AddRecord addRecord = nullptr;
};
constexpr int ANY_NUMBER = StageTextCell::HIGHEST_NUMBER;
// Levels are added to the first type, so "ice 3" is ICE_LV_1 + 2. Where the first type is 1, the
// number is the type itself: "block 12" gives 1 + 12 - 1 = 12.
constexpr Thing OTHER_THINGS[] = {
    {"wendel", ELayer::BLOCK, MissionData::TYPE_HIDDEN_OBJ_DELTA + EHiddenObjectType::WENDEL},
    {"sign", ELayer::FORE, EForeObjType::BABY_BLOCK_DST},  // where babies leave the board
    {"block", ELayer::BLOCK, 1, ANY_NUMBER},               // any other one, by its type
    {"ice", ELayer::FLOOR, EBoardTileType::ICE_LV_1, 5},
    {"bread", ELayer::FLOOR, EBoardTileType::BREAD_LV_1, 2},
    {"paint", ELayer::FLOOR, EBoardTileType::PAINT},
    {"sea", ELayer::FLOOR, EBoardTileType::SEAL_SEA_START},
    {"shore", ELayer::FLOOR, EBoardTileType::SEAL_SHORELINE},
    {"floor", ELayer::FLOOR, 1, ANY_NUMBER},
    {"pretzel", ELayer::OBSTACLE, EObstacleType::PRETZEL_LV_1, 2},
    {"wrap", ELayer::WRAP, 1, ANY_NUMBER},  // the number of its sheet
};

std::optional<Thing> Find(std::string_view name) {
    const auto* thing = std::ranges::find(OTHER_THINGS, name, &Thing::name);
    if (thing != std::end(OTHER_THINGS)) return *thing;
    const auto isCalledSo = [name](int type) { return EBlockTypeUtil::GetStageWord(type).word == name; };
    for (int type = EBlockType::BLOCK_TYPE_START; type <= EBlockType::EMPTY_BLOCK; ++type) {
        if (!isCalledSo(type)) continue;
        // Levels aren't listed anywhere: neighbouring types with the same name are counted, and
        // the first of them is level 1. The types of one block therefore have to stay next to each
        // other.
        int levels = 1;
        while (isCalledSo(type + levels)) ++levels;
        return Thing{name, ELayer::BLOCK, type, levels, EBlockTypeUtil::GetStageWord(type).addRecord};
    }
    return std::nullopt;
}

}  // namespace

int StageTextCell::NumberIn(const std::string& word) {
    if (const auto number = Text::ParseInt(word)) return *number;
    throw std::runtime_error("has the unknown word \"" + word + "\"");
}

StageTextCell StageTextCell::Read(std::span<const std::string> words) {
    StageTextCell cell;
    for (size_t i = 0; i < words.size(); ++i) {
        const auto thing = Find(words[i]);
        if (!thing) {
            cell.block = NumberIn(words[i]);
            continue;
        }
        // Takes the next word only if it is a number and the thing has levels, and then moves past
        // it. In "ice 3 pear" the 3 belongs to the ice.
        const bool hasLevel = thing->levels > 1 && i + 1 < words.size() && Text::ParseInt(words[i + 1]);
        const int level = hasLevel ? NumberIn(words[++i]) : 1;
        if (level < 1 || level > thing->levels) throw std::runtime_error("has too high a level");
        const int type = thing->type + level - 1;
        if (thing->layer == ELayer::BLOCK) cell.block = type;
        if (thing->layer == ELayer::FLOOR) cell.floor = type;
        if (thing->layer == ELayer::OBSTACLE) cell.obstacle = type;
        if (thing->layer == ELayer::FORE) cell.fore = type;
        // Without a number the wrap becomes 0, which no numbered sheet can have, since levels
        // begin at 1.
        if (thing->layer == ELayer::WRAP) cell.wrap = hasLevel ? type : WRAP_OF_LETTER;
        // The newest function moves in and the one before becomes the packed one. So content is
        // named before its box, and of three things with records the first would be lost.
        if (thing->addRecord) cell.addPackedRecord = std::exchange(cell.addRecord, thing->addRecord);
    }
    return cell;
}

int StageTextCell::Goal() const {
    // Comes before the look at the floor, so a bush counts as a bush on any floor. Otherwise a
    // special floor wins over the block: "ice 3 pear" counts for ice.
    if (EBlockTypeUtil::IsBushBlock(block)) return EBlockType::BUSH_LV_1;  // and not the bunnies behind it
    return floor == EBoardTileType::NORMAL ? EBlockTypeUtil::ConvertMissionId(block)
                                           : EBoardTileTypeUtil::ConvertMissionId(floor);
}

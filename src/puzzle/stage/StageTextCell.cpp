#include "puzzle/stage/StageTextCell.h"

#include <algorithm>
#include <stdexcept>
#include <string_view>
#include <utility>

#include "engine/values/FieldsJson.h"
#include "engine/values/Text.h"
#include "puzzle/obstacles/hidden/EHiddenObjectType.h"
#include "puzzle/obstacles/toasters/ToasterController.h"
#include "puzzle/stage/MissionData.h"
#include "puzzle/stage/MissionObjectData.h"

namespace {

enum class ELayer { BLOCK, FLOOR, OBSTACLE, WRAP, FORE };

template <auto list> void AddTo(MissionObjectData& records, const Json& json) {
    FromJson(json, (records.*list).emplace_back());
}

void AddToaster(MissionObjectData& records, const Json& json) {
    AddTo<&MissionObjectData::toasterDatas>(records, json);
    int& count = records.toasterDatas.back().breadCount;
    if (count < 1) count = ToasterController::DEFAULT_BREAD_COUNT;
}

// A number behind the name is its level.
struct Thing {
    std::string_view name;
    ELayer layer;
    int type;
    int levels = 1;
    StageTextCell::AddRecord addRecord = nullptr;
};
constexpr int ANY_NUMBER = StageTextCell::HIGHEST_NUMBER;
constexpr Thing THINGS[] = {
    {"apple", ELayer::BLOCK, EBlockType::NORMAL_1},
    {"star", ELayer::BLOCK, EBlockType::NORMAL_2},
    {"pear", ELayer::BLOCK, EBlockType::NORMAL_3},
    {"drop", ELayer::BLOCK, EBlockType::NORMAL_4},
    {"gem", ELayer::BLOCK, EBlockType::NORMAL_5},
    {"toffee", ELayer::BLOCK, EBlockType::NORMAL_6},
    {"flower", ELayer::BLOCK, EBlockType::NORMAL_7},
    {"column", ELayer::BLOCK, EBlockType::SPECIAL_MATCH_4_V},
    {"row", ELayer::BLOCK, EBlockType::SPECIAL_MATCH_4_H},
    {"bomb", ELayer::BLOCK, EBlockType::SPECIAL_MATCH_LT},
    {"rainbow", ELayer::BLOCK, EBlockType::SPECIAL_RAINBOW},
    {"cross", ELayer::BLOCK, EBlockType::SPECIAL_CROSS},
    {"cleaner", ELayer::BLOCK, EBlockType::SPECIAL_CLEANER},
    {"drone", ELayer::BLOCK, EBlockType::DRONE_1},
    {"remote", ELayer::BLOCK, EBlockType::RC_SENDER_1, 3},  // by the number of their pair
    {"shark", ELayer::BLOCK, EBlockType::RC_RECEIVER_1, 7},
    {"crate", ELayer::BLOCK, EBlockType::WOOD_LV_1, 5},
    {"bush", ELayer::BLOCK, EBlockType::BUSH_LV_1, 5},
    {"tram", ELayer::BLOCK, EBlockType::TRAM},
    {"jelly", ELayer::BLOCK, EBlockType::JELLY_LV_1, 2},
    {"candy", ELayer::BLOCK, EBlockType::CANDY_LV_1, 2},
    {"pigeon", ELayer::BLOCK, EBlockType::PIGEON_NORMAL},
    {"boss", ELayer::BLOCK, EBlockType::PIGEON_BOSS_LV_1, 2},
    {"cupcake", ELayer::BLOCK, EBlockType::CUP_CAKE_LV_1, 3},
    {"honey", ELayer::BLOCK, EBlockType::HONEY_LV_1, 3},
    {"bucket", ELayer::BLOCK, EBlockType::PAINT_BUCKET_LV_1, 2},
    {"blender", ELayer::BLOCK, EBlockType::BLENDER_1, 4},  // for apples, pears, drops, toffees
    {"seal", ELayer::BLOCK, EBlockType::SEAL},
    {"juice", ELayer::BLOCK, EBlockType::BLENDER_RESULT},  // these three are only goals
    {"bunny", ELayer::BLOCK, EBlockType::BUSH_BUNNY},
    {"wendel", ELayer::BLOCK, MissionData::TYPE_HIDDEN_OBJ_DELTA + EHiddenObjectType::WENDEL},
    {"book", ELayer::BLOCK, EBlockType::BOOK_LV_1, 2, AddTo<&MissionObjectData::bookDatas>},
    {"paper", ELayer::BLOCK, EBlockType::BOOK_PAPER},
    {"icebox", ELayer::BLOCK, EBlockType::ICE_BOX_LV_1, 3, AddTo<&MissionObjectData::iceBoxDatas>},
    {"box", ELayer::BLOCK, EBlockType::DELIVERY_BOX_LV_1, 3, AddTo<&MissionObjectData::deliveryBoxDatas>},
    {"toaster", ELayer::BLOCK, EBlockType::TOASTER, 1, AddToaster},
    {"popcorn", ELayer::BLOCK, EBlockType::POPCORN_MACHINE, 1, AddTo<&MissionObjectData::popcornMachineDatas>},
    {"popped", ELayer::BLOCK, EBlockType::POPCORN},
    {"cheese", ELayer::BLOCK, EBlockType::CHEESE_BALL_MACHINE_LV_1, 2},
    {"cheeseball", ELayer::BLOCK, EBlockType::CHEESE_BALL},
    {"baby", ELayer::BLOCK, EBlockType::BABY_BLOCK_START},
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

}  // namespace

int StageTextCell::NumberIn(const std::string& word) {
    if (const auto number = Text::ParseInt(word)) return *number;
    throw std::runtime_error("has the unknown word \"" + word + "\"");
}

StageTextCell StageTextCell::Read(std::span<const std::string> words) {
    StageTextCell cell;
    for (size_t i = 0; i < words.size(); ++i) {
        const auto* thing = std::ranges::find(THINGS, words[i], &Thing::name);
        if (thing == std::end(THINGS)) {
            cell.block = NumberIn(words[i]);
            continue;
        }
        const bool hasLevel = thing->levels > 1 && i + 1 < words.size() && Text::ParseInt(words[i + 1]);
        const int level = hasLevel ? NumberIn(words[++i]) : 1;
        if (level < 1 || level > thing->levels) throw std::runtime_error("has too high a level");
        const int type = thing->type + level - 1;
        if (thing->layer == ELayer::BLOCK) cell.block = type;
        if (thing->layer == ELayer::FLOOR) cell.floor = type;
        if (thing->layer == ELayer::OBSTACLE) cell.obstacle = type;
        if (thing->layer == ELayer::FORE) cell.fore = type;
        if (thing->layer == ELayer::WRAP) cell.wrap = hasLevel ? type : WRAP_OF_LETTER;
        if (thing->addRecord) cell.addPackedRecord = std::exchange(cell.addRecord, thing->addRecord);
    }
    return cell;
}

int StageTextCell::Goal() const {
    if (EBlockTypeUtil::IsBushBlock(block)) return EBlockType::BUSH_LV_1;  // and not the bunnies behind it
    return floor == EBoardTileType::NORMAL ? EBlockTypeUtil::ConvertMissionId(block)
                                           : EBoardTileTypeUtil::ConvertMissionId(floor);
}

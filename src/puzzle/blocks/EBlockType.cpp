#include "puzzle/blocks/EBlockType.h"

#include "engine/values/Random.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/goals/InGameMissionUI.h"

namespace EBlockTypeUtil {

using namespace EBlockType;

std::vector<Vector2> GetMultiTileObjectSize(int type) {
    if (IsMultiTileObject(type)) return {{0, 0}, {0, -1}};
    return {{0, 0}};
}

float GetDelayMissionUpdateTime(int type, int cell) {
    if (const int milliseconds = GetMillisecondsUntilCounted(type)) return float(milliseconds) / 1000;
    const float byColumn = float(cell % BoardSize::columns) * 0.02f;
    return byColumn + InGameMissionUI::FLYING_MIN_TIME + float(GetMoreFlightMilliseconds(type)) / 1000;
}

std::vector<int> GetBlockGroupIds(int type) {
    std::vector<int> levels;
    if (!IsCountedWithItsLevels(type)) return levels;
    const int first = GetPrimaryTypeId(type);
    for (int level = first; GetPrimaryTypeId(level) == first; ++level) levels.push_back(level);
    return levels;
}

int GetRandomLastPangSpecialBlock() { return Random::Int(0, 2) == 0 ? SPECIAL_MATCH_4_V : SPECIAL_MATCH_4_H; }

std::string GetName(int type) {
    if (IsWoodBlock(type)) return "WoodBlock";
    if (IsDeliveryBox(type)) return "DeliveryBox";
    if (IsCandyBlock(type)) return "CandyBlock";
    return std::to_string(type);
}

}  // namespace EBlockTypeUtil

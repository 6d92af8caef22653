/*
 * Works out footprints, delays, level lists and names of block types from the rules and numbers in
 * EBlockTypeUtil, so the results depend on what has been set there before the call.
 */
#include "puzzle/blocks/EBlockType.h"

#include "engine/values/Random.h"
#include "puzzle/blocks/BlockRules.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/goals/InGameMissionUI.h"

namespace EBlockTypeUtil {

std::vector<Vector2> GetMultiTileObjectSize(int type) {
    if (IsMultiTileObject(type)) return {{0, 0}, {0, -1}};
    return {{0, 0}};
}

float GetDelayMissionUpdateTime(int type, int cell) {
    // A time set for the type replaces the whole sum below; otherwise column 3 counts 0.06 seconds
    // after column 0.
    if (const int milliseconds = GetMillisecondsUntilCounted(type)) return float(milliseconds) / 1000;
    const float byColumn = float(cell % BoardSize::columns) * 0.02f;
    return byColumn + InGameMissionUI::FLYING_MIN_TIME + float(GetMoreFlightMilliseconds(type)) / 1000;
}

std::vector<int> GetBlockGroupIds(int type) {
    return IsCountedWithItsLevels(type) ? GetLevels(type) : std::vector<int>();
}

std::vector<int> GetLevels(int type) {
    std::vector<int> levels;
    const int first = GetPrimaryTypeId(type);
    // Stops at the first number with another primary id, so levels must be consecutive. A type
    // that shares its id with none gives just itself.
    for (int level = first; GetPrimaryTypeId(level) == first; ++level) levels.push_back(level);
    return levels;
}

int GetRandomLastPangSpecialBlock() { return Random::Int(0, 2) == 0 ? SPECIAL_MATCH_4_V : SPECIAL_MATCH_4_H; }

std::string GetName(int type) {
    const std::string_view name = GetOwnName(type);
    return name.empty() ? std::to_string(type) : std::string(name);
}

}  // namespace EBlockTypeUtil

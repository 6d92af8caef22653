/*
 * Decides what a floor allows by comparing its number with the ranges in EBoardTileType; no state
 * is kept. Ranges include both ends, so the unnamed ice levels 12 to 14 count as ice. Levels of a
 * kind are consecutive, which lets a hit be a subtraction of one. A new type must be numbered so
 * that it falls into no foreign range.
 */
#include "puzzle/board/EBoardTileType.h"

#include "puzzle/blocks/EBlockType.h"
#include "puzzle/stage/MissionData.h"

namespace EBoardTileTypeUtil {

using namespace EBoardTileType;

static bool IsBetween(int type, int first, int last) { return type >= first && type <= last; }

bool IsIceTile(int type) { return IsBetween(type, ICE_LV_1, ICE_LV_5); }
bool IsHiddenObjectLocatable(int type) { return IsIceTile(type); }
bool IsRemovable(int type) { return IsIceTile(type) || IsBreadTile(type); }
// Tells only that no further level is left: plain floor passes too, so IsRemovable has to answer
// whether a hit does anything.
bool IsRemovalbleByOneAttack(int type) { return !IsBetween(type, ICE_LV_1 + 1, ICE_LV_5) && type != BREAD_LV_2; }
bool IsWaterway(int type) { return IsBetween(type, WATER_WAY_START, WATER_WAY_END); }
bool IsGully(int type) { return IsBetween(type, GULLY_START, GULLY_END); }
bool IsWaterGully(int type) { return IsBetween(type, WATER_GULLY_START, WATER_GULLY_END); }
bool IsSealSea(int type) { return IsBetween(type, SEAL_SEA_START, SEAL_SEA_END); }
// Empty gullies (31 to 36) and the shoreline (60) are not water.
bool IsWaterTypeValue(int type) { return IsWaterway(type) || IsWaterGully(type) || IsSealSea(type); }
bool IsCurveWayTile(int type) { return type == WATER_CURVE || type == GULLY_CURVE; }
bool IsPaintTile(int type) { return IsBetween(type, PAINT_START, PAINT_END); }
bool IsBreadTile(int type) { return type == BREAD_LV_1 || type == BREAD_LV_2; }
bool isToasterBreadTarget(int type) { return type == NORMAL; }
bool IsTramTile(int type) { return IsBetween(type, TRAM_RAIL_ENUM_START, TRAM_RAIL_ENUM_END); }
bool IsTramIntersectionTile(int type) { return type == TRAM_RAIL_CROSS; }
// Exact types, not ranges: bread 102 is no mission type, though ConvertMissionId maps it to the
// goal of 101.
bool IsMissionType(int type) { return type == ICE_LV_1 || type == PAINT || type == BREAD_LV_1; }
bool IsTileFlyingToMissionUI(int type) { return type == BREAD_LV_1; }

// Works by exclusion, so ice and bread can be painted over, and so can a new type unless it is
// added here.
bool IsPaintDrawableType(int type) {
    return type != -1 && type != NOT_EXIST && !IsWaterway(type) && !IsGully(type) && !IsWaterGully(type) &&
           !IsPaintTile(type) && !IsTramTile(type);
}

// Only 61 itself counts as paint here; 62 to 69 get 0.
int GetTargetPriority(int type) { return type == PAINT || IsBreadTile(type) ? 3 : 0; }
int GetSplashWeight(int type) { return IsIceTile(type) ? 5 : 0; }

// Bread 102 becomes 101, but 101 would become 100, which names no floor; ask
// IsRemovalbleByOneAttack first.
int GetNextTypeByAttack(int type) { return type - 1; }
float GetTramTileRotateAngle(int type) { return type == TRAM_RAIL_V ? 90 : 0; }
float GetDelayMissionUpdateTime(int type) { return type == BREAD_LV_1 ? 0.8f : 0; }

int ConvertMissionId(int type) {
    if (type == NOT_EXIST || type == NORMAL) return -1;
    if (type == SEAL_SHORELINE) return EBlockType::SEAL;  // the sea comes for them
    if (IsBetween(type, ICE_LV_1, ICE_LV_1 + 2)) return MissionData::TYPE_BOARD_TILE_DELTA + ICE_LV_1;
    if (type == PAINT) return MissionData::TYPE_BOARD_TILE_DELTA + PAINT;
    // Both levels share one goal: 101 and 102 each give the delta plus 101.
    if (IsBreadTile(type)) return MissionData::TYPE_BOARD_TILE_DELTA + BREAD_LV_1;
    return type;
}

}  // namespace EBoardTileTypeUtil

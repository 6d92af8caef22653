#pragma once

// The floor of a cell, as stage files number it. Kept as plain numbers: levels between the named ones count too.
namespace EBoardTileType {
enum : int {
    NOT_EXIST = 0,  // no cell at all
    NORMAL = 1,
    ICE_LV_1 = 11,  // as many hits as its level; 12 to 14 lie between
    ICE_LV_5 = 15,

    // Ways: the first piece of a family plus the shape of the piece (the deltas at the end).
    WATER_WAY_START = 21,
    WATER_START_END = 21,
    WATER_CURVE,
    WATER_STRAIGHT,
    WATER_STRAIGHT_1_SIDE,
    WATER_MIDDLE,
    WATER_MIDDLE_4_SIDE,
    WATER_WAY_END = 26,
    WATER_EDGE_POINT = 27,
    GULLY_START = 31,
    GULLY_START_END = 31,
    GULLY_CURVE,
    GULLY_STRAIGHT,
    GULLY_STRAIGHT_1_SIDE,
    GULLY_MIDDLE,
    GULLY_MIDDLE_4_SIDE,
    GULLY_END = 36,
    GULLY_EDGE_POINT = 37,
    WATER_GULLY_START = 41,
    WATER_GULLY_START_END = 41,
    WATER_GULLY_CURVE,
    WATER_GULLY_STRAIGHT,
    WATER_GULLY_STRAIGHT_1_SIDE,
    WATER_GULLY_MIDDLE,
    WATER_GULLY_MIDDLE_4_SIDE,
    WATER_GULLY_END = 46,
    SEAL_SEA_START = 51,
    SEAL_SEA_START_END = 51,
    SEAL_SEA_CURVE,
    SEAL_SEA_STRAIGHT,
    SEAL_SEA_STRAIGHT_1_SIDE,
    SEAL_SEA_MIDDLE,
    SEAL_SEA_MIDDLE_4_SIDE,
    SEAL_SEA_END = 56,
    SEAL_SHORELINE = 60,

    PAINT_START = 61,
    PAINT = 61,
    PAINT_END = 69,
    BREAD_LV_1 = 101,
    BREAD_LV_2 = 102,
    TRAM_RAIL_ENUM_START = 111,
    TRAM_RAIL_H = 111,
    TRAM_RAIL_V,
    TRAM_RAIL_CROSS,
    TRAM_RAIL_CROSS_WITHOUT_TUNNEL,
    TRAM_RAIL_ENUM_END = 114,
    SPECIAL_BLOCK_ATTACKER = 201,

    GULLY_WATER_WAY_DELTA = 10,  // from a waterway to a gully, and from a gully to a filled one
    WAY_DELTA_CLOSE = 0,
    WAY_DELTA_CURVE,
    WAY_DELTA_STRAIGHT,
    WAY_DELTA_STRAIGHT_1_SIDE,
    WAY_DELTA_MIDDLE,
    WAY_DELTA_MIDDLE_4_SIDE,
};
}

// The rules of the floors.
namespace EBoardTileTypeUtil {

bool IsIceTile(int type);
bool IsHiddenObjectLocatable(int type);  // something may be hidden under it
bool IsRemovable(int type);              // loses a level when it is hit
bool IsRemovalbleByOneAttack(int type);  // the next hit removes a tile of this type
bool IsWaterway(int type);
bool IsGully(int type);
bool IsWaterGully(int type);
bool IsSealSea(int type);
bool IsWaterTypeValue(int type);
bool IsCurveWayTile(int type);
bool IsPaintTile(int type);
bool IsBreadTile(int type);
bool isToasterBreadTarget(int type);
bool IsTramTile(int type);
bool IsTramIntersectionTile(int type);
bool IsMissionType(int type);
bool IsTileFlyingToMissionUI(int type);  // flies to the goal panel when it was collected
inline bool IsLazyMissionData(int) { return false; }
bool IsPaintDrawableType(int type);
int GetTargetPriority(int type);  // attackers look for the highest: CrossBlockTargetPriority.h
int GetSplashWeight(int type);    // what it adds to a place that the characters of events may strike

int GetNextTypeByAttack(int type);
float GetTramTileRotateAngle(int type);
float GetDelayMissionUpdateTime(int type);  // seconds until its goal counts
int ConvertMissionId(int type);             // the goal that its kind counts for; -1 for plain floor

}  // namespace EBoardTileTypeUtil

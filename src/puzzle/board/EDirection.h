#pragma once

// Directions on the board, clockwise from the top. They are kept as plain numbers, since stage files, gravity and
// blocks hold them next to other values.
namespace EDirection {
enum : int {
    NONE = -1,
    TOP,
    TOP_RIGHT,
    RIGHT,
    BOTTOM_RIGHT,
    BOTTOM,
    BOTTOM_LEFT,
    LEFT,
    TOP_LEFT,
    START = TOP,
    END = TOP_LEFT,
    COUNT = 8,
    // Gravity that ends in this cell: a direction plus the delta.
    END_POINT_DELTA = 100,
    END_POINT_START = 100,
    END_POINT_TOP = 100,
    END_POINT_RIGHT = 102,
    END_POINT_BOTTOM = 104,
    END_POINT_LEFT = 106,
    END_POINT_END = 106,
};
}

namespace EDirection4 {
enum : int { NOT_DEFINED = -1, TOP, RIGHT, BOTTOM, LEFT };
}

// Facing of characters on the world map: tens for up and down, units for left and right.
enum class ECharacterDirection {
    NONE = 0,
    LEFT = 1,
    RIGHT = 2,
    BOTTOM = 10,
    BOTTOM_LEFT = 11,
    BOTTOM_RIGHT = 12,
    TOP = 20,
    TOP_LEFT = 21,
    TOP_RIGHT = 22,
};

// The rules of the eight directions.
namespace EDirectionUtil {

int GetOppositeDirection(int direction);
bool IsOpposite(int lhs, int rhs);
bool IsTopRightBottomLeft(int direction);                     // one of the four straight ones
float DirectionToDegree(int direction);                       // from the right, counter-clockwise
int DegreeToDirection(float degrees);                         // the nearest one
int RotateDirection(int direction, int degrees);              // counter-clockwise, in steps of 45
int GetDirectionAToB(int from, int to);                       // of two cells; NONE unless they touch
int GetCenterDirectionAToBToC(int lhs, int centre, int rhs);  // of a path through three cells
int Diff(int lhs, int rhs);                                   // steps of 45 degrees between them, 0 to 4
bool IsEndPointDirection(int direction);
bool IsMatchEndPoint(int direction, int endPoint, bool isDiagonal);
ECharacterDirection GetNewCharacterDirection(ECharacterDirection previous, ECharacterDirection next);

}  // namespace EDirectionUtil

// The rules of the four straight directions.
namespace EDirection4Util {

int ConvertEDirectionToEDirection4(int direction);
int ConvertEDirection4ToEDirection(int direction4);
int GetOppositeDirection(int direction4);
int GetDirectionAToB(int from, int to);
const char* ToEDirection4String(int direction4, bool upperCase);

}  // namespace EDirection4Util

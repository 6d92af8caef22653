/*
 * Calculates with directions as numbers: 0 to 7 clockwise from the top, or 0 to 3 for the straight
 * ones alone. In the eight, neighbours are 45 degrees apart, opposites differ by four and straight
 * directions are even, so sums modulo 8 do most of the work. The four-way functions halve or
 * double to convert, and find the direction between cells through the eight-way version.
 */
#include "puzzle/board/EDirection.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "engine/Log.h"
#include "puzzle/board/BoardSize.h"

namespace EDirectionUtil {

// Expects 0 to 7: 1 gives 5 and 6 gives 2. NONE is not caught and would come out as 3.
int GetOppositeDirection(int direction) { return direction + 4 < 8 ? direction + 4 : direction - 4; }
bool IsOpposite(int lhs, int rhs) { return std::abs(lhs - rhs) == 4; }

bool IsTopRightBottomLeft(int direction) {
    return direction >= EDirection::START && direction <= EDirection::END && direction % 2 == 0;
}

float DirectionToDegree(int direction) {
    if (direction < EDirection::START || direction > EDirection::END) return 0;
    // 450 is 90 degrees for the top plus a full turn, which keeps the remainder from going
    // negative: TOP gives 90, RIGHT 0, and TOP_LEFT 450 - 315 = 135.
    return float((450 - direction * 45) % 360);
}

// Adding half a step before the division rounds to the nearest direction: 100 degrees gives eighth
// 2 and so TOP, while 350 gives 8, which wraps to 0 and so RIGHT. Only one turn is added to
// negative angles; those still out of range give NONE.
int DegreeToDirection(float degrees) {
    if (degrees < 0) degrees += 360;
    int eighth = int(std::floor((degrees + 22.5f) / 45));
    if (eighth == 8) eighth = 0;
    return eighth < 0 || eighth > 7 ? EDirection::NONE : (10 - eighth) % 8;
}

int RotateDirection(int direction, int degrees) {
    if (degrees % 45 != 0) {
        Log::Error("회전 각도는 45도의 배수값으로 사용해야함!");
        return direction;
    }
    // C++ remainders keep their sign, hence the added 8: TOP turned by 90 is -2, then 6, LEFT.
    // Negative degrees turn clockwise.
    return ((direction - degrees % 360 / 45) % 8 + 8) % 8;
}

int GetDirectionAToB(int from, int to) {
    int difference = std::abs(from - to);
    bool isForward = from <= to;
    if (difference == 1) {
        // With 11 columns, cells 10 and 11 differ by one but lie at opposite ends of two rows.
        if (from / BoardSize::columns != to / BoardSize::columns) return EDirection::NONE;
        return isForward ? EDirection::RIGHT : EDirection::LEFT;
    }
    if (difference == BoardSize::columns) return isForward ? EDirection::BOTTOM : EDirection::TOP;
    if (difference == BoardSize::columns + 1) return isForward ? EDirection::BOTTOM_RIGHT : EDirection::TOP_LEFT;
    if (difference == BoardSize::columns - 1) return isForward ? EDirection::BOTTOM_LEFT : EDirection::TOP_RIGHT;
    return EDirection::NONE;
}

int GetCenterDirectionAToBToC(int lhs, int centre, int rhs) {
    if (lhs == -1 || rhs == -1) return EDirection::NONE;
    int in = GetDirectionAToB(lhs, centre), out = GetDirectionAToB(centre, rhs);
    if (in == out) return in;
    // What passes is a turn between two neighbouring straight directions. RIGHT 2 and BOTTOM 4
    // average to 3, BOTTOM_RIGHT; LEFT 6 and TOP 0 also average to 3, so that pair has a case of
    // its own.
    if (!IsTopRightBottomLeft(in) || !IsTopRightBottomLeft(out) || IsOpposite(in, out)) return EDirection::NONE;
    // A turn heads for the corner between both.
    return std::max(in, out) == EDirection::LEFT && std::min(in, out) == EDirection::TOP ? int(EDirection::TOP_LEFT)
                                                                                         : (in + out) / 2;
}

int Diff(int lhs, int rhs) {
    if (IsEndPointDirection(lhs)) lhs -= EDirection::END_POINT_DELTA;
    if (IsEndPointDirection(rhs)) rhs -= EDirection::END_POINT_DELTA;
    int steps = std::abs(lhs - rhs);
    // Takes the shorter way round: TOP_RIGHT 1 and TOP_LEFT 7 are six apart, so 2.
    return steps > 4 ? 8 - steps : steps;
}

bool IsEndPointDirection(int direction) {
    return direction >= EDirection::END_POINT_START && direction <= EDirection::END_POINT_END;
}

// A straight move needs the end point of its own direction, so BOTTOM 4 needs 104. A diagonal one
// accepts others too and refuses just the opposite, here 100.
bool IsMatchEndPoint(int direction, int endPoint, bool isDiagonal) {
    if (!isDiagonal) return endPoint == direction + EDirection::END_POINT_DELTA;
    return IsTopRightBottomLeft(direction) && endPoint != GetOppositeDirection(direction) + EDirection::END_POINT_DELTA;
}

ECharacterDirection GetNewCharacterDirection(ECharacterDirection previous, ECharacterDirection next) {
    int before = int(previous), after = int(next);
    // Has to come first: NONE is 0 and would pass as a side below, wiping the units of the
    // previous facing.
    if (next == ECharacterDirection::NONE) return previous;
    // A side alone replaces the units and keeps up or down: 21 followed by 2 gives 22. The next
    // line does the reverse: 21 followed by 10 gives 11.
    if (after < 10) return ECharacterDirection(before - before % 10 + after);
    if (after % 10 == 0) return ECharacterDirection(after + before % 10);
    return next;
}

}  // namespace EDirectionUtil

namespace EDirection4Util {

// Diagonals have no counterpart among the four, so diagonal neighbours are NOT_DEFINED in
// GetDirectionAToB below as well.
int ConvertEDirectionToEDirection4(int direction) {
    return EDirectionUtil::IsTopRightBottomLeft(direction) ? direction / 2 : int(EDirection4::NOT_DEFINED);
}

int ConvertEDirection4ToEDirection(int direction4) {
    return direction4 >= EDirection4::TOP && direction4 <= EDirection4::LEFT ? direction4 * 2 : int(EDirection::NONE);
}

int GetOppositeDirection(int direction4) {
    return direction4 >= EDirection4::TOP && direction4 <= EDirection4::LEFT ? (direction4 + 2) % 4
                                                                             : int(EDirection4::NOT_DEFINED);
}

int GetDirectionAToB(int from, int to) {
    return ConvertEDirectionToEDirection4(EDirectionUtil::GetDirectionAToB(from, to));
}

const char* ToEDirection4String(int direction4, bool upperCase) {
    static constexpr const char* UPPER[] = {"TOP", "RIGHT", "BOTTOM", "LEFT"};
    static constexpr const char* LOWER[] = {"top", "right", "bottom", "left"};
    // The fallback is lower case whatever upperCase says.
    if (direction4 < EDirection4::TOP || direction4 > EDirection4::LEFT) return "not_defined";
    return (upperCase ? UPPER : LOWER)[direction4];
}

}  // namespace EDirection4Util

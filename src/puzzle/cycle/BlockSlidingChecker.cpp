#include "puzzle/cycle/BlockSlidingChecker.h"

namespace BlockSlidingChecker {

SlidingCheckerResult Check(int /*cell*/) { return {}; }
bool CheckSlidable(int /*from*/, int /*to*/) { return false; }
bool CanSlide(int /*from*/, int /*to*/) { return false; }
bool CanSlideTo(int /*to*/) { return false; }
bool HasBlockComingTo(int /*cell*/) { return false; }
int GetUpperIndex(int /*cell*/) { return -1; }

}

#include "puzzle/obstacles/cross/CrossBlockTargetFinder.h"

#include "puzzle/blocks/Block.h"

CrossBlockTargetInfo CrossBlockTargetFinder::GetAttackTarget(bool, const std::vector<int>&) { return {}; }
bool CrossBlockTargetFinder::IsAttackableTarget(int) const { return false; }
void CrossBlockTargetFinder::RemoveCurrentTarget(int) {}
void CrossBlockTargetFinder::ClearCurrentTarget() { _claims.clear(); }

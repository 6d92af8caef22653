#include "puzzle/cycle/special/ButterflyEffector.h"

#include "engine/Transform.h"

void ButterflyEffector::Init(Ref<Transform> container) { _container = container; }
void ButterflyEffector::Clear() { _rainbows.clear(); }
void ButterflyEffector::PrepareRainbowLinkEffect(int) {}
void ButterflyEffector::DisplayRainbowLinkEffect(int, int) {}
void ButterflyEffector::ClearRainbowAnimation(int) {}

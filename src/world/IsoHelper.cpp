#include "world/IsoHelper.h"

#include <algorithm>
#include <utility>

#include "engine/Isometric.h"
#include "engine/Log.h"
#include "world/IsoConfig.h"

IsoHelper::IsoHelper() : _angle(IsoConfig::Instance().ISO_ANGLE()) {}

void IsoHelper::SetAngle(float degrees) {
    _angle = std::clamp(degrees, 0.f, 90.f);
    Isometric::SetAngle(_angle);
}

void IsoHelper::Resolve(IsoTransform& moved) {
    _dirty = true;
    if (!strategy) return Log::Error("Missing SortingStrategy");
    strategy->Resolve(moved);
}

void IsoHelper::Update() {
    if (!strategy) return Log::Error("Missing SortingStrategy");
    if (std::exchange(_dirty, false)) strategy->Sort();
}

void IsoHelper::Remove(IsoTransform& gone) {
    if (!strategy) return Log::Error("Missing SortingStrategyt");
    strategy->Remove(gone);
}

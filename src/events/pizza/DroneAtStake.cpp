/*
 * Tells whether a charged pizza drone is at stake, and which picture shows it.
 */
#include "events/pizza/DroneAtStake.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "engine/drawing/Sprite.h"
#include "events/pizza/Pizza.h"

using EventHelper::Pizza;

bool DroneAtStake::Exists() { return !Pizza::It().Get(true, false).empty() && Pizza::It().GetGauge() > 0; }

Ref<Sprite> DroneAtStake::Picture() {
    constexpr int LAST_PICTURE = 5;
    // Gauge 2 gives drone_3; from 4 on it stays drone_5.
    return BundleAsset<Sprite>("pizza", "drone_" + std::to_string(std::min(LAST_PICTURE, Pizza::It().GetGauge() + 1)));
}

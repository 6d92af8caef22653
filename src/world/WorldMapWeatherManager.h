#pragma once

#include "core/QORBehaviour.h"
#include "engine/Math.h"

// Daylight and weather over the world map.
// Not built: the world map
class WorldMapWeatherManager : public QORBehaviour {
public:
    Color BrightnessColor() const { return {}; }
};

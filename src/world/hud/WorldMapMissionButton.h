#pragma once

#include "core/QORBehaviour.h"

// Opens the list of missions.
// Not built: the button
class WorldMapMissionButton : public QORBehaviour {
public:
    enum class EMISSION_SKIN { normal, halloween, christmas, spring };
    struct SetMissionNewIcon {};  // a message: the list may have new missions
};

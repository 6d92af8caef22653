#pragma once

#include "engine/objects/Component.h"

// Writes the version, the kind of build and the player's id into its label, for developers. Players never see it.
class WorldMapUserId : public Component {
protected:
    void Start() override;
};

#pragma once

#include "core/QORBehaviour.h"
#include "engine/objects/IsoTransform.h"

// Somebody who lives on the world map.
// Not built: the characters
class CharacterObject : public QORBehaviour {
public:
    bool IsEnable() const { return gameObject->IsActiveSelf(); }
    Ref<IsoTransform> isoTransform() const { return GetComponent<IsoTransform>(); }
};

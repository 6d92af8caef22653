#pragma once

#include <string>
#include <string_view>

#include "engine/Single.h"
#include "engine/drawing/Sprite.h"

// The pictures of a stage by name.
class InGameResourceManager {
public:
    static InGameResourceManager& it() { return Single<InGameResourceManager>(); }

    void LoadResources() const;  // so that none has to be read in the middle of play
    Ref<Sprite> GetSprite(std::string_view name, std::string_view prefix = {}) const;  // null when missing
};

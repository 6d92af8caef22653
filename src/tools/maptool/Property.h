#pragma once

#include <string>

#include "engine/values/OrderedMap.h"

class Json;

namespace Tiled {

struct Property {
    std::string Name, RawValue;
};

using PropertyCollection = OrderedMap<std::string, Property>;  // by name

// Each member of a JSON object with the text of its value. Throws std::invalid_argument for a member without a name.
PropertyCollection ReadProperties(const Json& node);

// The number of a map's cell: which tile it shows, and in the three highest bits how that is turned.
struct SpriteEffects {
    static constexpr unsigned FlippedHorizontallyFlag = 1u << 31, FlippedVerticallyFlag = 1u << 30,
                              FlippedAntiDiagonallyFlag = 1u << 29;

    static SpriteEffects Of(unsigned rawId);
    static constexpr unsigned IdOf(unsigned rawId) {
        return rawId & ~(FlippedHorizontallyFlag | FlippedVerticallyFlag | FlippedAntiDiagonallyFlag);
    }

    bool flippedHorizontally = false, flippedVertically = false, flippedAntiDiagonally = false;
    bool operator==(const SpriteEffects&) const = default;
};

}  // namespace Tiled

/*
 * Reads a JSON object into named properties, and splits the number of a map cell into the flags
 * that turn its tile.
 */
#include "tools/maptool/Property.h"

#include <stdexcept>

#include "engine/values/Json.h"

Tiled::PropertyCollection Tiled::ReadProperties(const Json& node) {
    PropertyCollection properties;
    for (const auto& [name, value] : node.Members()) {
        if (name.empty()) throw std::invalid_argument("name: a property needs one");
        properties.Set(name, {std::string(name), value.AsText()});
    }
    return properties;
}

Tiled::SpriteEffects Tiled::SpriteEffects::Of(unsigned rawId) {
    // 0x80000005 has the highest bit alone, so it is flipped horizontally; IdOf gives 5 for it.
    return {(rawId & FlippedHorizontallyFlag) != 0, (rawId & FlippedVerticallyFlag) != 0,
            (rawId & FlippedAntiDiagonallyFlag) != 0};
}

/*
 * Gives the decoration actions their shared helpers: ids unique to a script, placement read from
 * the arguments, and access to the decorations during cleanup.
 */
#include "world/script/actions/decorations/DecorationAction.h"

#include "engine/values/Text.h"
#include "world/WorldMapManager.h"
#include "world/script/ScriptEvent.h"

namespace ScriptEventData {

// Without the sign, "crate1" of graph 1 would be "crate" of graph 11.
std::string DecorationAction::OwnId(const std::string& idInScript) const {
    // The parent must be set by now. "crate" in a script with hash 11 becomes "crate#11".
    return Text::Format("{0}#{1}", idInScript, parent->GetHashCode());
}

WorldDecoManager::Placement DecorationAction::ParsePlacement(const ScriptValue& inArg) {
    WorldDecoManager::Placement placement;
    // A key that is absent leaves the placement's own default in force.
    if (Contains(inArg, "IndexGrid")) placement.IndexGrid = Convert<Vector2>(inArg, "IndexGrid");
    placement.Flip = Convert(inArg, "Flip", false);
    if (Contains(inArg, "DetailPosition")) placement.DetailPosition = Convert<Vector3>(inArg, "DetailPosition");
    return placement;
}

Ref<WorldDecoManager> DecorationAction::RemainingDecorations() {
    // Cleanup may come after the map has gone, so callers must test the result.
    const auto map = WorldMapManager::Instance();
    return map ? map->DecoManager() : nullptr;
}

}  // namespace ScriptEventData

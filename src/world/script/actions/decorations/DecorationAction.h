#pragma once

#include "world/objects/WorldDecoManager.h"
#include "world/script/BaseScriptEventData.h"

namespace ScriptEventData {

// What the actions on a script's own figures and effects have in common.
class DecorationAction : public BaseScriptEventData {
protected:
    // The name under which the map keeps it, so that two scripts may use the same one.
    std::string OwnId(const std::string& idInScript) const;
    static WorldDecoManager::Placement ParsePlacement(const ScriptValue& inArg);
    static Ref<WorldDecoManager> RemainingDecorations();  // null once the map has gone
};

}  // namespace ScriptEventData

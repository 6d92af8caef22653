#pragma once

#include <functional>
#include <optional>
#include <string>

#include "world/script/BaseScriptEventData.h"

namespace ScriptEventData {

// Builds and removes structures, for the actions on one of them and on a group. Each has a twin whose name ends in
// "Now": it waits neither for a removal nor for an animation of rest.
class StructureAction : public BaseScriptEventData {
protected:
    explicit StructureAction(bool isNow) : _isNow(isNow) {}

    void ParseAnimations(const ScriptValue& inArg);
    void Build(const std::string& id, std::function<void()> onEnd) const;
    void Remove(const std::string& id, std::function<void()> onEnd) const;
    const std::string& completeAnimationName() const { return _completeAnimationName; }

private:
    bool _isNow;
    std::optional<std::string> _animationName;
    std::string _completeAnimationName;
};

}  // namespace ScriptEventData

/*
 * Carries out building and removing for the structure actions, with the animations read by
 * ParseAnimations. The caller's onEnd is passed along and signals the end of each structure.
 */
#include "world/script/actions/objects/StructureAction.h"

#include "world/objects/WorldObjectManager.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {

void StructureAction::ParseAnimations(const ScriptValue& inArg) {
    // Optional, because a missing name and a given one lead to different steps in Build.
    _animationName = Convert<std::optional<std::string>>(inArg, "AnimationName");
    _completeAnimationName = Convert(inArg, "CompleteAnimationName", "");
}

// The structure gets its finished look even when the script has gone by then.
void StructureAction::Build(const std::string& id, std::function<void()> onEnd) const {
    const Ref<WorldObjectManager> objects = &StoryMap::Objects();
    // With AnimationName "A" and CompleteAnimationName "B", the structure is created with "A" and
    // changed to "B" at the end. Without AnimationName it is created with "B" already, so result
    // is empty and nothing is changed. The names are copied in, so the closure does not need the
    // action itself.
    const auto finish = [objects, id, result = _animationName ? _completeAnimationName : "", onEnd = std::move(onEnd)] {
        const auto object = objects ? objects->GetObject(id) : nullptr;
        if (object && !result.empty()) object->ChangeAnimation(result, object->CurrentLayer(), 0.f);
        onEnd();
    };
    std::string animation = _animationName.value_or(_completeAnimationName);
    if (animation.empty()) animation = WorldObjectManager::IDLE_KEY;  // as it is recorded

    constexpr auto AT_ONCE = WorldObject::EBuildingCreationType::SYNC;
    if (_isNow) objects->CreateObjectNow(id, animation, 0, finish, AT_ONCE);
    else objects->CreateObject(id, animation, 0, finish, AT_ONCE);
}

void StructureAction::Remove(const std::string& id, std::function<void()> onEnd) const {
    StoryMap::Objects().RemoveObject(id, _animationName.value_or(_completeAnimationName), std::move(onEnd), _isNow);
}

}  // namespace ScriptEventData

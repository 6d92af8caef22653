/*
 * Builds or removes a single structure by name, using the shared steps of the base class. Play
 * waits for the completion callback given to Build or Remove, and Skip cuts the structure's
 * animation short instead. Record notes whether the structure stands and its finished animation,
 * not the one it passes through.
 */
#include <stdexcept>

#include "world/objects/WorldObjectManager.h"
#include "world/script/ScriptChanges.h"
#include "world/script/actions/StoryMap.h"
#include "world/script/actions/objects/StructureAction.h"

namespace ScriptEventData {
namespace {

enum class EObjectEventType { None, Remove, Update };
constexpr EnumNames NamesOf(EObjectEventType) { return MembersOf<EObjectEventType>(); }

// Builds, mends or removes one structure.
class UpdateObject : public StructureAction {
public:
    explicit UpdateObject(bool isNow = false) : StructureAction(isNow) {}

    void Parse(const ScriptValue& inArg) override {
        // A missing key is an error in the script, as no default could name a structure.
        if (!Contains(inArg, "ObjectName")) throw std::runtime_error("ObjectName is missing");
        _objectName = Convert(inArg, "ObjectName", "");
        ParseAnimations(inArg);
        // Without an EventType the action completes and changes nothing.
        _eventType = Convert(inArg, "EventType", EObjectEventType::None);
    }
    std::vector<std::string> GetParams() const override {
        return {"ObjectName", "AnimationName", "CompleteAnimationName", "EventType"};
    }

    void Play() override {
        if (_eventType == EObjectEventType::Update) Build(_objectName, Completion());
        else if (_eventType == EObjectEventType::Remove) Remove(_objectName, Completion());
        else OnComplete();
    }

    void Skip() override {
        StoryMap::Objects().SkipAnimatedObject(_objectName);
        OnComplete();
    }

    void Record(ScriptChanges& changes) const override {
        // The test matters because SetStructure takes only a yes or no: None would be recorded as
        // a removal.
        if (_eventType != EObjectEventType::None)
            changes.SetStructure(_objectName, _eventType == EObjectEventType::Update, completeAnimationName());
    }

private:
    std::string _objectName;
    EObjectEventType _eventType{};
};

class UpdateObjectNow : public UpdateObject {
public:
    // Registration passes only the type and a name, so the flag is set by a constructor without
    // arguments.
    UpdateObjectNow() : UpdateObject(true) {}
};

[[maybe_unused]] const bool isUpdateObjectKnown = BaseScriptEventData::AddKind<UpdateObject>("UpdateObject");
[[maybe_unused]] const bool isUpdateObjectNowKnown = BaseScriptEventData::AddKind<UpdateObjectNow>("UpdateObjectNow");

}  // namespace
}  // namespace ScriptEventData

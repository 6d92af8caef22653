#include "world/objects/WorldObjectManager.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Switches an object between its animation X and T_X. This is never saved.
class ToggleObject : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override { _objectName = Convert(inArg, "ObjectName", ""); }
    std::vector<std::string> GetParams() const override { return {"ObjectName"}; }

    void Play() override {
        if (const auto object = StoryMap::Thing(_objectName)) object->SwitchToggle();
        OnComplete();
    }
    void Skip() override { OnComplete(); }

private:
    std::string _objectName;
};

[[maybe_unused]] const bool isToggleObjectKnown = BaseScriptEventData::AddKind<ToggleObject>("ToggleObject");

}  // namespace
}  // namespace ScriptEventData

#include "world/objects/WorldObjectManager.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/ScriptChanges.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

// Lifts the shade from an area of the map, and lets characters walk there.
class OpenArea : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override { _areaNumber = Convert(inArg, "AreaNumber", 1); }
    std::vector<std::string> GetParams() const override { return {"AreaNumber"}; }

    void Play() override {
        StoryMap::Objects().OpenArea(_areaNumber);
        OnComplete();
    }
    void Skip() override { OnComplete(); }
    void Record(ScriptChanges& changes) const override { changes.OpenArea(_areaNumber); }

private:
    int _areaNumber = 0;
};

[[maybe_unused]] const bool isOpenAreaKnown = BaseScriptEventData::AddKind<OpenArea>("OpenArea");

}  // namespace
}  // namespace ScriptEventData

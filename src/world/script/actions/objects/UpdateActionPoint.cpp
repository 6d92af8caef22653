/*
 * Changes the list of action points in the recorded changes only. Play and Skip just complete, so
 * all the effect lies in Record, which needs the values from Parse.
 */
#include "world/TilePlaces.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/ScriptChanges.h"

namespace ScriptEventData {
namespace {

// Records ("Update") or forgets ("Remove") a cell near which the player's characters play a script when they idle.
class UpdateActionPoint : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        // The argument is a vector, but points are kept by tile index, so Update and Remove
        // convert alike and meet on the same cell.
        _indexGrid = ExtensionMethod::ConvertToIndex(Convert<Vector2>(inArg, "IndexGrid"));
        _enable = Convert(inArg, "Enable", true);
        _scriptName = Convert(inArg, "ScriptName", "");
        _eventType = Convert(inArg, "EventType", "");
    }
    std::vector<std::string> GetParams() const override { return {"IndexGrid", "Enable", "ScriptName", "EventType"}; }

    void Play() override { OnComplete(); }
    void Skip() override { OnComplete(); }
    void Record(ScriptChanges& changes) const override {
        // Remove needs only the cell. Any other event type, the empty default included, records
        // nothing.
        if (_eventType == "Update") changes.SetActionPoint(_indexGrid, _scriptName, _enable);
        else if (_eventType == "Remove") changes.RemoveActionPoint(_indexGrid);
    }

private:
    TileIndexer _indexGrid;
    bool _enable = true;
    std::string _scriptName, _eventType;
};

[[maybe_unused]] const bool isUpdateActionPointKnown =
    BaseScriptEventData::AddKind<UpdateActionPoint>("UpdateActionPoint");

}  // namespace
}  // namespace ScriptEventData

#include "world/script/BaseScriptEventData.h"
#include "world/script/ScriptChanges.h"

namespace ScriptEventData {
namespace {

// Names the cell that the camera shows whenever the map opens from now on. Nothing moves.
class EnteranceCameraPosition : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override { _indexGrid = Convert<Vector2>(inArg, "IndexGrid"); }
    std::vector<std::string> GetParams() const override { return {"IndexGrid"}; }

    void Play() override { OnComplete(); }
    void Skip() override { OnComplete(); }
    void Record(ScriptChanges& changes) const override { changes.SetEnteranceCamera(_indexGrid); }

private:
    Vector2 _indexGrid;
};

[[maybe_unused]] const bool isEnteranceCameraPositionKnown =
    BaseScriptEventData::AddKind<EnteranceCameraPosition>("EnteranceCameraPosition");

}  // namespace
}  // namespace ScriptEventData

#include "world/script/BaseScriptEventData.h"

namespace ScriptEventData {
namespace {

// Does nothing. Other actions can wait for it, and so for all that it waits for.
class CheckPoint : public BaseScriptEventData {
public:
    void Parse(const ScriptValue&) override {}
    std::vector<std::string> GetParams() const override { return {}; }

    void Play() override { OnComplete(); }
    void Skip() override { OnComplete(); }
};

using PopupOpening = CheckPoint;

[[maybe_unused]] const bool isCheckPointKnown = BaseScriptEventData::AddKind<CheckPoint>("CheckPoint");
[[maybe_unused]] const bool isPopupOpeningKnown = BaseScriptEventData::AddKind<PopupOpening>("PopupOpening");

}  // namespace
}  // namespace ScriptEventData

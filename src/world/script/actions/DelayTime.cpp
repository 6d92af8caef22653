#include "world/script/BaseScriptEventData.h"

namespace ScriptEventData {
namespace {

// Waits some seconds of game time.
class DelayTime : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override { _delayTime = Convert(inArg, "DelayTime", 0.f); }
    std::vector<std::string> GetParams() const override { return {"DelayTime"}; }

    void Play() override {}
    void Update(float inDeltaTime) override {
        _currentTime += inDeltaTime;
        if (_currentTime >= _delayTime) OnComplete();
    }
    void Skip() override { OnComplete(); }

private:
    float _currentTime = 0, _delayTime = 0;
};

[[maybe_unused]] const bool isDelayTimeKnown = BaseScriptEventData::AddKind<DelayTime>("DelayTime");

}  // namespace
}  // namespace ScriptEventData

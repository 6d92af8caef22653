#include "engine/motion/Ease.h"
#include "locale/ProjectExtensions.h"
#include "world/hud/MessageWorldMapUI.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/actions/StoryMap.h"

namespace ScriptEventData {
namespace {

enum class EFadeType { In, Out };
constexpr EnumNames NamesOf(EFadeType) { return MembersOf<EFadeType>(); }

// Fades the screen out to a colour, on which a text may stand, or back in.
class CameraFade : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _color = Convert(inArg, "FadeColor", Color{0, 0, 0, 1});
        _duration = Convert(inArg, "Duration", 0.f);
        _fadeType = Convert(inArg, "FadeType", EFadeType::Out);
        _ease = Convert(inArg, "Ease", EEase::LINEAR);
        if (const std::string key = Convert(inArg, "Text", ""); !key.empty()) _text = ProjectExtensions::Locale(key);
    }
    std::vector<std::string> GetParams() const override {
        return {"FadeColor", "Duration", "FadeType", "Ease", "Text"};
    }

    void Play() override { Fade(_duration); }
    void Update(float inDeltaTime) override {
        if (_deadline.HasPassed(inDeltaTime, _duration)) OnComplete();
    }
    void Skip() override { Fade(0); }

private:
    void Fade(float seconds) {
        StoryMap::Ask("a fade", MessageWorldMapUI::MessageFadeInOut{_fadeType == EFadeType::In, _color, seconds, _text,
                                                                    _ease, Completion()});
    }

    Color _color;
    float _duration = 0;
    EFadeType _fadeType{};
    EEase _ease{};
    std::string _text;
    StoryMap::Deadline _deadline;
};

[[maybe_unused]] const bool isCameraFadeKnown = BaseScriptEventData::AddKind<CameraFade>("CameraFade");

}  // namespace
}  // namespace ScriptEventData

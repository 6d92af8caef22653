#include "engine/Log.h"
#include "engine/values/Numbers.h"
#include "engine/values/Text.h"
#include "sound/SoundManager.h"
#include "world/WorldMapUserFlagDataManager.h"
#include "world/script/BaseScriptEventData.h"
#include "world/script/ScriptChanges.h"

namespace ScriptEventData {
namespace {

// What ChangeBGM and PlaySound read: a sound as "clip@group", and the seconds until it begins. Neither waits.
class SoundAction : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        soundName = Convert(inArg, "SoundName", "");
        delayMilliseconds = unsigned(std::max(0, Numbers::ToInt(Convert(inArg, "Delay", 0.f) * 1000)));
    }
    std::vector<std::string> GetParams() const override { return {"SoundName", "Delay"}; }

protected:
    std::string soundName;
    unsigned delayMilliseconds = 0;
};

class PlaySound : public SoundAction {
public:
    void Play() override {
        const auto parts = Text::Split(soundName, '@');
        if (parts.size() == 2) SoundManager::Instance().Play(parts[0], parts[1], delayMilliseconds);
        else Log::Warning(Text::Format("the sound \"{0}\" is not clip@group", soundName));
        _isPlayed = true;
        OnComplete();
    }
    void Skip() override { OnComplete(); }

    ELeftover Leftover() const override { return ELeftover::SOUND; }
    void Destroy() override {
        if (_isPlayed) SoundManager::Instance().StopClipAtGroup(soundName);
    }

private:
    bool _isPlayed = false;
};

// The map's music from now on.
class ChangeBGM : public SoundAction {
public:
    void Play() override {
        Replace();
        SoundManager::Instance().PlayWithClipAtGroup(soundName, delayMilliseconds);
        OnComplete();
    }
    void Skip() override {
        Replace();
        OnComplete();
    }
    void Record(ScriptChanges& changes) const override { changes.SetBGM(soundName); }

private:
    void Replace() const {
        auto& flags = WorldMapUserFlagDataManager::Instance();
        SoundManager::Instance().StopClipAtGroup(flags.WorldMapBGMClipAtGroup());
        flags.SetBGM(soundName);
    }
};

[[maybe_unused]] const bool isPlaySoundKnown = BaseScriptEventData::AddKind<PlaySound>("PlaySound");
[[maybe_unused]] const bool isChangeBGMKnown = BaseScriptEventData::AddKind<ChangeBGM>("ChangeBGM");

}  // namespace
}  // namespace ScriptEventData

#include <stdexcept>

#include "core/ExtensionMethod.h"
#include "data/statics/Setting.h"
#include "engine/values/Text.h"
#include "ui/popup/PopupManager.h"
#include "world/script/BaseScriptEventData.h"
#include "world/talk/PopupTalkBox.h"

namespace ScriptEventData {
namespace {

// One line in the talk box, which it opens if need be and leaves open for the next line.
//
//   Motion = "CHAR_PIBBO:talk1:true:0,CHAR_TOBBLE:idle1:false:5"     character, animation, in focus, place
//   Background = "kitchen:LEFT"                                      sprite, side
class TalkBox : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _contentsName = Convert(inArg, "ContentsName", "");
        _actorName = Convert(inArg, "ActorName", "");
        _delayTime = Convert(inArg, "DelayTime", 0.5f);
        _scriptSpeed = Convert(inArg, "ScriptSpeed", DEFAULT_TALKBOX_APPEARING_SPEED());
        _soundName = Convert(inArg, "SoundName", "");
        _subtitle = Convert(inArg, "Subtitle", "");
        for (const auto& parts : Entries(inArg, "Motion", 4))
            _characters.Set(parts[0], {parts[0], parts[1], ExtensionMethod::BoolValue(parts[2]),
                                       ExtensionMethod::IntValue(parts[3])});
        for (const auto& parts : Entries(inArg, "Background", 2)) {
            const auto side = FindEnum<PopupTalkBox::EDirection>(parts[1]);
            if (!side) throw std::runtime_error("Background: " + parts[1] + " is not LEFT, RIGHT or CENTER");
            _backgrounds.Set(*side, {parts[0], *side});
        }
    }
    std::vector<std::string> GetParams() const override {
        return {"ContentsName", "ActorName", "DelayTime", "ScriptSpeed", "SoundName",
                "LoopCount",    "Motion",    "Subtitle",  "Background"};
    }

    void Play() override { Update(0); }

    // A box that somebody else is opening or closing is waited for. One that is gone ends the line.
    void Update(float) override {
        if (!_hasBox) TakeBox();
        if (_hasBox && !_talkBox) OnComplete();
    }

    void Skip() override {
        _isCutOff = true;
        if (_talkBox) _talkBox->SkipScript();
        OnComplete();
    }

    // The back key is dead during a mission, so a box that its script leaves open would stay for ever.
    ELeftover Leftover() const override { return ELeftover::TALK_BOX; }
    void Destroy() override {
        _isCutOff = true;
        if (_talkBox && _talkBox->IsReady()) _talkBox->Exit();
    }

protected:
    void OnComplete() override {
        if (_talkBox) _talkBox->OnEndDialogue.Remove(*this, &TalkBox::OnComplete);
        BaseScriptEventData::OnComplete();
    }

private:
    // How fast talk is written
    static constexpr Setting DEFAULT_TALKBOX_APPEARING_SPEED{"default_talkbox_appearing_speed", 1.5f};

    static std::vector<std::vector<std::string>> Entries(const ScriptValue& inArg, const char* key,
                                                         std::size_t partCount) {
        std::vector<std::vector<std::string>> entries;
        for (const std::string& entry : Text::Split(Convert(inArg, key, ""), ',')) {
            if (entry.empty()) continue;
            entries.push_back(Text::Split(entry, ':'));
            if (entries.back().size() < partCount)
                throw std::runtime_error(Text::Format("{0}: {1} has not {2} parts", key, entry, partCount));
        }
        return entries;
    }

    void TakeBox() {
        PopupManager& popups = PopupManager::Instance();
        if (const auto open = popups.GetPopup<PopupTalkBox>()) {
            if (open->IsReady()) Say(*open);
            return;
        }
        const PopupTalkBox::OpenedCallback onOpened = [self = Ref(this)](PopupTalkBox& box) {
            if (self && !self->_isCutOff) self->Say(box);
            else box.Exit();
        };
        popups.Show<PopupTalkBox>({{PopupTalkBox::EParam::C_OPENED_CALLBACK, onOpened}});
        _talkBox = popups.GetPopup<PopupTalkBox>();
        _hasBox = true;
    }

    void Say(PopupTalkBox& box) {
        _talkBox = &box;
        _hasBox = true;
        box.OnEndDialogue.Add(*this, &TalkBox::OnComplete);
        box.PlayScript(_characters, _backgrounds, _actorName, _subtitle, _contentsName, _soundName, _delayTime,
                       _scriptSpeed);
    }

    std::string _contentsName, _actorName, _soundName, _subtitle;
    float _delayTime = 0, _scriptSpeed = 0;
    PopupTalkBox::Characters _characters;
    PopupTalkBox::Backgrounds _backgrounds;

    Ref<PopupTalkBox> _talkBox;
    bool _hasBox = false;
    bool _isCutOff = false;  // it is not to be said any more when its box has opened
};

[[maybe_unused]] const bool isTalkBoxKnown = BaseScriptEventData::AddKind<TalkBox>("TalkBox");

}  // namespace
}  // namespace ScriptEventData

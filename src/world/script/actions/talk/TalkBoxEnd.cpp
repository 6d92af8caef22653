#include "ui/popup/PopupManager.h"
#include "world/script/BaseScriptEventData.h"
#include "world/talk/PopupTalkBox.h"

namespace ScriptEventData {
namespace {

// Closes the talk box, and waits until it has gone.
class TalkBoxEnd : public BaseScriptEventData {
public:
    void Parse(const ScriptValue&) override {}
    std::vector<std::string> GetParams() const override { return {}; }

    void Play() override {
        _talkBox = PopupManager::Instance().GetPopup<PopupTalkBox>();
        Update(0);
    }

    // A box that is still opening is closed once it is open.
    void Update(float) override {
        if (!_talkBox) return OnComplete();
        if (!_talkBox->IsReady()) return;
        _talkBox->SetParam(PopupTalkBox::EParam::C_CLOSED_CALLBACK, std::function<void()>(Completion()));
        _talkBox->SkipScript();
        _talkBox->Exit();
    }

    void Skip() override { Play(); }

private:
    Ref<PopupTalkBox> _talkBox;
};

[[maybe_unused]] const bool isTalkBoxEndKnown = BaseScriptEventData::AddKind<TalkBoxEnd>("TalkBoxEnd");

}  // namespace
}  // namespace ScriptEventData

#pragma once

#include <functional>
#include <string>

#include "core/listeners/Handlers.h"
#include "engine/values/EnumNames.h"
#include "engine/values/OrderedMap.h"
#include "ui/popup/I_IgnoreCharaterVisiblity.h"
#include "ui/popup/QorPopup.h"

class Button;
class Label;
class RectTransform;
class TalkPortraits;
class AudioSource;

// Characters talk, line by line. It stays open between lines, until Exit.
// For each line the portraits and pictures take their places, then its text is typed page by page.
class PopupTalkBox : public QorPopup, public I_IgnoreCharaterVisiblity {
public:
    enum class EParam {
        C_OPENED_CALLBACK,  // an OpenedCallback
        C_CLOSED_CALLBACK,  // a std::function<void()>
        B_SHOW_BLACK_BG,
        TALK_BUBBLE_SIZE,
        S_SORTING_LAYER
    };
    enum class EDirection { LEFT, RIGHT, CENTER };
    using OpenedCallback = std::function<void(PopupTalkBox&)>;

    struct CharacterInfo {
        std::string CharacterName, AnimationName;
        bool Focusing = false;
        int PoistionIndex = 0;  // 0 to 4 on the left, 5 to 9 on the right
    };
    struct CharacterBGInfo {
        std::string SpriteName;
        EDirection Direction = EDirection::LEFT;
    };
    using Characters = OrderedMap<std::string, CharacterInfo>;
    using Backgrounds = OrderedMap<EDirection, CharacterBGInfo>;

    // The speaker is one of the characters, or the text key of a name. The delay is the line's least time in seconds.
    void PlayScript(const Characters& inCharacterInfos, const Backgrounds& inCharacterBGInfos,
                    const std::string& inTalkCharacterName, const std::string& inSubTitle,
                    const std::string& inContents, const std::string& inSoundName, float inDelayTime,
                    float inScriptSpeed);
    void Say(const std::string& character, const std::string& textKey, const std::string& voice);  // alone, on the left
    Handlers<> OnEndDialogue;

    bool IsReady() const { return !IsAnimating() && !_isExiting; }  // it has opened, and Exit has not been called
    void SkipScript();                                              // stops the line's voice
    void OnNextBtnClicked();
    Ref<Transform> GetCharacterIndexPos(int index) const;  // where a portrait of this place stands

    void Exit() override;  // everybody leaves first
    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;
    std::vector<std::string> RequiredCalls(std::string_view state) const override;

protected:
    void Awake() override;
    void Update() override;
    void PrevOpen() override;
    void PostOpen() override;
    void PrevClose() override {}
    void LastClose() override;

private:
    static constexpr float SECONDS_A_LETTER = 0.05f;  // at speed 1
    static constexpr double SECONDS_TO_FADE = 0.1;
    static constexpr int TALK_BOX_SORTING_ORDER = 40;  // above the popup's own, and above all portraits

    Routine Co_Line(double secondsToSettle, std::string speaker, std::string subTitle);
    void FadeBubble();
    Routine CalcContentsText();
    void FinishPage();
    void ShowNext();
    void End();
    Routine Co_Exit();
    static bool IsFastForward();

    Ref<TalkPortraits> _portraits;
    Ref<Canvas> _talkBox;
    Ref<CanvasGroup> uiGroup;
    Ref<GameObject> _group, _next;
    Ref<RectTransform> _talkBubble;
    Ref<Label> _textTitle, _textSubTitle, _txtContents;
    std::vector<Ref<GameObject>> _tails;  // to the left and to the right

    std::string _currentString, _remainString;  // this page, and those after it
    Ref<AudioSource> _talkSound;
    RoutineHandle _typing;
    float _delayTime = 0;  // seconds that the line must still last
    float _scirptSpeed = 1;
    bool _isLeft = true;
    enum class EState { PREPARING, TYPING, PAGE_SHOWN, WAITING, ENDED } _state = EState::ENDED;
    bool _isExiting = false;
};

constexpr EnumNames NamesOf(PopupTalkBox::EDirection) { return MembersOf<PopupTalkBox::EDirection>(); }

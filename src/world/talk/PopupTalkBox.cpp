#include "world/talk/PopupTalkBox.h"

#include "core/ExtensionMethod.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Character.h"
#include "engine/Time.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasGroup.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/sound/AudioSource.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "ui/BalancedLines.h"
#include "ui/popup/PopupManager.h"
#include "world/script/MissionScriptEventManager.h"
#include "world/talk/MessageFastForward.h"
#include "world/talk/TalkPortraits.h"

COMPONENT(PopupTalkBox);

void PopupTalkBox::Describe(Fields& field) {
    QorPopup::Describe(field);
    field("Portraits", _portraits);
    field("TalkBox", _talkBox);
    FIELDS(field, uiGroup);
    field("Body", _group);
    field("Next", _next);
    field("Bubble", _talkBubble);
    field("TXT_title", _textTitle);
    field("TXT_subTitle", _textSubTitle);
    field("TXT_contents", _txtContents);
    field("Tail", _tails);
}

// Opening

void PopupTalkBox::Awake() {
    QorPopup::Awake();
    MessageBroker::Subscribe<MessageFastForward>(*this, [this](const MessageFastForward& message) {
        if (message.IsFastForward) OnNextBtnClicked();
    });
}

void PopupTalkBox::PrevOpen() {
    const std::string layer = GetParam<std::string>(EParam::S_SORTING_LAYER);
    if (!ExtensionMethod::IsNullOrEmpty(layer)) SetSortingLayerName(layer);
    _group->SetActive(false);
    QorPopup::PrevOpen();
    _talkBox->SetSortingLayer(sortingLayerName());
    _talkBox->sortingOrder = sortingOrder() + TALK_BOX_SORTING_ORDER;
    if (HasParam(EParam::B_SHOW_BLACK_BG)) ShowDimmedImage(GetParam<bool>(EParam::B_SHOW_BLACK_BG));
    if (HasParam(EParam::TALK_BUBBLE_SIZE))
        _talkBubble->SetOffsets(_talkBubble->OffsetMin(),
                                {-GetParam<float>(EParam::TALK_BUBBLE_SIZE), _talkBubble->OffsetMax().y});
}

void PopupTalkBox::PostOpen() {
    QorPopup::PostOpen();
    if (const auto onOpened = GetParam<OpenedCallback>(EParam::C_OPENED_CALLBACK)) onOpened(*this);
}

// The first line may begin inside the opening's last call; its states must not open the popup once more.
std::vector<std::string> PopupTalkBox::RequiredCalls(std::string_view state) const {
    return state.starts_with("Talk") ? std::vector<std::string>() : QorPopup::RequiredCalls(state);
}

Ref<Transform> PopupTalkBox::GetCharacterIndexPos(int index) const { return _portraits->Anchor(index)->transform; }

// A line

void PopupTalkBox::PlayScript(const Characters& inCharacterInfos, const Backgrounds& inCharacterBGInfos,
                              const std::string& inTalkCharacterName, const std::string& inSubTitle,
                              const std::string& inContents, const std::string& inSoundName, float inDelayTime,
                              float inScriptSpeed) {
    if (!ExtensionMethod::IsNullOrEmpty(inSoundName))
        _talkSound = SoundManager::Instance().PlayWithClipAtGroup(inSoundName);
    _delayTime = inDelayTime;
    _scirptSpeed = inScriptSpeed > 0 ? inScriptSpeed : 1;
    _remainString = ProjectExtensions::Locale(inContents);
    const CharacterInfo* portrait = inCharacterInfos.Find(inTalkCharacterName);
    const auto row = portrait ? Statics::Instance().character.Get(portrait->CharacterName) : nullptr;
    const std::string speaker = ProjectExtensions::Locale(row ? row->name : inTalkCharacterName);
    _isLeft = !portrait || TalkPortraits::IsLeft(portrait->PoistionIndex);

    _state = EState::PREPARING;
    Tween::Kill(*_txtContents);
    _typing.Stop();
    if (_group->IsActiveSelf()) FadeBubble();  // one that was cut short
    const double secondsToSettle = _portraits->Show(inCharacterInfos, inCharacterBGInfos);
    _typing = StartRoutine(Co_Line(secondsToSettle, speaker, inSubTitle));
}

void PopupTalkBox::Say(const std::string& character, const std::string& textKey, const std::string& voice) {
    Characters cast;
    cast.Set(character, {.CharacterName = character, .AnimationName = "talk1", .Focusing = true});
    PlayScript(cast, {}, character, "", textKey, voice, 0, 1);
}

// The last line's bubble keeps its speaker until it has gone.
Routine PopupTalkBox::Co_Line(double secondsToSettle, std::string speaker, std::string subTitle) {
    if (secondsToSettle > 0) co_await Seconds(secondsToSettle);
    co_await Until([this] { return !_group->IsActiveSelf(); });
    _textTitle->SetText(speaker);
    _textSubTitle->SetText(subTitle);
    _tails[0]->SetActive(_isLeft);
    _tails[1]->SetActive(!_isLeft);
    co_await CalcContentsText();
}

void PopupTalkBox::FadeBubble() {
    const auto bubble = _group->GetComponent<CanvasGroup>();
    Tween::Kill(*bubble);
    Tween::Fade(*bubble, 0, SECONDS_TO_FADE).OnComplete([this] { _group->SetActive(false); });
}

Routine PopupTalkBox::CalcContentsText() {
    const bool isFurtherPage = _group->IsActiveSelf();
    Tween::Kill(*_group->GetComponent<CanvasGroup>());
    _state = EState::PREPARING;
    uiGroup->interactable = false;
    _txtContents->SetText("");
    _next->SetActive(false);
    _group->SetActive(true);
    const auto animator = GetComponent<Animator>();
    animator->Play(Text::Format("Talk{0}{1}", _isLeft ? "Left" : "Right", isFurtherPage ? "Again" : ""));
    co_await Until([animator] { return !animator->IsPlaying(); });
    uiGroup->interactable = true;

    _txtContents->SetText(_remainString);
    const int fitting = _txtContents->FittingLength();
    _currentString = Text::Cut(_remainString, 0, fitting);
    _remainString = Text::Trim(Text::Cut(_remainString, fitting));
    if (_remainString.empty()) {
        SetBalancedText(*_txtContents, _currentString);
        _currentString = _txtContents->GetText();
    }
    _txtContents->SetText("");
    _state = EState::TYPING;
    Tween::Write(*_txtContents, _currentString, float(fitting) * SECONDS_A_LETTER / _scirptSpeed).OnComplete([this] {
        ShowNext();
    });
    SoundManager::Instance().PlaySFX("UI_Character_Talk");
}

void PopupTalkBox::OnButtonEvent(Button&) { OnNextBtnClicked(); }

void PopupTalkBox::OnNextBtnClicked() {
    if (_state != EState::PAGE_SHOWN && (_state != EState::TYPING || IsFastForward())) return;
    SoundManager::Instance().PlaySFX("UI_Next");
    ShowNext();
}

void PopupTalkBox::ShowNext() {
    if (_state == EState::TYPING) {
        FinishPage();
        if (!IsFastForward()) return;
    }
    if (!_remainString.empty()) {
        _typing = StartRoutine(CalcContentsText());
        return;
    }
    _state = EState::WAITING;
    _next->SetActive(false);
    if (_delayTime <= 0) End();
}

void PopupTalkBox::FinishPage() {
    Tween::Kill(*_txtContents);
    _txtContents->SetText(_currentString);
    _next->SetActive(true);
    if (const auto marker = _next->GetComponent<Animator>()) marker->Play("bob");
    _state = EState::PAGE_SHOWN;
}

void PopupTalkBox::Update() {
    if (_delayTime > 0) _delayTime -= float(Time::delta);
    if (_state == EState::WAITING && _delayTime <= 0) End();
}

void PopupTalkBox::End() {
    FadeBubble();
    _state = EState::ENDED;
    OnEndDialogue.Raise();
}

void PopupTalkBox::SkipScript() {
    if (_talkSound) _talkSound->Stop();
}

bool PopupTalkBox::IsFastForward() { return MissionScriptEventManager::Instance().IsFastForward(); }

// Closing

// Whoever waits for a line that is cut short, by the back key say, still hears of its end.
void PopupTalkBox::Exit() {
    if (std::exchange(_isExiting, true)) return;
    _typing.Stop();
    Tween::Kill(*_txtContents);
    if (_state != EState::ENDED) End();
    if (IsActiveAndEnabled()) StartRoutine(Co_Exit());
    else QorPopup::Exit();
}

Routine PopupTalkBox::Co_Exit() {
    if (const double seconds = _portraits->Show({}, {}); seconds > 0) co_await Seconds(seconds);
    QorPopup::Exit();
}

// One tap too many was meant for the talk, and not for the button that lay below it.
static void LetRest(const Ref<QorPopup>& below) {
    constexpr float REST = 0.5f;  // seconds
    const auto controls = below->Bg()->GetComponent<CanvasGroup>();
    if (below->IsAnimating() || !controls) return;
    controls->interactable = false;
    below->Invoke(REST, [below, controls] { controls->interactable = !below->IsAnimating(); });
}

void PopupTalkBox::LastClose() {
    const auto below = popupManager && popupManager->topPopup() == this ? popupManager->secondPopup() : nullptr;
    if (below) LetRest(below);
    QorPopup::LastClose();
    if (const auto onClosed = GetParam<std::function<void()>>(EParam::C_CLOSED_CALLBACK)) onClosed();
}

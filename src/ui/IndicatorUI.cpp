#include "ui/IndicatorUI.h"

#include <algorithm>

#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

COMPONENT(IndicatorUI);

void IndicatorUI::Describe(Fields& field) { FIELDS(field, TXT_content, IMG_icon, RT_base, _animator, _speaker); }

void IndicatorUI::CreateInstance() {
    if (_instance) return _instance->gameObject->SetActive(true);
    Template::LoadFor<IndicatorUI>("Prefabs/Indicator/IndicatorUI")->Instantiate<IndicatorUI>();
}

void IndicatorUI::Awake() {
    if (!_instance) _instance = this;
    gameObject->KeepAcrossScenes();
}

void IndicatorUI::Show(IndicatorText key, const Values& param, float seconds, float shift) {
    Show(ProjectExtensions::Locale(NameOf(key)), param, seconds, shift);
}

void IndicatorUI::Show(std::string text, const Values& param, float seconds, float shift) {
    static constexpr std::pair<IndicatorParam, const char*> MARKERS[] = {
        {IndicatorParam::user_name, "[user_name]"},   {IndicatorParam::item_name, "[item_name]"},
        {IndicatorParam::item_count, "[item_count]"}, {IndicatorParam::user_count, "[user_count]"},
        {IndicatorParam::title, "[title]"},           {IndicatorParam::desc, "[desc]"}};
    for (const auto& [member, marker] : MARKERS)
        if (const std::string* value = param.Find(member))
            text = Text::Replace(text, marker, ProjectExtensions::Locale(*value));
    CreateInstance();
    _instance->Say(text, seconds, shift);
}

// It is as wide in Korean as in English for what takes as long to read.
static float SecondsToRead(float width) {
    constexpr float SHORTEST = 2, NOTICING = 1, UNITS_A_SECOND = 200;
    return std::max(SHORTEST, NOTICING + width / UNITS_A_SECOND);
}

// How far below its usual place a toast of this height rests, so that it lies neither on the title of the popup, nor on
// its tabs or what the player writes there.
static float ShiftBelowTitle(const QorPopup& popup, const Transform& canvas, float height) {
    constexpr float PLACE = 224, GAP = 4;  // where the animation leaves it
    std::vector<Ref<GameObject>> parts;
    if (const Transform* title = popup.Bg()->transform->Find("OBJ_title")) parts.push_back(title->gameObject);
    for (const auto& field : popup.gameObject->GetComponentsInChildren<InputField>())
        parts.push_back(field->gameObject);
    for (const auto& button : popup.gameObject->GetComponentsInChildren<Button>())
        if (button->gameObject->name.starts_with("BTN_tab_")) parts.push_back(button->gameObject);
    float shift = 0;
    for (const auto& part : parts) {
        if (!part->IsActive()) continue;
        const Rect area = part->GetComponent<RectTransform>()->WorldRect();
        const float bottom = canvas.LocalPoint({area.x, area.y}).y, top = canvas.LocalPoint({area.x, area.Top()}).y;
        const bool liesOnIt = bottom < PLACE + shift + height / 2 && top > PLACE + shift - height / 2;
        if (liesOnIt) shift = bottom - GAP - height / 2 - PLACE;
    }
    return shift;
}

void IndicatorUI::Say(const std::string& text, float seconds, float shift) {
    StopAllRoutines();
    const Ref<QorPopup> popup = PopupManager::Instance().topPopup();
    // Each scene has a camera of its own, and some popups lie above all that one shows.
    GetComponent<Canvas>()->SetCamera(popup ? popup->viewCamera() : PopupManager::DrawingCamera());
    _speaker->Clear();
    _speaker->Play("idle1");
    TXT_content->SetText(text);
    const float width = TXT_content->PreferredSize().x;
    _waitingSec = std::max(seconds, SecondsToRead(width));
    RT_base->SetSize({width + MARGINS, HEIGHT});
    const bool isForPopup = popup && shift != TO_LOWER_EDGE;
    RT_base->SetAnchoredPosition({0, isForPopup ? ShiftBelowTitle(*popup, *transform, HEIGHT) : shift});
    _animator->Play("show");
}

// The states

bool IndicatorUI::OnAnimationCall(std::string_view operation, const std::string&) {
    if (operation == "OnSpeakerAnimationPlay") OnSpeakerAnimationPlay();
    else if (operation == "OnWait") OnWait();
    else return false;
    return true;
}

std::vector<std::string> IndicatorUI::RequiredCalls(std::string_view state) const {
    if (state == "show") return {"OnWait"};
    return {};
}

void IndicatorUI::OnSpeakerAnimationPlay() {
    _speaker->OnComplete(*this, [this](const std::string&) { _speaker->Play("idle1"); });
    _speaker->Play("start1");
}

void IndicatorUI::OnWait() { StartRoutine(Co_Wait()); }

Routine IndicatorUI::Co_Wait() {
    for (double waited = Time::delta; waited < _waitingSec; waited += Time::delta) co_await NextFrame();
    _animator->Play("hide");
}

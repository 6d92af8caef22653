#include "ui/IndicatorUI.h"

#include "engine/Time.h"
#include "engine/drawing/Camera.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupManager.h"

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

void IndicatorUI::Show(IndicatorText key, const Values& param, float seconds) {
    Show(ProjectExtensions::Locale(NameOf(key)), param, seconds);
}

void IndicatorUI::Show(std::string text, const Values& param, float seconds) {
    static constexpr std::pair<IndicatorParam, const char*> MARKERS[] = {
        {IndicatorParam::user_name, "[user_name]"},   {IndicatorParam::item_name, "[item_name]"},
        {IndicatorParam::item_count, "[item_count]"}, {IndicatorParam::user_count, "[user_count]"},
        {IndicatorParam::title, "[title]"},           {IndicatorParam::desc, "[desc]"}};
    for (const auto& [member, marker] : MARKERS)
        if (const std::string* value = param.Find(member))
            text = Text::Replace(text, marker, ProjectExtensions::Locale(*value));
    CreateInstance();
    _instance->Say(text, seconds);
}

void IndicatorUI::Say(const std::string& text, float seconds) {
    StopAllRoutines();
    _waitingSec = seconds;
    GetComponent<Canvas>()->SetCamera(PopupManager::DrawingCamera());  // each scene has its own
    _speaker->Clear();
    _speaker->Play("idle1");
    TXT_content->SetText(text);
    RT_base->SetSize({TXT_content->PreferredSize().x + MARGINS, HEIGHT});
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

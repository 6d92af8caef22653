/*
 * Asks for an age or a birthday, depending on the table's input style, and passes the answer to
 * the callback given to SetView. Each edit runs CheckInput, which enables the OK button while
 * IsAvailableInputValues accepts the fields; a click checks them once more before answering.
 * Meanwhile, selecting a field starts Co_Move, which lifts the whole view above the on-screen
 * keyboard, and the end of editing puts it back at the position noted in Start.
 */
#include "account/agegate/AgeGate_InputView.h"

#include "account/agegate/AgeGateExtention.h"
#include "account/agegate/AgeGateManager.h"
#include "account/agegate/AgeGateUI_IndexableColors.h"
#include "account/agegate/AgeGateUI_InputField.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Button.h"
#include "engine/interface/LayoutGroup.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/platform/ScreenKeyboard.h"
#include "engine/values/Fields.h"

COMPONENT(AgeGate_InputView);

void AgeGate_InputView::Describe(Fields& field) {
    FIELDS(field, IV_TXT_Message, IV_TXT_CaptionMan, IV_TXT_CaptionAge, IV_TXT_CaptionYear, IV_TXT_CaptionMonth,
           IV_TXT_CaptionDay, IV_TXT_BtnOkCaption, IV_BTN_X, IV_BTN_Ok, IV_OBJ_Style1, IV_OBJ_Style2, IV_ICS_BtnOk,
           IV_ICS_BtnOkCaption, IV_INP_Age, IV_INP_Year, IV_INP_Month, IV_INP_Day, _inputFields);
}

void AgeGate_InputView::Awake() {
    IV_BTN_X->onClick = [this] { Refuse(); };
    IV_BTN_Ok->onClick = [this] { OnClickBtnOk(); };
    for (const auto& field : _inputFields) Listen(*field);

    const AgeGateManager& gate = AgeGateManager::Instance();
    IV_TXT_CaptionMan->SetText(gate.GetLocale("POPUP_INPUT_CAPTION_MAN"));
    IV_TXT_CaptionAge->SetText(gate.GetLocale("POPUP_INPUT_CAPTION_AGE"));
    IV_TXT_CaptionYear->SetText(gate.GetLocale("POPUP_INPUT_CAPTION_YEAR"));
    IV_TXT_CaptionMonth->SetText(gate.GetLocale("POPUP_INPUT_CAPTION_MONTH"));
    IV_TXT_CaptionDay->SetText(gate.GetLocale("POPUP_INPUT_CAPTION_DAY"));
    IV_TXT_BtnOkCaption->SetText(gate.GetLocale("POPUP_INPUT_CAPTION_BTN_OK"));
}

void AgeGate_InputView::Listen(AgeGateUI_InputField& field) {
    field.onStartEdit = [this, edited = Ref(&field)] {
        // One move runs at a time, so going from field to field leaves just the latest one waiting
        // for the keyboard.
        _moveCo.Stop();
        _moveCo = StartRoutine(Co_Move(edited));
    };
    field.onChange = [this](const std::string&) { CheckInput(); };  // at a real keyboard nobody ends the editing
    field.onEnd = [this](const std::string&) {
        CheckInput();
        MoveToOrgPos();
    };
}

void AgeGate_InputView::Start() { _orgPos = transform->Position(); }

void AgeGate_InputView::SetView(Ref<Camera> camera, Done doneCallback) {
    _camera = camera;
    _doneCallback = std::move(doneCallback);
    SetOkButtonInteractable(false);
    for (const auto& field : {IV_INP_Age, IV_INP_Year, IV_INP_Month, IV_INP_Day}) field->SetText("");

    using enum AgeGateManager::EAgeInputStyle;
    const AgeGateManager& gate = AgeGateManager::Instance();
    const auto style = gate.AgeInputStyle();
    // A missing row gives None and ends here too. The callback is then called from within SetView,
    // so the caller must be ready for an answer before SetView returns.
    if (style != Age && style != BirthDay) {
        Log::Warning(Text::Format("[AgeGate_InputView.SetView] Invalid AgeInputStyle. {0}", style));
        return Refuse();
    }
    const char* question = style == Age ? "POPUP_INPUT_MESSAGE_STYLE_1" : "POPUP_INPUT_MESSAGE_STYLE_2";
    IV_TXT_Message->SetText(Text::Replace(gate.GetLocale(question), "[reason]", gate.Reason()));
    IV_TXT_CaptionMan->gameObject->SetActive(gate.Regulation() == AgeGateManager::ERegulation::KR);
    IV_OBJ_Style1->SetActive(style == Age);
    IV_OBJ_Style2->SetActive(style == BirthDay);
    if (style == Age) StartRoutine(Co_UpdateHorizontal());
}

Routine AgeGate_InputView::Co_UpdateHorizontal() {
    co_await NextFrame();
    IV_OBJ_Style1->GetComponent<LayoutGroup>()->spacing.x = ROW_SPACING;
}

bool AgeGate_InputView::OnBackButton() {
    Refuse();
    return true;
}

void AgeGate_InputView::Refuse() {
    // A refusal carries no usable values: -1 for the age and no birthday.
    if (_doneCallback) _doneCallback(false, -1, std::nullopt);
}

// The answer

void AgeGate_InputView::OnClickBtnOk() {
    int age;
    std::optional<DateTime> birthDay;
    // The values are read again here because the limits depend on the clock and the table, and may
    // have changed since the last edit.
    if (!IsAvailableInputValues(age, birthDay)) return SetOkButtonInteractable(false);
    if (_doneCallback) _doneCallback(true, age, birthDay);
}

// Clears both results first, so callers may pass an uninitialised age. On success exactly one is
// filled, the one that belongs to the input style; any other style gives false.
bool AgeGate_InputView::IsAvailableInputValues(int& age, std::optional<DateTime>& birthDay) const {
    age = -1;
    birthDay.reset();
    const auto row = Statics::Instance().age_gate.Get("MAX_AGE");
    const int maxAge = row ? Text::ParseInt(row->value).value_or(USUAL_MAX_AGE) : USUAL_MAX_AGE;
    const auto numberIn = [](const Ref<AgeGateUI_InputField>& field) {
        return AgeGateExtention::ToInt(field->GetText());
    };

    const auto style = AgeGateManager::Instance().AgeInputStyle();
    if (style == AgeGateManager::EAgeInputStyle::Age) {
        if (const int written = numberIn(IV_INP_Age); written >= 1 && written <= maxAge) age = written;
    } else if (style == AgeGateManager::EAgeInputStyle::BirthDay) {
        const DateTime now = AgeGateManager::Now();
        const auto date = AgeGateManager::DateOf(numberIn(IV_INP_Year), numberIn(IV_INP_Month), numberIn(IV_INP_Day));
        // With a maxAge of 100 in 2021, birth years from 1921 to 2020 pass. The year test alone
        // would admit someone born on 31 December a day later, so LEAST_DAYS_OF_LIFE must have
        // gone by as well.
        if (date && now.Year() - date->Year() <= maxAge && date->Year() < now.Year() &&
            date->AddDays(LEAST_DAYS_OF_LIFE) <= now)
            birthDay = date;
    }
    return age > 0 || birthDay;
}

void AgeGate_InputView::CheckInput() {
    int age;
    std::optional<DateTime> birthDay;
    SetOkButtonInteractable(IsAvailableInputValues(age, birthDay));
}

// Colour 0 stands for disabled and 1 for enabled, so both colour lists need two entries;
// SetColorIndex ignores an index beyond the list.
void AgeGate_InputView::SetOkButtonInteractable(bool isInteractable) {
    IV_BTN_Ok->interactable = isInteractable;
    IV_ICS_BtnOk->SetColorIndex(isInteractable ? 1 : 0);
    IV_ICS_BtnOkCaption->SetColorIndex(isInteractable ? 1 : 0);
}

// The keyboard

Routine AgeGate_InputView::Co_Move(Ref<AgeGateUI_InputField> inputField) {
    const float leastHeight = float(Screen::Height()) * LEAST_KEYBOARD_SHARE;
    float keyboardHeight = 0;
    for (int restingFrames = 0;; co_await NextFrame()) {
        const float before = std::exchange(keyboardHeight, ScreenKeyboard::GetKeyboardHeight());
        // The keyboard slides in, so its height is trusted after it has stayed the same for
        // FRAMES_UNTIL_KEYBOARD_RESTS frames in a row. A change, or a height below the least share
        // of the screen, starts the count again. There is no time limit: without a keyboard this
        // goes on waiting.
        restingFrames = keyboardHeight < leastHeight || keyboardHeight != before ? 0 : restingFrames + 1;
        if (restingFrames < FRAMES_UNTIL_KEYBOARD_RESTS) continue;
        if (ScreenKeyboard::IsVisible()) break;
        restingFrames = 0;
    }

    // The lift is how far the field lies below the line it should reach. If keyboard, decor and
    // gap come to 900 pixels and the field is at 600, it is 300; a field at 950 gives -50, and the
    // view stays where it is.
    const float lift = keyboardHeight + ScreenKeyboard::GetDecorHeight() + PIXELS_ABOVE_KEYBOARD -
                       ScreenHeightOf(inputField->transform->Position());
    if (lift <= 0) co_return;
    const Vector2 onScreen(0, ScreenHeightOf(_orgPos) + lift);
    // Heights are reckoned in screen pixels and turned back into world units here. Without a
    // camera the two are taken to be the same, as in ScreenHeightOf.
    const float y = _camera ? _camera->ScreenToWorld(onScreen).y : onScreen.y;
    co_await NextFrame();
    transform->SetPosition({_orgPos.x, y, _orgPos.z});
    _isMoved = true;
}

void AgeGate_InputView::MoveToOrgPos() {
    // Ending an edit that caused no move leaves the position alone, and clearing the flag makes a
    // second call do nothing.
    if (!std::exchange(_isMoved, false)) return;
    Log::Info("[AgeGate] Called MoveToOrgPos");
    _moveCo.Stop();
    transform->SetPosition(_orgPos);
}

float AgeGate_InputView::ScreenHeightOf(Vector3 world) const {
    return _camera ? _camera->WorldToScreen(world).y : world.y;
}

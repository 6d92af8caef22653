#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "account/agegate/AgeGate_BaseView.h"
#include "engine/Math.h"
#include "engine/values/DateTime.h"

class AgeGateUI_IndexableColors;
class AgeGateUI_InputField;
class Button;
class Camera;
class Label;

// The page on which the player writes their age or their date of birth; the row INPUT_STYLE says which.
class AgeGate_InputView : public AgeGate_BaseView {
public:
    // An answer has either an age or, with the age -1, a birthday.
    using Done = std::function<void(bool isOk, int age, std::optional<DateTime> birthDay)>;

    void SetView(Ref<Camera> camera, Done doneCallback);  // no camera for a canvas that lies over everything

    bool OnBackButton() override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Start() override;

private:
    static constexpr int USUAL_MAX_AGE = 99, LEAST_DAYS_OF_LIFE = 365;
    static constexpr float ROW_SPACING = 11;
    static constexpr float LEAST_KEYBOARD_SHARE = 0.333f;  // of the screen's height; a lower one is still sliding in
    static constexpr float PIXELS_ABOVE_KEYBOARD = 20;
    static constexpr int FRAMES_UNTIL_KEYBOARD_RESTS = 15;

    void Listen(AgeGateUI_InputField& field);
    Routine Co_UpdateHorizontal();
    void Refuse();

    void OnClickBtnOk();
    bool IsAvailableInputValues(int& age, std::optional<DateTime>& birthDay) const;
    void CheckInput();
    void SetOkButtonInteractable(bool isInteractable);

    // A keyboard on the screen must not cover the field that is being written.
    Routine Co_Move(Ref<AgeGateUI_InputField> inputField);
    void MoveToOrgPos();
    float ScreenHeightOf(Vector3 world) const;

    Ref<Label> IV_TXT_Message, IV_TXT_CaptionMan, IV_TXT_CaptionAge;
    Ref<Label> IV_TXT_CaptionYear, IV_TXT_CaptionMonth, IV_TXT_CaptionDay, IV_TXT_BtnOkCaption;
    Ref<Button> IV_BTN_X, IV_BTN_Ok;
    Ref<GameObject> IV_OBJ_Style1, IV_OBJ_Style2;                      // for an age, for a date
    Ref<AgeGateUI_IndexableColors> IV_ICS_BtnOk, IV_ICS_BtnOkCaption;  // 0 shut, 1 open
    Ref<AgeGateUI_InputField> IV_INP_Age, IV_INP_Year, IV_INP_Month, IV_INP_Day;
    std::vector<Ref<AgeGateUI_InputField>> _inputFields;

    Done _doneCallback;
    Ref<Camera> _camera;
    bool _isMoved = false;
    RoutineHandle _moveCo;
    Vector3 _orgPos;
};

#pragma once

#include <functional>
#include <optional>
#include <string>

#include "account/agegate/AgeGate_BaseView.h"
#include "engine/Math.h"
#include "engine/values/DateTime.h"
#include "ui/SimpleLoading.h"

class AgeGate_ConfirmView;
class AgeGate_FailAgeDiffView;
class AgeGate_InputView;
class Canvas;
class RectTransform;

// The age gate's popup. It leads through its pages, one at a time, and saves the answer in the player's profile; a
// refusal is saved too, as the age 0. It lies above all other popups and is none of PopupManager's.
class AgeGate_MainView : public AgeGate_BaseView {
public:
    static constexpr float SPINNER_DELAY_SECONDS = 1;

    void SetAnchoredPosition(Vector2 position);
    void Show(std::function<void(bool isSaved)> doneCallback);  // reports once
    void Hide();                                                // refuses, and doesn't wait for the server

    bool OnBackButton() override;
    void Describe(Fields& field) override;

private:
    void ShowInputView();
    void ShowConfirmView();
    void ShowFailAgeDiffView();
    void ShowOnly(const AgeGate_BaseView* page);

    void OnAnswered(int age, std::optional<DateTime> birthDay);
    void Refuse();
    void SaveAndHide();
    std::optional<std::string> BirthDayText() const;
    void Report(bool isSaved);

    Ref<Canvas> _canvas;
    Ref<RectTransform> _pages;
    Ref<AgeGate_InputView> _inputView;
    Ref<AgeGate_ConfirmView> _confirmView;
    Ref<AgeGate_FailAgeDiffView> _failAgeDiffView;

    std::function<void(bool)> _doneCallback;
    int _age = -1;
    std::optional<DateTime> _birthDay;
    bool _isSaving = false;
    SimpleLoading::Hold _touchesWait;  // for that
};

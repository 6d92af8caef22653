/*
 * Runs the age question from the first page to the saved answer. Show opens the input page,
 * OnAnswered keeps what it brings in _age and _birthDay, and under the regulation KR a player
 * below the basis age must pass the confirm page before SaveAndHide sends both values to the
 * server. The outcome goes through Report, which hands it to the callback given to Show and then
 * forgets that callback.
 */
#include "account/agegate/AgeGate_MainView.h"

#include "account/agegate/AgeGateManager.h"
#include "account/agegate/AgeGate_ConfirmView.h"
#include "account/agegate/AgeGate_FailAgeDiffView.h"
#include "account/agegate/AgeGate_InputView.h"
#include "data/model/ServerModel.h"
#include "engine/Log.h"
#include "engine/interface/Canvas.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "server/Server.h"
#include "ui/SimpleLoading.h"

COMPONENT(AgeGate_MainView);

void AgeGate_MainView::Describe(Fields& field) {
    FIELDS(field, _canvas, _pages, _inputView, _confirmView, _failAgeDiffView);
}

void AgeGate_MainView::SetAnchoredPosition(Vector2 position) { _pages->SetAnchoredPosition(position); }

void AgeGate_MainView::Show(std::function<void(bool)> doneCallback) {
    _age = -1;
    _birthDay.reset();
    // Stored before the check below, because Report takes the callback from this field.
    _doneCallback = std::move(doneCallback);
    if (AgeGateManager::Instance().IsInited()) return ShowInputView();
    Log::Warning(
        "[AgeGate_MainView.Show] AgeGateManager is not initialized. Please initialize to AgeGateManager first.");
    Report(false);
}

void AgeGate_MainView::Hide() {
    if (_isSaving) return;  // a refusal would overwrite the answer that is on its way
    // This starts a save that blocks touches. The next two lines lift the block and report at
    // once, so the server's later answer finds no callback left to call.
    Refuse();
    _touchesWait.Release();
    Report(false);
}

bool AgeGate_MainView::OnBackButton() {
    for (AgeGate_BaseView* page :
         std::initializer_list<AgeGate_BaseView*>{_inputView.Get(), _confirmView.Get(), _failAgeDiffView.Get()})
        if (page->IsActiveAndEnabled()) return page->OnBackButton();
    return false;
}

// The pages

void AgeGate_MainView::ShowInputView() {
    ShowOnly(_inputView.Get());
    _inputView->SetView(_canvas->GetCamera(), [this](bool isOk, int age, std::optional<DateTime> birthDay) {
        if (isOk) OnAnswered(age, birthDay);
        else Refuse();
    });
}

void AgeGate_MainView::OnAnswered(int age, std::optional<DateTime> birthDay) {
    _birthDay = birthDay;
    // A birthday comes with the age -1, so the age has to be worked out before it is compared
    // below.
    _age = birthDay ? AgeGateManager::CalcAge(*birthDay) : age;
    const AgeGateManager& gate = AgeGateManager::Instance();
    // If the basis age were 14, an age of 13 would go to the confirm page and 14 would be saved
    // directly.
    if (gate.Regulation() == AgeGateManager::ERegulation::KR && _age < gate.BasisAge()) ShowConfirmView();
    else SaveAndHide();
}

void AgeGate_MainView::ShowConfirmView() {
    ShowOnly(_confirmView.Get());
    _confirmView->SetView(_age, [this](AgeGate_ConfirmView::ECloseResult result) {
        switch (result) {
            using enum AgeGate_ConfirmView::ECloseResult;
            case Unsuccessful: return Refuse();
            case Passed: return SaveAndHide();
            case FailAgeDiff: return ShowFailAgeDiffView();
        }
    });
}

void AgeGate_MainView::ShowFailAgeDiffView() {
    ShowOnly(_failAgeDiffView.Get());
    // Closing this page leads back to the confirm page with the same _age, so the player can try
    // again or give up.
    _failAgeDiffView->SetView([this] { ShowConfirmView(); });
}

void AgeGate_MainView::ShowOnly(const AgeGate_BaseView* page) {
    _inputView->gameObject->SetActive(page == _inputView.Get());
    _confirmView->gameObject->SetActive(page == _confirmView.Get());
    _failAgeDiffView->gameObject->SetActive(page == _failAgeDiffView.Get());
    if (const auto animator = page->GetComponent<Animator>()) animator->Play("Open");
}

// Saving

void AgeGate_MainView::Refuse() {
    // With -1 and no birthday, SaveAndHide sends the age 0 and BirthDayText gives nothing.
    _age = -1;
    _birthDay.reset();
    SaveAndHide();
}

void AgeGate_MainView::SaveAndHide() {
    if (!ServerModel::Instance().user_profile) return Report(false);
    _isSaving = true;
    gameObject->SetActive(false);  // or it would cover an alert about the network
    _touchesWait = SimpleLoading::Show(SPINNER_DELAY_SECONDS);
    const auto onSaved = WhileThere(*this, [this](bool isSuccess) {
        _touchesWait.Release();
        Report(isSuccess);
    });
    Server::Instance().userProfile_update_age(onSaved, std::max(_age, 0), BirthDayText(), false);
}

// One who has only told their age has their birthday today.
std::optional<std::string> AgeGate_MainView::BirthDayText() const {
    constexpr const char* FORM = "{0:0000}{1:00}{2:00}";
    if (_birthDay) return Text::Format(FORM, _birthDay->Year(), _birthDay->Month(), _birthDay->Day());
    if (_age < 1) return std::nullopt;
    const DateTime today = AgeGateManager::Now();
    // The year reached by subtracting the age may have no 29 February. The age 21 told on 29
    // February 2024 gives "20030228".
    const bool isLeapDay = today.Month() == 2 && today.Day() == 29;
    return Text::Format(FORM, today.Year() - _age, today.Month(), isLeapDay ? 28 : today.Day());
}

void AgeGate_MainView::Report(bool isSaved) {
    // The field is emptied before the call, so a second report does nothing and the callback may
    // itself call Show again.
    if (const auto done = std::exchange(_doneCallback, nullptr)) done(isSaved);
}

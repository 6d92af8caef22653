#include "ui/popup/SimplePopup.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Sprite.h"
#include "ui/popup/PopupManager.h"

namespace {

using SimplePopup::Callback;

PopupManager::ClosedCallback AnswerTo(Callback yes, Callback no) {
    return [yes = std::move(yes), no = std::move(no)](const Parameters& param) {
        const Callback& chosen = param.Get<bool>(PopupSimple::RESULT) ? yes : no;
        if (chosen) chosen();
    };
}

// Whoever holds the loading layer may wait for a popup, which then lies above it. So does all that has to close first.
void ShowAboveLoading(Parameters param, PopupManager::ClosedCallback closed) {
    PopupManager& manager = PopupManager::Instance();
    const auto lift = [](QorPopup& popup) { popup.SetViewCamera(nullptr); };
    const auto& open = manager.opendPopupList();
    const auto isAlert = [](const Ref<QorPopup>& popup) { return bool(Cast<PopupSimple>(popup)); };
    const auto before = std::ranges::find_if(open, isAlert);
    if (before == open.end()) return manager.Show<PopupSimple>(std::move(param), std::move(closed), lift);
    std::for_each(before, open.end(), [](const auto& popup) { popup->Lift(); });
    manager.ReserveFirst<PopupSimple>(std::move(param), std::move(closed), lift);
}

void ShowSimplePopup(Parameters param, PopupManager::ClosedCallback closed, bool isLoadingLayer = false) {
    PopupManager& manager = PopupManager::Instance();
    if (isLoadingLayer) ShowAboveLoading(std::move(param), std::move(closed));
    else if (manager.GetPopup<PopupSimple>()) manager.Reserve<PopupSimple>(std::move(param), std::move(closed));
    else manager.Show<PopupSimple>(std::move(param), std::move(closed));
}

}  // namespace

void SimplePopup::Alert(const std::string& text, Callback callback, const std::string& title, bool isLoadingLayer,
                        PopupSimple::ESoundType soundType) {
    Log::Info("[SIMPLE_POPUP_Alert]" + text);
    ShowSimplePopup({{PopupSimple::TEXT, text},
                     {PopupSimple::BUTTON_TYPE, PopupSimple::EButtonType::OK},
                     {PopupSimple::TITLE, title},
                     {PopupSimple::SOUND_TYPE, soundType}},
                    AnswerTo(callback, callback), isLoadingLayer);
}

void SimplePopup::Alert_WithExit(const std::string& text, Callback yesCallback, Callback noCallback,
                                 const std::string& title, bool useBackButton, Ref<Sprite> itemSprite) {
    Log::Info("[SIMPLE_POPUP_Confirm]" + text);
    ShowSimplePopup({{PopupSimple::TEXT, text},
                     {PopupSimple::BUTTON_TYPE, PopupSimple::EButtonType::OK_Exit},
                     {PopupSimple::TITLE, title},
                     {"useBackButton", useBackButton},
                     {"itemImage", itemSprite}},
                    AnswerTo(std::move(yesCallback), std::move(noCallback)));
}

void SimplePopup::Alert_YesNo(const std::string& text, Callback yesCallback, Callback noCallback,
                              const std::string& title, const std::string& yesButtonText,
                              const std::string& noButtonText, bool isLoadingLayer, Ref<Sprite> itemSprite) {
    ShowSimplePopup({{PopupSimple::TEXT, text},
                     {PopupSimple::BUTTON_TYPE, PopupSimple::EButtonType::Yes_No},
                     {PopupSimple::TITLE, title},
                     {PopupSimple::YES, yesButtonText},
                     {PopupSimple::NO, noButtonText},
                     {"itemImage", itemSprite}},
                    AnswerTo(std::move(yesCallback), std::move(noCallback)), isLoadingLayer);
}

void SimplePopup::Ask(const Question& question, std::function<void(EAnswer)> onAnswered) {
    ShowSimplePopup(
        {{PopupSimple::TEXT, question.text},
         {PopupSimple::BUTTON_TYPE, PopupSimple::EButtonType::Yes_No},
         {PopupSimple::TITLE, question.title},
         {PopupSimple::YES, question.yesButtonText},
         {PopupSimple::NO, question.noButtonText},
         {PopupSimple::FOR_GOOD, question.forGood}},
        [onAnswered = std::move(onAnswered)](const Parameters& param) {
            if (!param.Has(PopupSimple::RESULT)) return onAnswered(EAnswer::NONE);
            onAnswered(param.Get<bool>(PopupSimple::RESULT) ? EAnswer::YES : EAnswer::NO);
        },
        question.isLoadingLayer);
}

void SimplePopup::Confirm(const Question& question, Callback forGood) {
    Ask(question, [final = question.forGood, forGood = std::move(forGood)](EAnswer answer) {
        if (answer == final) forGood();
    });
}

void SimplePopup::ConfirmReserved(const std::string& text, Callback yesCallback, Callback noCallback,
                                  const std::string& title, const std::string& yesButtonText,
                                  const std::string& noButtonText) {
    PopupManager::Instance().Reserve<PopupSimple>({{PopupSimple::TEXT, text},
                                                   {PopupSimple::BUTTON_TYPE, PopupSimple::EButtonType::Yes_No},
                                                   {PopupSimple::TITLE, title},
                                                   {PopupSimple::YES, yesButtonText},
                                                   {PopupSimple::NO, noButtonText}},
                                                  AnswerTo(std::move(yesCallback), std::move(noCallback)));
}

#include "stage/popups/PopupInGameExit.h"

#include <algorithm>

#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "events/EventHelper.h"
#include "locale/ProjectExtensions.h"
#include "puzzle/goals/InGameMissionChecker.h"
#include "stage/InGameController.h"
#include "stage/display/LossVeil.h"
#include "stage/popups/GoalRow.h"
#include "stage/records/Attempt.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "ui/popup/FinalButton.h"

using ProjectExtensions::Locale;

COMPONENT(PopupInGameExit);

void PopupInGameExit::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_pibbo, IMG_heart_icon, BTN_close, BTN_quit, BTN_continue, TXT_title, TXT_contents,
           RT_MissionBlocks);
}

void PopupInGameExit::PrevOpen() {
    QorPopup::PrevOpen();
    SetContents();
    FinalButton::Declare(*BTN_quit, [this] { Answer(EParam::RESTART); });
}

void PopupInGameExit::SetContents() {
    const bool isTube = EveryoneTubeManager::it().IsPlaying(), losesHeart = !isTube && Attempt::HasPaidHeart();
    TXT_title->SetText(Locale(isTube ? "POPUP_TEXT_INGAME_EXIT_EVERYONE_TUBE_TITLE" : "POPUP_TEXT_INGAME_EXIT_TITLE"));
    TXT_contents->SetText(Locale(isTube       ? "POPUP_TEXT_INGAME_EXIT_EVERYONE_TUBE_CONTENTS"
                                 : losesHeart ? "POPUP_TEXT_INGAME_EXIT_LOSE_HEART"
                                              : "POPUP_TEXT_INGAME_EXIT_LOSE_COLLECTED"));
    IMG_heart_icon->gameObject->SetActive(losesHeart);
    OBJ_pibbo->SetActive(!losesHeart);

    const auto warns = [this](EventHelper::EventBase* event) { return event->WarnBeforeLeaving(*this); };
    const bool isWarned =
        !isTube && std::ranges::any_of(EventHelper::EventsInOrder(&EventHelper::EventFacts::inStage), warns);
    if (!isWarned) GoalRow::Fill(*RT_MissionBlocks);
}

Ref<GameObject> PopupInGameExit::Warn(const char* templatePath) {
    return Template::Load(templatePath)->Instantiate(RT_MissionBlocks->Parent());
}

void PopupInGameExit::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button || BTN_continue == &button) Answer(EParam::CONTINUE);
}

void PopupInGameExit::Answer(EParam answer) {
    if (IsClosed() || IsAnimating()) return;
    SetParam(RESULT_PARAM_KEY, answer);
    if (answer == EParam::RESTART && InGameController::IsRunning()) {
        InGameController::Instance().MissionChecker()->GiveUp();
        LossVeil::Set(true);
    }
    Close();
}

#include "stage/popups/PopupInGameExit.h"

#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "events/hero/Hero.h"
#include "events/pizza/Pizza.h"
#include "locale/ProjectExtensions.h"
#include "stage/popups/GoalRow.h"
#include "stage/tube/EveryoneTubeManager.h"

using ProjectExtensions::Locale;

COMPONENT(PopupInGameExit);

void PopupInGameExit::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_EventChamsTobble, OBJ_EventPizza, OBJ_pibbo, IMG_heart_icon, IMG_pizzaDron, BTN_close, BTN_quit,
           BTN_continue, TXT_title, TXT_contents, TXT_event_chams_alert, TXT_quit, TXT_continue, RT_MissionBlocks);
}

void PopupInGameExit::PrevOpen() {
    QorPopup::PrevOpen();
    SetContents();
}

void PopupInGameExit::SetContents() {
    const bool isTube = EveryoneTubeManager::it().IsPlaying();
    TXT_title->SetText(Locale(isTube ? "POPUP_TEXT_INGAME_EXIT_EVERYONE_TUBE_TITLE" : "POPUP_TEXT_INGAME_EXIT_TITLE"));
    TXT_contents->SetText(
        Locale(isTube ? "POPUP_TEXT_INGAME_EXIT_EVERYONE_TUBE_CONTENTS" : "POPUP_TEXT_INGAME_EXIT_LOSE_HEART"));
    IMG_heart_icon->gameObject->SetActive(!isTube);
    OBJ_pibbo->SetActive(isTube);
    TXT_quit->SetText(Locale("POPUP_TEXT_INGAME_EXIT_EXIT"));
    TXT_continue->SetText(Locale("POPUP_TEXT_CONTINUE"));

    const bool losesDrone = !isTube && EventHelper::Pizza::It().IsDroneAtStake();
    const bool losesHero = !isTube && !losesDrone && !EventHelper::Hero::It().Get(true, false).empty();
    OBJ_EventPizza->SetActive(losesDrone);
    OBJ_EventChamsTobble->SetActive(losesHero);
    if (losesDrone) IMG_pizzaDron->sprite = EventHelper::Pizza::DronePicture(EventHelper::Pizza::It().GetLevel());
    else if (losesHero) TXT_event_chams_alert->SetText(Locale("POPUP_INGAME_EXIT_CHAMS_TOBBLE_ALERT"));
    else GoalRow::Fill(*RT_MissionBlocks);
}

void PopupInGameExit::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_quit == &button) Answer(EParam::RESTART);
    else if (BTN_close == &button || BTN_continue == &button) Answer(EParam::CONTINUE);
}

void PopupInGameExit::Answer(EParam answer) {
    if (IsClosed() || IsAnimating()) return;
    SetParam(RESULT_PARAM_KEY, answer);
    Close();
}

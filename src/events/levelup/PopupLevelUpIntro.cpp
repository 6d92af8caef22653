#include "events/levelup/PopupLevelUpIntro.h"

#include "assets/loaders/BundleAsset.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "events/levelup/LevelUp.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupLevelUpIntro, "Event/LevelUpTamsin", PopupAttribute::TOP_BAR, true);

using ProjectExtensions::Locale;

void PopupLevelUpIntro::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_balloon, BTN_close, BTN_confirm, TXT_balloon, TXT_confirm, TXT_title, m_spine);
}

void PopupLevelUpIntro::PrevOpen() {
    QorPopup::PrevOpen();
    m_spine->SetData(
        BundleAsset<SkeletonData>(EventHelper::LevelUp::FACTS.bundle, "UI_TAMSIN_HOMEWORK_POPUP_SkeletonData"));
    m_spine->Play("idle", true);
    m_spine->timeScale = 0;
    TXT_title->SetText(Locale("POPUP_TAMSIN_LEVEL_UP_INTRO_TITLE"));
    TXT_balloon->SetText(Locale("POPUP_TAMSIN_LEVEL_UP_INTRO_BALLOON"));
    TXT_confirm->SetText(Locale("POPUP_TAMSIN_LEVEL_UP_INTRO_GO_STAGE"));
}

void PopupLevelUpIntro::PostOpen() {
    QorPopup::PostOpen();
    m_spine->timeScale = 1;
    OBJ_balloon->SetActive(true);
}

void PopupLevelUpIntro::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_confirm == &button) CloseBy(ClosedBy::CONFIRM_BUTTON);
    else if (BTN_close == &button) CloseBy(ClosedBy::CLOSE_BUTTON);
    else Exit();
}

void PopupLevelUpIntro::CloseBy(ClosedBy button) {
    if (IsAnimating()) return;  // the first button counts
    SetParam(CLOSED_BY, button);
    Exit();
}

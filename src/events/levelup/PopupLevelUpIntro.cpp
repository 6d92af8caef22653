/*
 * Shows the invitation and leaves the pressed button under CLOSED_BY, where the code that opened
 * the popup reads it on closing. Its figure stands still while the popup opens and moves from
 * PostOpen on.
 */
#include "events/levelup/PopupLevelUpIntro.h"

#include "assets/loaders/BundleAsset.h"
#include "engine/interface/Button.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "events/levelup/LevelUp.h"
#include "ui/popup/PopupAttribute.h"

POPUP(PopupLevelUpIntro, "Event/LevelUpTamsin", PopupAttribute::TOP_BAR, true);

void PopupLevelUpIntro::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_balloon, BTN_close, BTN_confirm, m_spine);
}

void PopupLevelUpIntro::PrevOpen() {
    QorPopup::PrevOpen();
    m_spine->SetData(
        BundleAsset<SkeletonData>(EventHelper::LevelUp::FACTS.bundle, "UI_TAMSIN_HOMEWORK_POPUP_SkeletonData"));
    m_spine->Play("idle", true);
    // Set after Play, the zero holds the idle animation at its start until the popup is open.
    m_spine->timeScale = 0;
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
    // Must come before Exit, so that the answer is in place when the popup closes.
    SetParam(CLOSED_BY, button);
    Exit();
}

/*
 * Shows an event's point rules in one of two looks, plain or hot time, and leads on to a stage.
 * PrevOpen picks the look through SetHotTimeMode, which also starts the countdown; when that ends,
 * the popup falls back to the plain look by itself. Event() is virtual, so the Halloween popup
 * changes only where pictures, texts and times come from.
 */
#include "events/mission_event/PopupSummerDetail.h"

#include "assets/loaders/BundleAsset.h"
#include "data/TimeLeft.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "events/mission_event/Halloween19.h"
#include "events/mission_event/PopupMissionEvent.h"
#include "events/mission_event/Summer19.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

POPUP(PopupSummerDetail, "Event/MissionEvent/Summer19");
POPUP(PopupHalloween19Detail, "Event/Halloween19");

EventHelper::MissionEvent& PopupSummerDetail::Event() const { return EventHelper::Summer19::It(); }
EventHelper::MissionEvent& PopupHalloween19Detail::Event() const { return EventHelper::Halloween19::It(); }

void PopupSummerDetail::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, IMG_base, BTN_close, BTN_confirm, TXT_content, TXT_remainTime, TXT_title);
}

void PopupSummerDetail::PrevOpen() {
    QorPopup::PrevOpen();
    SetHotTimeMode(Event().IsHotTimeEvent());
}

void PopupSummerDetail::SetHotTimeMode(bool isHottimeEvent) {
    // Stopped first, so that two countdowns don't write to the same label.
    _coHotTimer.Stop();
    IMG_base->sprite =
        BundleAsset<Sprite>(Event().ASSETBUNDLE_KEY(), isHottimeEvent ? "pop_img_info_x2_hot_time" : "pop_img_info");
    TXT_title->SetText(Event().Text(isHottimeEvent ? "DETAIL_TITLE_HOTTIME" : "DETAIL_TITLE"));
    TXT_content->SetText(Event().Text(isHottimeEvent ? "DETAIL_CONTENT_HOTTIME" : "DETAIL_CONTENT"));
    TXT_remainTime->gameObject->SetActive(isHottimeEvent);
    if (isHottimeEvent) _coHotTimer = StartRoutine(Co_HotTimer());
}

Routine PopupSummerDetail::Co_HotTimer() {
    co_await TimeLeft::Co_Tick(TXT_remainTime, [this] { return Event().HotTimeLeftTime(); });
    co_await EndOfFrame();
    // This also stops _coHotTimer, the handle of this very routine, so it has to stay the last
    // step.
    SetHotTimeMode(false);
}

void PopupSummerDetail::OnButtonEvent(Button& inButton) {
    QorPopup::OnButtonEvent(inButton);
    if (BTN_close == &inButton) Close();
    else if (BTN_confirm == &inButton)
        _nextStage.GoAtOnce(*this, PopupManager::Instance().GetPopup<PopupMissionEvent>().Get());
}

void PopupSummerDetail::PostClose() {
    QorPopup::PostClose();
    // Also reached after BTN_close, which asks for no stage.
    _nextStage.OnPopupClosed();
}

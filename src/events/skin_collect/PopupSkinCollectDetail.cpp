/*
 * Fills the popup that explains a feast, for three feasts with one set of code. The base class
 * builds its text keys from the event's name and handles the buttons, while each subclass does no
 * more than name its event. A further feast therefore needs a subclass, a POPUP line and texts
 * under the matching keys.
 */
#include "events/skin_collect/PopupSkinCollectDetail.h"

#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "events/skin_collect/Christmas.h"
#include "events/skin_collect/Halloween.h"
#include "events/skin_collect/PopupSkinCollect.h"
#include "events/skin_collect/Spring.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/popup/PopupManager.h"

// The same path as for PopupSpring itself; only the class tells the two popups apart.
POPUP(PopupSpringDetail, "Event/Spring");
POPUP(PopupChristmasDetail, "Event/Christmas");
POPUP(PopupHalloweenDetail, "Event/Halloween");

EventHelper::SkinCollect& PopupSpringDetail::Event() const { return EventHelper::Spring::It(); }
EventHelper::SkinCollect& PopupChristmasDetail::Event() const { return EventHelper::Christmas::It(); }
EventHelper::SkinCollect& PopupHalloweenDetail::Event() const { return EventHelper::Halloween::It(); }

void PopupSkinCollectDetail::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, BTN_close, BTN_confirm, TXT_content, TXT_confirm, TXT_title);
}

void PopupSkinCollectDetail::PrevOpen() {
    QorPopup::PrevOpen();
    // A feast whose Name() is X needs the texts POPUP_X_DETAIL_TITLE, POPUP_X_DETAIL_CONTENT and
    // POPUP_X_DETAIL_GOSTAGE.
    const std::string texts = "POPUP_" + Event().Name() + "_DETAIL";
    TXT_title->SetText(ProjectExtensions::Locale(texts + "_TITLE"));
    TXT_content->SetText(ProjectExtensions::Locale(texts + "_CONTENT"));
    TXT_confirm->SetText(ProjectExtensions::Locale(texts + "_GOSTAGE"));
}

void PopupSkinCollectDetail::OnButtonEvent(Button& inButton) {
    QorPopup::OnButtonEvent(inButton);
    if (BTN_close == &inButton) Close();
    if (BTN_confirm == &inButton)
        _nextStage.GoAtOnce(*this, PopupManager::Instance().GetPopup<PopupSkinCollect>().Get());
}

void PopupSkinCollectDetail::PostClose() {
    QorPopup::PostClose();
    _nextStage.OnPopupClosed();
}

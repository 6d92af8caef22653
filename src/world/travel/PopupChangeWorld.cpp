/*
 * Shows the worlds in a main row and an event row, and during a tutorial leads the player to one
 * card. PrevOpen settles _tutoTarget before anything reads it; an empty one means an ordinary
 * popup. With a target, both rows are given it, Co_Tutorial lays the mask over its card, and
 * HoldsThePlayer blocks the close button and the back key.
 */
#include "world/travel/PopupChangeWorld.h"

#include "core/GameConfig.h"
#include "core/platform/NetworkHelper.h"
#include "core/platform/QORCommon.h"
#include "data/model/ServerModel.h"
#include "data/statics/world/WorldmapBanner.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/ComponentClasses.h"
#include "locale/ProjectExtensions.h"
#include "world/travel/MinimapCell.h"
#include "world/travel/PopupChangeWorldTableView.h"

COMPONENT(PopupChangeWorld);

void PopupChangeWorld::PrevOpen() {
    QorPopup::PrevOpen();
    _tutoTarget = GetParam<std::string>(EParam::tuto_target);
    if (!MinimapCell::CanEnter(_tutoTarget)) _tutoTarget.clear();  // the tutorial would have no way out
    if (QORCommon::IsNotchScreen()) MakeRoomForNotch();

    _tableView_main->Init(false, _tutoTarget);
    _tableView_event->Init(true, _tutoTarget);
    OBJ_noEvent->SetActive(_tableView_event->GetTotalCellCount() == 0);
    // Stays off until Co_Tutorial has found the card, so the mask never appears at a place left
    // from before.
    OBJ_mask->SetActive(false);
    if (_tutoTarget.empty()) return;
    ServerModel::Instance().reservationBanner = ServerStatics::EWorldBannerId::BANNER_ID_SUMMER_19;
    StartRoutine(Co_Tutorial());
}

// A ride takes it away without this.
void PopupChangeWorld::PostClose() {
    QorPopup::PostClose();
    // Only a tutorial sets the banner in PrevOpen, so only a tutorial takes it back.
    if (!_tutoTarget.empty()) ServerModel::Instance().reservationBanner = ServerStatics::EWorldBannerId::NONE;
}

void PopupChangeWorld::MakeRoomForNotch() {
    const Vector2 notch{GameConfig::NOTCH_SCREEN_X_DELTA, 0};
    // Both rows get the event row's left edge plus the notch, so they line up; their right edges
    // stay where they are.
    const float left = RT_eventTableView->OffsetMin().x + notch.x;
    for (const auto& row : {RT_mainTableView, RT_eventTableView})
        row->SetOffsets({left, row->OffsetMin().y}, row->OffsetMax());
    // The close button moves by the same width in the opposite direction to the headers.
    BTN_close->transform->SetLocalPosition(BTN_close->transform->LocalPosition() - Vector3(notch));
    for (const auto& header : {TXT_main_story, TXT_event_story})
        header->GetRect().SetAnchoredPosition(header->GetRect().AnchoredPosition() + notch);
}

// Cards are used again for other worlds as the row scrolls, so the target is looked for in every frame.
Routine PopupChangeWorld::Co_Tutorial() {
    for (;; co_await NextFrame()) {
        for (const auto& card : gameObject->GetComponentsInChildren<MinimapCell>(false)) {
            if (card->gameObject->name != _tutoTarget) continue;
            OBJ_mask->SetActive(true);
            const auto canvas = OBJ_mask->GetComponent<Canvas>();
            canvas->SetSortingLayer(sortingLayerName());
            canvas->sortingOrder = sortingOrder() + MASK_ORDER;
            // Set in every frame, so that the mask follows the card while the row scrolls.
            RT_mask->transform->SetPosition(card->transform->Position());
        }
    }
}

bool PopupChangeWorld::HoldsThePlayer() const {
    // CanEnter is asked again at each press, because the event may end while the popup is open.
    // Then, or when the network is gone, the player may leave.
    return !_tutoTarget.empty() && MinimapCell::CanEnter(_tutoTarget) && NetworkHelper::IsOnline();
}

void PopupChangeWorld::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (BTN_close == &button && !HoldsThePlayer()) Close();
}

void PopupChangeWorld::OnAndroidBackbutton() {
    if (!HoldsThePlayer()) QorPopup::OnAndroidBackbutton();
}

void PopupChangeWorld::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_mask, OBJ_noEvent, BTN_close, TXT_main_story, TXT_event_story, RT_mainTableView,
           RT_eventTableView, RT_mask, _tableView_main, _tableView_event);
}

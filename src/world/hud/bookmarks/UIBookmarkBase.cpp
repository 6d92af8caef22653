/*
 * Creates a bookmark from the template for its id, reads its row in the table and plays its press
 * animation through the column. StartBookmark has to run before a click, since it supplies the
 * parent whose animator is used.
 */
#include "world/hud/bookmarks/UIBookmarkBase.h"

#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "stage/popups/PopupInGameStart.h"
#include "world/hud/bookmarks/UIBookmark.h"

COMPONENT(UIBookmarkBase);

Ref<UIBookmarkBase> UIBookmarkBase::GetUIBookmark(ServerStatics::EBookmarkID id) {
    const auto bookmark = Create(Text::Format("Prefabs/WorldMap/Bookmark/Bookmark_{0}", int(id)));
    return bookmark ? bookmark->GetComponent<UIBookmarkBase>() : nullptr;
}

void UIBookmarkBase::Describe(Fields& field) { FIELDS(field, BookmarkID); }

void UIBookmarkBase::Awake() {
    staticData = Statics::Instance().bookmark.Get(int(BookmarkID));
    if (!staticData) Log::Error(Text::Format("bookmark 데이터가 없습니다. id : {0}", int(BookmarkID)));
}

void UIBookmarkBase::StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) {
    parentPopup = popup;
    parent = column;
}

UIBookmarkBase::EBookmarkPos UIBookmarkBase::GetPosition() const {
    // A bookmark without a row counts as right, as does side 1.
    return !staticData || staticData->side == 1 ? EBookmarkPos::right : EBookmarkPos::left;
}

void UIBookmarkBase::AnimateClick() {
    if (positionIndex == 0) return;  // it is still on its way into the column, with the others
    // The second slot on the left plays "Pressed_left2", so the animator needs a state for each
    // side and slot.
    parent->animator->Play(Text::Format("Pressed_{0}{1}", IsOnTheRight() ? "right" : "left", positionIndex));
}

bool UIBookmarkBase::Refresh() {
    // Updates before asking, so a bookmark whose event has just ended reports false in the same
    // pass.
    UpdateBookmarkInfo();
    return !IsBookmarkDisable();
}

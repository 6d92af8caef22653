/*
 * Manages the bookmarks beside the start popup and fits the ropes they hang on. PrevOpen has to
 * come before bookmarks are added, because it stores the popup that each one receives in
 * StartBookmark. Each Arrange places the entries first and then measures both ropes.
 */
#include "world/hud/bookmarks/UIBookmark.h"

#include <algorithm>

#include "engine/interface/Image.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/EventHelper.h"
#include "stage/popups/PopupInGameStart.h"

COMPONENT(UIBookmark);

void UIBookmark::Describe(Fields& field) {
    FIELDS(field, animator, ropeLeft, ropeRight);
    field("bookmarkPosList_Left", _leftSlots);
    field("bookmarkPosList_Right", _rightSlots);
}

void UIBookmark::PrevOpen(PopupInGameStart& popup) {
    parentPopup = &popup;
    animator->Play("BookmarkParent_In");
}

void UIBookmark::PostOpen() {
    // Walks a copy, so a bookmark may change the column from PostOpenBookMark without breaking the
    // loop.
    for (const auto& entry : std::vector(_entries))
        if (const auto bookmark = Cast<UIBookmarkBase>(entry)) bookmark->PostOpenBookMark();
}

void UIBookmark::PrevClose() { animator->Play("BookmarkParent_Out"); }

void UIBookmark::CheckAllEvent() {
    for (const EventHelper::EventBase* event : EventHelper::EventInstances()) {
        const auto bookmark = event->Facts().bookmark;
        if (bookmark != ServerStatics::EBookmarkID::NONE && event->HasBookmark()) AddBookmark(bookmark);
    }
    // Runs even when no event added a bookmark, so that empty sides lose their ropes.
    Arrange();
}

void UIBookmark::AddBookmark(ServerStatics::EBookmarkID inId) {
    // An id that is present is restarted in place, which keeps a second copy out of the column.
    if (const auto there = FindBookmark(inId)) RefreshBookmark(*there);
    else if (const auto created = UIBookmarkBase::GetUIBookmark(inId)) AddBookmark(*created);
}

void UIBookmark::AddBookmark(UIBookmarkBase& inBookmark) {
    inBookmark.StartBookmark(parentPopup, this);
    Add(inBookmark);
}

void UIBookmark::RefreshBookmark(UIBookmarkBase& inBookmark) {
    inBookmark.StartBookmark(parentPopup, this);
    Arrange();
    Play();
}

Ref<UIBookmarkBase> UIBookmark::FindBookmark(ServerStatics::EBookmarkID id) const {
    return FindEntry<UIBookmarkBase>([=](const UIBookmarkBase& bookmark) { return bookmark.BookmarkID == id; });
}

void UIBookmark::Arrange() {
    SlotColumn::Arrange();
    HangRope(*ropeLeft, 0, _leftSlots);
    HangRope(*ropeRight, 1, _rightSlots);
}

// Down to the last bookmark of that side; none without one.
void UIBookmark::HangRope(Image& rope, int side, const std::vector<Ref<Transform>>& slots) const {
    const auto isThere = [=](const Ref<SlotEntry>& entry) {
        const auto bookmark = Cast<UIBookmarkBase>(entry);
        return bookmark && bookmark->staticData && bookmark->staticData->side == side;
    };
    // Limited to the slots there are: with five bookmarks and four slots the rope ends at the
    // fourth.
    const size_t count = std::min(size_t(std::ranges::count_if(_entries, isThere)), slots.size());
    rope.SetEnabled(count > 0);
    if (count == 0) return;
    const float end = slots[count - 1]->LocalPosition().y;
    // The height is the distance from the rope's own position down to the last used slot. A rope
    // at y 100 and a slot at y -140 give 240; the width stays.
    rope.GetRect().SetSizeDelta({rope.GetRect().SizeDelta().x, rope.transform->LocalPosition().y - end});
}

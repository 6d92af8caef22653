#include "world/hud/bookmarks/UIBookmark.h"

#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "events/burrito/Burrito.h"
#include "events/pizza/Pizza.h"
#include "events/quillon/Quillon.h"
#include "events/taro/Taro.h"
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
    for (const auto& entry : std::vector(_entries))
        if (const auto bookmark = Cast<UIBookmarkBase>(entry)) bookmark->PostOpenBookMark();
}

void UIBookmark::PrevClose() { animator->Play("BookmarkParent_Out"); }

void UIBookmark::CheckAllEvent() {
    using enum ServerStatics::EBookmarkID;
    if (EventHelper::Taro::It().CheckBookmark()) AddBookmark(TARO);
    if (!EventHelper::Pizza::It().Get(true, false).empty()) AddBookmark(PIZZA);
    if (!EventHelper::Quillon::It().Get(true, false).empty()) AddBookmark(QUILLON);
    if (EventHelper::Burrito::It().BookmarkRequired()) AddBookmark(BURRITO);
    Arrange();
}

void UIBookmark::AddBookmark(ServerStatics::EBookmarkID inId) {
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
    const auto isUsed = [this](int side) {
        return bool(FindEntry<UIBookmarkBase>(
            [=](const UIBookmarkBase& bookmark) { return bookmark.staticData && bookmark.staticData->side == side; }));
    };
    ropeLeft->SetEnabled(isUsed(0));
    ropeRight->SetEnabled(isUsed(1));
}

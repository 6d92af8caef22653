#pragma once

#include <memory>

#include "data/statics/world/Bookmark.h"
#include "world/hud/SlotColumn.h"

class PopupInGameStart;
class UIBookmark;

// A live event's tag beside the popup before a stage. Each kind derives from it and has a template
// "Prefabs/WorldMap/Bookmark/Bookmark_ID", which begins like Prefabs/WorldMap/Bookmark/Bookmark. The table bookmark
// says where it hangs.
class UIBookmarkBase : public SlotEntry {
public:
    enum class EBookmarkPos { left, right };

    static Ref<UIBookmarkBase> GetUIBookmark(ServerStatics::EBookmarkID id);  // a new one; null without a template

    // As it joins the column, and each time it is added again. Kinds call the base first.
    virtual void StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column);
    virtual void UpdateBookmarkInfo() {}                // once a second
    virtual bool IsBookmarkDisable() { return false; }  // asked after that; true ends the bookmark
    virtual void PostOpenBookMark() {}                  // the popup has opened
    virtual void OnClickButton() { AnimateClick(); }

    void AnimateClick();
    int GetOrder() const override { return staticData ? staticData->order : ORDER_WITHOUT_ROW; }
    EBookmarkPos GetPosition() const;

    ServerStatics::EBookmarkID BookmarkID{};
    std::shared_ptr<ServerStatics::Bookmark> staticData;  // null when the table has no row for it

    void OnButtonEvent(Button&) override { OnClickButton(); }
    void Describe(Fields& field) override;

protected:
    void Awake() override;

    Ref<PopupInGameStart> parentPopup;
    Ref<UIBookmark> parent;
    int positionIndex = 0;  // its slot on its side, from 1

private:
    bool IsOnTheRight() const override { return GetPosition() == EBookmarkPos::right; }
    bool Refresh() override;
    void OnPlaced(int slotNumber) override { positionIndex = slotNumber; }
};

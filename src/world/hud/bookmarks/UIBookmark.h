#pragma once

#include "world/hud/bookmarks/UIBookmarkBase.h"

class Animator;
class Image;

// The bookmarks that hang on two ropes beside the popup before a stage. A side without one has no rope.
class UIBookmark : public SlotColumn {
public:
    // The popup calls these as it comes and goes.
    void PrevOpen(PopupInGameStart& popup);
    void PostOpen();
    void PrevClose();

    void CheckAllEvent();                               // adds those of the events that run; each leaves by itself
    void AddBookmark(ServerStatics::EBookmarkID inId);  // one that is there starts again
    void AddBookmark(UIBookmarkBase& inBookmark);
    void RefreshBookmark(UIBookmarkBase& inBookmark);
    Ref<UIBookmarkBase> FindBookmark(ServerStatics::EBookmarkID id) const;  // null when it isn't there

    Ref<Animator> animator;

    void Describe(Fields& field) override;

protected:
    void Arrange() override;

private:
    void HangRope(Image& rope, int side, const std::vector<Ref<Transform>>& slots) const;

    Ref<Image> ropeLeft, ropeRight;
    Ref<PopupInGameStart> parentPopup;
};

#pragma once

#include "data/statics/world/Bookmark.h"
#include "engine/objects/ComponentClasses.h"
#include "world/hud/bookmarks/UIBookmarkBase.h"

class QorPopup;

// The bookmarks that hang beside the popup before a stage.
// Not built: the bookmarks
class UIBookmark : public QORBehaviour {
public:
    void PrevOpen(QorPopup& /*popup*/) {}
    void PostOpen() {}
    void PrevClose() {}

    void CheckAllEvent() {}
    Ref<UIBookmarkBase> FindBookmark(ServerStatics::EBookmarkID /*id*/) const { return nullptr; }
};

inline const bool knowsUIBookmark = ComponentClasses::Add<UIBookmark>("UIBookmark");

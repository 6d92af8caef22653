#include "events/burrito/Burrito.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "stage/popups/PopupInGameStart.h"
#include "world/hud/bookmarks/UIBookmark.h"

namespace {

using EventHelper::Burrito;

// A player without a team, who is far enough to join one.
void ShowBookmark() {
    Schedule::Open(Burrito::EVENT_ID);
    PopupInGameStart::GoStage([](bool) {}, {}, {}, true);
    Visitor::AwaitPopup(typeid(PopupInGameStart));
    const auto column = GameObject::FindComponent<UIBookmark>();
    column->AddBookmark(ServerStatics::EBookmarkID::BURRITO);
    column->CheckAllEvent();
}

const bool hasBurrito =
    Exhibit::Add(ERoom::MAP, {Exhibit::Popup<PopupInGameStart>("burrito", ShowBookmark).After(1.5)});

}  // namespace

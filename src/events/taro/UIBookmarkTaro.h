#pragma once

#include "engine/values/DateTime.h"
#include "world/hud/bookmarks/UIBookmarkBase.h"

class Image;
class Label;
namespace ServerStatics {
struct PermanentEvent;
}

// Today's card before a stage, and how long its luck lasts.
class UIBookmarkTaro : public UIBookmarkBase {
public:
    void StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) override;
    void UpdateBookmarkInfo() override;
    bool IsBookmarkDisable() override { return remainTime < 0; }
    void OnClickButton() override;

    void Describe(Fields& field) override;

private:
    Ref<Label> TXT_RemainTime;
    Ref<Image> cardIcon;
    std::shared_ptr<ServerStatics::PermanentEvent> e;  // a copy: the schedule may be read anew meanwhile
    DateTime endTimeUI;                                // the coming midnight
    int remainTime = -1;                               // seconds
};

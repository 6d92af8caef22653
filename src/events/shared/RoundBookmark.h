#pragma once

#include <memory>

#include "world/hud/bookmarks/UIBookmarkBase.h"

class Label;
class TimeSpan;
namespace EventHelper {
class EventBase;
}
namespace ServerStatics {
struct PermanentEvent;
}

// The bookmark of an event with rounds, with the time that is left. It goes with its round.
class RoundBookmark : public UIBookmarkBase {
public:
    void StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) override;
    void UpdateBookmarkInfo() override;
    bool IsBookmarkDisable() override { return remainTime < 0; }

    void Describe(Fields& field) override;

protected:
    virtual EventHelper::EventBase& Event() const = 0;
    virtual bool Draw() = 0;  // what it has to say, at each start; false when that is nothing
    virtual TimeSpan LeftTime() const;

    std::shared_ptr<ServerStatics::PermanentEvent> e;  // null without a round
    int remainTime = -1;                               // seconds; below 0 it goes

private:
    Ref<Label> TXT_RemainTime;
};

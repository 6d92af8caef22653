#pragma once

#include <memory>

#include "world/hud/bookmarks/UIBookmarkBase.h"

class Image;
class Label;
class Skeleton;
namespace ServerStatics {
struct PermanentEvent;
}

// The team's burrito before a stage: how far it has come. Who has no team yet is told to join one.
class UIBookmarkBurrito : public UIBookmarkBase {
public:
    static constexpr float GAUGE_WIDTH = 104;

    void StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) override;
    void UpdateBookmarkInfo() override;
    bool IsBookmarkDisable() override { return !_validUser || remainTime < 0; }
    void OnClickButton() override;

    static float GaugeWidth(int points, int goal);  // full only at the goal, and never too small to be seen

    void Describe(Fields& field) override;

private:
    void DisplayGauge();
    void DisplayBookmarkAnimation();
    Routine Co_OpenPopup();

    Ref<Label> TXT_RemainTime;
    Ref<Image> IMG_gauge;
    Ref<Skeleton> m_spine;
    std::shared_ptr<ServerStatics::PermanentEvent> e;  // a copy: the schedule may be read anew meanwhile
    int remainTime = 0;                                // seconds
    bool _validUser = true, _joinTeamRequired = false;
    RoutineHandle _opening;
};

#pragma once

#include <vector>

#include "engine/values/DateTime.h"
#include "world/hud/bookmarks/UIBookmarkBase.h"

class Image;
class Label;
class Skeleton;
namespace ServerStatics {
struct PermanentEvent;
}

// The pizza drone before a stage: how far the player's wins have charged it, and what it will bring.
class UIBookmarkPizza : public UIBookmarkBase {
public:
    void StartBookmark(Ref<PopupInGameStart> popup, Ref<UIBookmark> column) override;
    void UpdateBookmarkInfo() override;
    bool IsBookmarkDisable() override { return remainTime < 0; }
    void PostOpenBookMark() override;
    void OnClickButton() override;

    void Describe(Fields& field) override;

private:
    static constexpr float SECONDS_BETWEEN_BLOCKS = 0.15f;

    // A row of equal pictures, which come one after the other.
    struct Row {
        Ref<Image> picture;
        Ref<Transform> place;
        std::vector<Ref<GameObject>> copies;
    };
    Routine Co_Fill(Row* row, int count);
    Routine Co_SetPizza(int count) { return Co_Fill(&_pizzas, count); }
    Routine Co_SetWaffle(int count) { return Co_Fill(&_waffles, count); }

    Ref<Label> TXT_RemainTime;
    Ref<Skeleton> m_spine;
    Row _pizzas, _waffles;
    std::shared_ptr<ServerStatics::PermanentEvent> e;  // a copy: the schedule may be read anew meanwhile
    int remainTime = 0;                                // seconds
    int cur_gauge = 0;                                 // at most the drone's last level
};

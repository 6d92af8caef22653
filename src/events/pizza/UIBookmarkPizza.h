#pragma once

#include <vector>

#include "events/shared/RoundBookmark.h"

class Image;
class Skeleton;

// The pizza drone before a stage: how far the player's wins have charged it, and what it will bring.
class UIBookmarkPizza : public RoundBookmark {
public:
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
        RoutineHandle filling;
    };

    EventHelper::EventBase& Event() const override;
    bool Draw() override;
    void Fill(Row& row, int count);
    static Routine Co_Fill(Row* row, int count);

    Ref<Skeleton> m_spine;
    Row _pizzas, _waffles;
    int cur_gauge = 0;  // at most the drone's last level
};

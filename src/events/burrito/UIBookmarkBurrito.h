#pragma once

#include "events/burrito/BurritoBar.h"
#include "events/shared/RoundBookmark.h"

class Image;
class Skeleton;

// The team's burrito before a stage: how far it has come. Whoever has no team yet is told to join one.
class UIBookmarkBurrito : public RoundBookmark {
public:
    static constexpr BurritoBar BAR{.full = 104, .almostFull = 100, .smallest = 10};

    void OnClickButton() override;

    void Describe(Fields& field) override;

private:
    EventHelper::EventBase& Event() const override;
    bool Draw() override;
    Routine Co_OpenPopup();

    Ref<Image> IMG_gauge;
    Ref<Skeleton> m_spine;
    bool _joinTeamRequired = false;
    RoutineHandle _opening;
};

#pragma once

#include "events/royale/DiradAdizuz.h"
#include "events/shared/races/RaceRow.h"

// A member of the player's team in the lantern show, from the second place on.
class PrefabDiradAdizuzCell : public RaceRow {
public:
    bool CountsInPlace() const override { return true; }

protected:
    const EventHelper::EventBase& Race() const override { return EventHelper::DiradAdizuz::It(); }
    std::string PointText() const override;  // "1,250 points"
};

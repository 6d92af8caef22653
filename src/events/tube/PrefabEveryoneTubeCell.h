#pragma once

#include "events/shared/races/RaceRow.h"
#include "events/tube/EveryoneTube.h"

class Button;

// A player in the ranking of the tube race, with the gift and the tier that their place would bring.
class PrefabEveryoneTubeCell : public RaceRow {
public:
    void Reset(int rank, const ServerDatas::GroupMember* member, bool isMine) override;
    Routine Co_ChangeRank(int prevRank, int rank) override;
    bool CountsPlaceDown() const override { return true; }

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    const EventHelper::EventBase& Race() const override { return EventHelper::EveryoneTube::It(); }
    Count PointCount(int gain) const override { return {.height = 8, .jumps = 4, .seconds = gain < 10 ? 0.75f : 1}; }

private:
    enum class E_TIER_POS { none, down, up };

    void ShowTierMark(int rank, int tier);

    Ref<Image> IMG_present, IMG_tier_arrow_up, IMG_tier_arrow_down;
    Ref<Button> BTN_tier_icon;
    E_TIER_POS _tier_pos = E_TIER_POS::none;
};

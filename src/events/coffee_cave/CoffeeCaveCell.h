#pragma once

#include <string>
#include <vector>

#include "events/coffee_cave/CoffeeCave.h"
#include "events/shared/races/RaceRow.h"

class Animator;
class Button;
class RectTransform;

// A player in the coffee race. Where a place has a prize, its gift shows it in a bubble.
class CoffeeCaveCell : public RaceRow {
public:
    void Reset(int rank, const ServerDatas::GroupMember* member, bool isMine) override;
    bool CountsInPlace() const override { return true; }

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    const EventHelper::EventBase& Race() const override { return EventHelper::CoffeeCave::It(); }
    Count PointCount(int) const override { return {.jumps = 3, .seconds = 0.9f}; }

private:
    void ShowPrize();

    Ref<Button> BTN_present;
    Ref<Animator> m_animator;              // of the bubble
    Ref<RectTransform> RT_presnet_base;    // its background
    Ref<RectTransform> RT_presnet_layout;  // its row of icons
    Ref<Image> IMG_present;                // the first of them, with its count below it
    std::vector<Ref<Image>> rewardList;    // all that were made so far
    std::string item_ids;                  // "" for a place without a prize
};

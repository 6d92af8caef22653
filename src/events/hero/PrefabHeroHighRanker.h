#pragma once

#include "events/hero/Hero.h"
#include "events/shared/races/RaceLeader.h"

// One of the three leaders of the hero race, above the list.
class PrefabHeroHighRanker : public RaceLeader {
public:
    void Reset(int rank, const ServerDatas::GroupMember* member, bool isMine) override;

protected:
    const EventHelper::EventBase& Race() const override { return EventHelper::Hero::It(); }
    Count PointCount(int) const override { return {.jumps = 1}; }
};

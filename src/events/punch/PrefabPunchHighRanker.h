#pragma once

#include "events/punch/Punch.h"
#include "events/shared/races/RaceLeader.h"

// One of the three leaders of the Punch race, above the list.
class PrefabPunchHighRanker : public RaceLeader {
public:
    void Reset(int rank, const ServerDatas::GroupMember* member, bool isMine) override;

protected:
    const EventHelper::EventBase& Race() const override { return EventHelper::Punch::It(); }
};

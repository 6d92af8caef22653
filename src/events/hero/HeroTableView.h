#pragma once

#include "data/model/records/races/HeroInfo.h"
#include "events/hero/PrefabHeroCell.h"
#include "events/shared/RaceTableView.h"

// The player's row shines while it climbs.
class HeroTableView : public RaceTableView<PrefabHeroCell, ServerDatas::GroupHeroInfo> {
protected:
    int PointsOf(const ServerDatas::GroupHeroInfo& member) const override { return member.ClearCount(); }
    void OnClimb(PrefabHeroCell& row, RankClimb::EMoment moment) override {
        row.TurnOnLight(moment != RankClimb::EMoment::LANDS);
    }
};

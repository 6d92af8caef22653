#pragma once

#include "data/model/records/races/PunchInfo.h"
#include "events/punch/PrefabPunchCell.h"
#include "events/shared/RaceTableView.h"

class PunchTableView : public RaceTableView<PrefabPunchCell, ServerDatas::GroupPunchInfo> {
protected:
    int PointsOf(const ServerDatas::GroupPunchInfo& member) const override;
};

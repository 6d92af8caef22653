#include "events/punch/PunchTableView.h"

#include "core/ExtensionMethod.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(PunchTableView);

int PunchTableView::PointsOf(const ServerDatas::GroupPunchInfo& member) const {
    return ExtensionMethod::IntValue(member.score);
}

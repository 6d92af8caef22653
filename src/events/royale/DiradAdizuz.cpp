#include "events/royale/DiradAdizuz.h"

#include "data/statics/ESystem.h"
#include "data/statics/Statics.h"

int EventHelper::DiradAdizuz::PersonalMissionGoal() {
    return ExtensionMethod::Get(Statics::Instance().systems, ESystem::ROYALE_PERSONAL_MISSION_GOAL, 100);
}

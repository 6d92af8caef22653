#include "server/RenewedRecords.h"

#include "data/model/ServerModel.h"
#include "engine/values/Json.h"
#include "server/ApiSpec.h"

namespace {

struct Renewed {
    EServerMethod by;
    void (*empty)(ServerModel& model);
};
template <auto... records> void Empty(ServerModel& model) { ((model.*records = {}), ...); }
constexpr Renewed RENEWED[] = {
    {EServerMethod::RACE_GROUP, Empty<&ServerModel::group_race_info_set>},
    {EServerMethod::TACO_GROUP, Empty<&ServerModel::group_race_info_set>},
    {EServerMethod::TUBE_GROUP, Empty<&ServerModel::tube_info_set>},
    {EServerMethod::HERO_GROUP, Empty<&ServerModel::group_hero_info_set>},
    {EServerMethod::COFFEE_GROUP, Empty<&ServerModel::group_coffee_info_set>},
    {EServerMethod::PUNCH_GROUP, Empty<&ServerModel::group_punch_info_set>},
    {EServerMethod::ROYALE_GROUP, Empty<&ServerModel::royale_race_info_set, &ServerModel::royale_section_info_set>},
    {EServerMethod::WPAYMENT_JUKEBOX, Empty<&ServerModel::jukebox>},
    {EServerMethod::MESSAGE_LIST, Empty<&ServerModel::message_set>},
};

}  // namespace

RenewedRecords::RenewedRecords(EServerMethod api, const RequestForm::ParameterList& parameters) {
    for (const Renewed& one : RENEWED)
        if (one.by == api) _empty.push_back(one.empty);
    if (api != EServerMethod::BATCH) return;
    for (const auto& [name, value] : parameters) {
        if (name != EServerRequestParameter::BATCH_LIST) continue;
        for (const Json call : Json::Parse(value).Items())
            for (const Renewed& one : RENEWED)
                if (call["api"].View() == "/" + ApiSpec::PathOf(one.by)) _empty.push_back(one.empty);
    }
}

void RenewedRecords::Empty(ServerModel& model) const {
    for (const auto empty : _empty) empty(model);
}

#include "server/calls/Call.h"

#include <algorithm>
#include <span>
#include <stdexcept>

#include "data/model/ServerModel.h"
#include "server/ServerRequestManager.h"

namespace {

// A reply only adds to a set, so those who have left a group would stay in it. It is emptied when its group is asked
// for.
struct Renewed {
    EServerMethod by;
    void (*empty)(ServerModel& model);
};
template <auto... sets> void Empty(ServerModel& model) { ((model.*sets).Clear(), ...); }
constexpr Renewed RENEWED[] = {
    {EServerMethod::RACE_GROUP, Empty<&ServerModel::group_race_info_set>},
    {EServerMethod::TACO_GROUP, Empty<&ServerModel::group_race_info_set>},
    {EServerMethod::TUBE_GROUP, Empty<&ServerModel::tube_info_set>},
    {EServerMethod::HERO_GROUP, Empty<&ServerModel::group_hero_info_set>},
    {EServerMethod::COFFEE_GROUP, Empty<&ServerModel::group_coffee_info_set>},
    {EServerMethod::PUNCH_GROUP, Empty<&ServerModel::group_punch_info_set>},
    {EServerMethod::ROYALE_GROUP, Empty<&ServerModel::royale_race_info_set, &ServerModel::royale_section_info_set>},
};

}  // namespace

CallRow::CallRow(std::string_view method, std::initializer_list<std::string_view> parameters, int arguments)
    : _method(MethodNamed(method)) {
    for (const std::string_view name : parameters) _parameters[_count++] = ParameterNamed(name);
    if (_count - int(std::ranges::count(parameters, "USER_ID")) != arguments)
        throw std::logic_error(std::string(method) + " has one argument for each parameter but USER_ID");
}

ServerDatas::Batch CallRow::Send(ServerCallback callback, std::initializer_list<CallArguments::MaybeText> arguments,
                                 bool isBatch) const {
    for (const Renewed& group : RENEWED)
        if (group.by == _method) group.empty(ServerModel::Instance());
    ServerRequestManager& transport = ServerRequestManager::Instance();
    transport.ClearParam();
    auto argument = arguments.begin();
    for (const auto parameter : std::span(_parameters, size_t(_count)))
        if (parameter == EServerRequestParameter::USER_ID) transport.AddParam(parameter, transport.userId());
        else transport.AddParam(parameter, *argument++);
    return transport.RequestAPI(std::move(callback), _method, isBatch);
}

#include "server/calls/Call.h"

#include <algorithm>
#include <span>
#include <stdexcept>

#include "server/ServerRequestManager.h"

CallRow::CallRow(std::string_view method, std::initializer_list<std::string_view> parameters, int arguments)
    : _method(MethodNamed(method)) {
    for (const std::string_view name : parameters) _parameters[_count++] = ParameterNamed(name);
    if (_count - int(std::ranges::count(parameters, "USER_ID")) != arguments)
        throw std::logic_error(std::string(method) + " has one argument for each parameter but USER_ID");
}

ServerDatas::Batch CallRow::Send(ServerCallback callback, std::initializer_list<CallArguments::MaybeText> arguments,
                                 bool isBatch) const {
    ServerRequestManager& transport = ServerRequestManager::Instance();
    transport.ClearParam();
    auto argument = arguments.begin();
    for (const auto parameter : std::span(_parameters, size_t(_count)))
        if (parameter == EServerRequestParameter::USER_ID) transport.AddParam(parameter, transport.userId());
        else transport.AddParam(parameter, *argument++);
    return transport.RequestAPI(std::move(callback), _method, isBatch);
}

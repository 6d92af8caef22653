#include "server/calls/Call.h"

#include <span>

#include "server/ServerRequestManager.h"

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

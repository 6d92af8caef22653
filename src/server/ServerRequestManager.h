#pragma once

#include "engine/Single.h"
#include "server/IServerStatic.h"

// Sends the calls to the game server one after another and hands out the answers.
// Not built: talking to the game server
class ServerRequestManager {
public:
    static ServerRequestManager& Instance() { return Single<ServerRequestManager>(); }

    void Initialize(IServerStatic& tables) { _tables = &tables; }

    // The static tables that came along with an answer.
    void ParseStaticData(const Json& tables) {
        if (_tables) _tables->SetUpdated(_tables->Parse(tables));
    }

    bool IsWaitingForServerResponse() const { return false; }

private:
    IServerStatic* _tables = nullptr;
};

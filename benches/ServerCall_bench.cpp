/*
 * Times a full call to a game server that runs within the benchmark itself, from the request to
 * its callback. The server gets an empty folder, the transport is set up and a login goes first;
 * then each pass sends one request and runs one frame, in which the reply has to arrive.
 */
#include "Figure.h"
#include "app/StartOptions.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "engine/Engine.h"
#include "engine/files/Files.h"
#include "localserver/GameServer.h"
#include "server/Server.h"
#include "server/ServerRequestManager.h"

// From the operation to its callback, over the loopback address.
static void CallTheServer(benchmark::State& state) {
    Engine::Reset();
    const std::string folder = Files::TemporaryFolder() + "/bench-server";
    // What an earlier run has left goes first, so that the server begins with a new database.
    Files::RemoveFolder(folder);
    const Local::GameServer peer({.database = folder + "/world.db"});
    StartOptions::Given().server = peer.Address();
    ServerRequestManager& transport = ServerRequestManager::Instance();
    transport.Initialize(ServerModel::Instance(), "DEV");

    bool hasSucceeded = false;
    const auto note = [&](bool isSuccess) { hasSucceeded = isSuccess; };
    const auto isAnswered = [&] {
        // Cleared after the request and before the frame, so that an earlier success can't pass
        // for this one. The callback therefore has to come during the frame.
        hasSucceeded = false;
        Engine::Frame(Engine::FRAME, true);  // waits for the reply
        return hasSucceeded;
    };
    Server::Instance().init(note, {}, false);
    if (!isAnswered()) state.SkipWithError("the login has failed");
    for (auto _ : state) {
        Server::Instance().userAttr(note, false);
        if (!isAnswered()) state.SkipWithError("the call has failed");
    }
    Engine::Reset();
    // The server ends with this function, so its address must not stay behind for whatever runs
    // next.
    StartOptions::Given().server.clear();
}
BENCHMARK(CallTheServer);

static const Figure CALLING_THE_SERVER = Figure::AtMostMicroseconds("a call to the server", "CallTheServer", 1000);

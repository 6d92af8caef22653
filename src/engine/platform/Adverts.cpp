/*
 * Passes the game's advert calls to the one installed Network and keeps a flag for each kind that
 * says whether an advert is waiting. Load sets the flag from what Fetch returns, and Show and
 * Discard clear it. Callbacks go through MainThread::Post, so none of them runs inside the call
 * that asked.
 */
#include "engine/platform/Adverts.h"

#include <utility>

#include "engine/MainThread.h"
#include "engine/Single.h"

namespace {

struct AdvertSupply {
    std::unique_ptr<Adverts::Network> network = std::make_unique<Adverts::Network>();
    bool hasVideo = false, hasPage = false;

    static AdvertSupply& Instance() { return Single<AdvertSupply>(); }
    bool& Has(Adverts::EKind kind) { return kind == Adverts::EKind::VIDEO ? hasVideo : hasPage; }
};

}  // namespace

// The other calls use the network without a null test, so it must not be null.
void Adverts::Install(std::unique_ptr<Network> network) { AdvertSupply::Instance().network = std::move(network); }

std::string Adverts::NetworkName() { return AdvertSupply::Instance().network->Name(); }

void Adverts::Initialize(std::function<void(bool)> done) {
    MainThread::Post([done = std::move(done)] { done(!NetworkName().empty()); });
}

void Adverts::Load(EKind kind, const Request& request, std::function<void(bool)> done) {
    MainThread::Post([kind, request, done = std::move(done)] {
        AdvertSupply& supply = AdvertSupply::Instance();
        supply.Has(kind) = supply.network->Fetch(kind, request);
        done(supply.Has(kind));
    });
}

bool Adverts::IsLoaded(EKind kind) { return AdvertSupply::Instance().Has(kind); }

void Adverts::Discard(EKind kind) { AdvertSupply::Instance().Has(kind) = false; }

void Adverts::Show(EKind kind, Listener listener) {
    const auto report = [listener](EEvent event) { MainThread::Post([listener, event] { listener(event); }); };
    AdvertSupply& supply = AdvertSupply::Instance();
    // The flag is cleared before Play runs, so a second Show without a new Load only reports
    // CLOSED.
    if (std::exchange(supply.Has(kind), false)) supply.network->Play(kind, report);
    else report(EEvent::CLOSED);
}

#pragma once

#include <optional>

#include "engine/platform/Adverts.h"

// The advertising network of developers' builds.
class PretendAdverts : public Adverts::Network {
public:
    enum class EOutcome {
        WATCHED,
        BROKEN,       // opens and closes at once
        NEVER_OPENS,  // loads, and then says nothing
        NONE_LEFT,    // doesn't load
    };

    // Without an outcome, PopupPretendAdvert is shown, and the player has to sit through it.
    static void Install(std::optional<EOutcome> outcome = {}) {
        Adverts::Install(std::make_unique<PretendAdverts>(outcome));
    }
    explicit PretendAdverts(std::optional<EOutcome> outcome) : _outcome(outcome) {}

    std::string Name() const override { return "PretendAdverts"; }
    bool Fetch(Adverts::EKind, const Adverts::Request&) override { return _outcome != EOutcome::NONE_LEFT; }
    void Play(Adverts::EKind kind, Adverts::Listener report) override;

private:
    std::optional<EOutcome> _outcome;
};

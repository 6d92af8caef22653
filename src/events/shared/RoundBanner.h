#pragma once

#include <memory>
#include <string>

#include "world/hud/banners/TimedBanner.h"

namespace EventHelper {
class EventBase;
}
namespace ServerStatics {
struct PermanentEvent;
}

// The banner of an event with rounds. While the round runs it shows the time that is left, and its figure may say
// something in a balloon. Afterwards it stays as long as there is something to collect, and leaves by itself. A tap
// refreshes the event and opens its popup.
//
//   EventHelper::EventBase& UIBannerRegatta::Event() const { return EventHelper::Regatta::It(); }
//   std::string UIBannerRegatta::Comment() const { return "REGATTA_BALLOON"; }
//   Routine UIBannerRegatta::Co_Visit(int raceId) { return EventHelper::Regatta::It().Co_ClickBanner(raceId); }
class RoundBanner : public TimedBanner {
public:
    void StartBanner() override;
    void UpdateBannerInfo() override;
    void OnClickButton() override;

protected:
    virtual EventHelper::EventBase& Event() const = 0;
    virtual std::string Comment() const { return {}; }  // the balloon's text key while the round runs; "" for none
    // The text key that invites to collect, once the round is over; "" when there is nothing left to collect.
    virtual std::string CallToCollect() const { return {}; }
    virtual bool NeedsNetwork() const { return true; }
    // Refreshes the event, and opens its popup. It goes on when the banner has left meanwhile, so what it needs lies in
    // the event.
    virtual Routine Co_Visit(int raceId) = 0;

    const ServerStatics::PermanentEvent* Round() const { return e.get(); }  // null when there is none
    void ShowBalloon(const std::string& textKey);                           // "" hides it

private:
    std::shared_ptr<ServerStatics::PermanentEvent> e;  // a copy: the event may look at the schedule anew
};

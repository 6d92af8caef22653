#pragma once

#include <functional>
#include <memory>

#include "data/statics/events/PermanentEvent.h"
#include "events/EventBase.h"

namespace ServerDatas {
struct Jukebox;
}
namespace ServerStatics {
struct MsgSpecialOffer;
}

namespace EventHelper {

// A jukebox in three parts, which are to be had for a season: one is a gift, two are sold. A letter leads to its shop,
// once, and later a message in the box. Whoever has all parts can put it up on the map, where a story takes it
// away again some days later.
class JukeboxPackage : public EventBaseSingleton<JukeboxPackage> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::MSG_SPECIAL_OFFER;
    static constexpr EventFacts FACTS{E_EventCategory::Offer, "jukebox"};
    static constexpr int INSTALLATION = 4;  // counts as a part
    using Offer = std::shared_ptr<ServerStatics::MsgSpecialOffer>;
    using Parts = std::shared_ptr<ServerDatas::Jukebox>;

    bool IsOnOffer() const;  // a season runs, and the player hasn't put up its jukebox
    bool IsRunning(int season) const;

    static Parts PartsOf(int season);  // that the player has, as far as the game knows; null for none
    static bool HasPart(int season, int part);
    // Asks the server for them. What was known stays when no answer comes.
    static void RefreshParts(int season, std::function<void(bool isAnswered)> onDone);

    void OpenShop() const;  // of the present season, with what the server says
    static void Install(const Offer& offer);

    void AddPullCalls(Json& calls) override;
    void DressMap(::WorldMapUI& bars, UIBanner& banners) override;
    bool WorldMapKickCondition_Intro() const override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;

private:
    Offer PresentOffer() const;  // null without a season
    static Routine Co_Introduce(Offer offer);
    static Routine Co_TakeAway(std::string story);
    static Routine Co_ForgetInstallation();
};

}  // namespace EventHelper

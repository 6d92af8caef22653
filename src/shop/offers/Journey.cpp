#include "data/PermanentEventExtension.h"
#include "tools/journey/EventTour.h"

// Paid offers ask together, once a day.
static bool EnterOffer(int event, const char* name, const char* classes, const char* asks, EventTour::Buttons waysOut) {
    return EventTour::Enter(
        {.event = event, .name = name, .classes = classes, .waysOut = waysOut, .asks = asks, .asker = "offer"});
}

using namespace PermanentEventExtension;

[[maybe_unused]] static const bool isBriefOfferToured =
    EnterOffer(BRIEF_SPECIAL_OFFER, "Brief offer", "BriefSpecialOffer", "BriefSpecialOffer",
               {{"PopupBriefSpecialOffer", "BTN_close"}});
[[maybe_unused]] static const bool isJukeboxToured = EventTour::Enter({.event = MSG_SPECIAL_OFFER,
                                                                       .name = "Jukebox",
                                                                       .classes = "MsgOffer MsgSpecialOffer",
                                                                       .asks = "MsgOffer",
                                                                       .asker = "letter"});
[[maybe_unused]] static const bool isOfferToured =
    EnterOffer(SPECIAL_OFFER, "Special offer", "SpecialOffer", "SpecialOffer", {{"PopupSpecialOffer", "BTN_close"}});
[[maybe_unused]] static const bool isGrowthToured = EnterOffer(GROWTH_PACKAGE, "Growth package", "GrowthPackage",
                                                               "GrowthPackage", {{"PopupGrowthPackage", "BTN_close"}});
// Its cross waits for the gift.
[[maybe_unused]] static const bool isSeasonToured = EnterOffer(
    SEASON_OFFER, "Season offer", "SeasonOffer", "SeasonOffer", {{"PopupSeasonOffer", "BTN_close BTN_purchase"}});

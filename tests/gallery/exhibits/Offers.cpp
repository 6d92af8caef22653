/*
 * Shows two kinds of offer, the brief one and the jukebox, as popups and as banners on the map.
 * The popups take their offer as a parameter, while the banners rely on the rows and records that
 * ShowBanners puts into the shared tables. Jukebox prepares the season, the player's record and
 * the offer for both the shop and the single part.
 */
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Jukebox.h"
#include "data/statics/Statics.h"
#include "data/statics/events/PermanentEvent.h"
#include "data/statics/offers/BriefSpecialOffer.h"
#include "data/statics/offers/MsgSpecialOffer.h"
#include "gallery/Exhibit.h"
#include "gallery/Schedule.h"
#include "shop/offers/JukeboxPackage.h"
#include "shop/offers/PopupBriefSpecialOffer.h"
#include "shop/offers/PopupMsgOfferDetailView.h"
#include "shop/offers/PopupMsgOfferItemBuy.h"
#include "shop/offers/PopupMsgOfferShop.h"

namespace {

using EventHelper::JukeboxPackage;
using ServerStatics::EWorldBannerId;

// Schedule, player record, offer and user flag must all name the same season, so they share this
// constant.
constexpr int SEASON = 3;

void ShowBanners() {
    Schedule::Open(PermanentEventExtension::BRIEF_SPECIAL_OFFER, SEASON);
    Schedule::Open(PermanentEventExtension::MSG_SPECIAL_OFFER, SEASON);
    const auto brief = std::make_shared<ServerStatics::BriefSpecialOffer>();
    brief->id = SEASON;
    brief->payment_id_aos = 511;
    Statics::Instance().brief_special_offer.Set(SEASON, brief);
    // No record at all, so the banner appears as for a player who has bought no part. It also
    // undoes what an earlier jukebox exhibit has left.
    ServerModel::Instance().jukebox = nullptr;
    Visitor::HangBanners({EWorldBannerId::BANNER_ID_CASH_SHOP, EWorldBannerId::BANNER_ID_BRIEF_SPECIAL_OFFER,
                          EWorldBannerId::BANNER_ID_MSG_SPECIAL_OFFER, EWorldBannerId::BANNER_ID_COMMUNITY});
    // Neither shall open at the next arrival.
    Statics::Instance().permanent_event.Remove(PermanentEventExtension::BRIEF_SPECIAL_OFFER);
    // The jukebox keeps its row in the schedule, unlike the brief offer, and is held back by this
    // flag instead.
    UserFlagExtension::Set(ServerModel::Instance().user_flag_set, UserFlagExtension::MSG_SPECIAL_OFFER_SEASON,
                           std::to_string(SEASON));
}

// The offer exists only as the popup's parameter; neither the schedule nor the statics are
// touched.
void ShowBriefOffer() {
    const auto offer = std::make_shared<ServerStatics::BriefSpecialOffer>();
    offer->payment_id_aos = 511;
    offer->title_info = "BRIEF_OFFER_WEEKEND";
    offer->contents_images = "title:brief_title,character:UI_BRIEF_OFFER";
    Visitor::Show<PopupBriefSpecialOffer>({{PopupBriefSpecialOffer::OFFER, offer}});
}

// The parts are the numbers already bought, joined by commas: "" for none, "2" for one, and
// "1,2,3" for the exhibit named whole.
JukeboxPackage::Offer Jukebox(const std::string& parts) {
    Schedule::Open(PermanentEventExtension::MSG_SPECIAL_OFFER, SEASON);
    const auto known = std::make_shared<ServerDatas::Jukebox>();
    known->season = std::to_string(SEASON);
    known->seqs = parts;
    ServerModel::Instance().jukebox = known;
    // A copy of the first row, so that writing the season below doesn't change the table for
    // others. The table must have at least one row.
    const auto offer = std::make_shared<ServerStatics::MsgSpecialOffer>();
    *offer = *Statics::Instance().msg_special_offer.First().value;
    offer->season = SEASON;
    return offer;
}

void ShowJukebox(const std::string& parts) {
    const auto offer = Jukebox(parts);
    Visitor::Show<PopupMsgOfferShop>({{PopupMsgOfferShop::EPARAM::msgOfferInfo, offer}});
}

// Opens the purchase of a single part for a player who owns none, hence the empty list.
void ShowPart(int part) {
    using enum PopupMsgOfferItemBuy::EPARAM;
    const auto offer = Jukebox("");
    Visitor::Show<PopupMsgOfferItemBuy>({{item_index, part}, {msgOfferInfo, offer}});
}

const bool hasOffers =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupBriefSpecialOffer>(ShowBriefOffer),
                                 Exhibit::Popup<PopupMsgOfferShop>([] { ShowJukebox("2"); }),
                                 Exhibit::Popup<PopupMsgOfferShop>("whole", [] { ShowJukebox("1,2,3"); }),
                                 Exhibit::Popup<PopupMsgOfferItemBuy>([] { ShowPart(3); }),
                                 Exhibit::Popup<PopupMsgOfferDetailView>(),
                                 Exhibit::View("WorldMap_offers", ShowBanners),
                             });

}  // namespace

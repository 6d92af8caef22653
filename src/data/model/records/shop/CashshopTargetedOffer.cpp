/*
 * Keeps the offers made to this player and works out when each ends. The end is the time it was
 * given plus the length in its TargetedOffer row, but no later than that row's own end date.
 */
#include "data/model/records/shop/CashshopTargetedOffer.h"

#include <algorithm>

#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "data/model/ReplyKey.h"
#include "data/statics/RowTime.h"
#include "data/statics/Statics.h"
#include "data/statics/offers/TargetedOffer.h"
#include "engine/Log.h"
#include "engine/values/Text.h"

static const ReplyKey CASHSHOP_TARGETED_OFFER_SET("cashshop_targeted_offer_set",
                                                  &QorServerModel::cashshop_targeted_offer_set);

namespace ServerDatas {

void CashshopTargetedOffer::Describe(Fields& field) {
    FIELDS(field, user_id, offer_id, is_received, updated, created);
    field("EndDate", EndDate, Fields::ONLY_CACHED);
}

static std::optional<TimeSpan> OfferLength(std::string_view text) {
    auto parts = Text::Split(text, ':');
    // More than three parts must be turned away here, as 3 - parts.size() is unsigned and would
    // wrap round to a huge number.
    if (parts.size() > 3) return std::nullopt;
    // So "30:00" becomes "0:30:00", and "45" becomes "0:0:45".
    parts.insert(parts.begin(), 3 - parts.size(), "0");  // the last part is always seconds
    return RowTime::TimeOfDay(Text::Join(parts, ":"));
}

// Needs offer_id and created to be filled in already.
void CashshopTargetedOffer::DecodeFromCustomData(const Json&) {
    Offer = Statics::Instance().targeted_offer.Get(ExtensionMethod::IntValue(offer_id));
    if (!Offer) return;
    const auto given = DateTime::Parse(created);
    if (!given) Log::Warning("The targeted offer " + offer_id + " counts as ended: \"created\" is no date");
    if (const auto length = OfferLength(Offer->event_time)) EndDate = given ? *given + *length : DateTime();
    if (ExtensionMethod::IsNullOrEmpty(Offer->end_date)) return;
    const auto latest = DateTime::Parse(Offer->end_date);
    // The row's date is in local time: with an offset of 9, 18:00 becomes 09:00 before the two are
    // compared.
    EndDate = latest ? std::min(EndDate, latest->AddHours(-QorVXP::GLOBAL_TIME_OFFSET())) : DateTime();
}

}  // namespace ServerDatas

/*
 * Maps the targeted_offer rows and reads the restrictions packed into their limit column. That
 * column stays JSON text in the row, so each getter parses it afresh and picks out its own part.
 * GetLimitVersion alone passes a verdict; the others hand bare values to the caller.
 */
#include "data/statics/offers/TargetedOffer.h"

#include "core/ExtensionMethod.h"
#include "core/platform/QORCommon.h"
#include "data/statics/RowFilter.h"
#include "data/statics/RowTime.h"
#include "data/statics/TableReader.h"

static const bool readsTargetedOffer = TableReader::Add("targeted_offer", &StaticTables::targeted_offer);

namespace ServerStatics {

void TargetedOffer::Describe(Fields& field) {
    FIELDS(field, id, group, category, category_weight, sequence_offer_group, payment_id_aos, payment_id_ios,
           discount_percent, end_date, event_time, respawn_time, open_cash, condition_val_1, condition_val_2,
           condition_val_3, reward_info, limit, popup_data);
}

Json TargetedOffer::GetLimitLevel() const { return Json::Parse(limit)["lv"]; }
int TargetedOffer::GetOfferCount() const { return Json::Parse(limit)["offer_count"].AsInt(); }

Json TargetedOffer::GetLimitPayInfo() const {
    const Json payments = Json::Parse(limit)["pay_info"];
    // A pay_info of another type, such as a single object, becomes an empty Json, so callers get
    // an array or nothing.
    return payments.IsArray() ? payments : Json();
}

bool TargetedOffer::GetLimitVersion() const {
    const Json version = Json::Parse(limit)["version"];
    // Without a ver the market isn't looked at either.
    if (ExtensionMethod::IsNullOrEmpty(version["ver"].View())) return true;
    // The result of CompareVersion must equal chk exactly: with {"ver":"1.2.0"} alone it has to be
    // 1, and the market must be google or ios.
    const int comparison = version.Has("chk") ? version["chk"].AsInt() : 1;
    const std::string markets = version.Has("market") ? version["market"].AsText() : "google,ios";
    return QORCommon::CompareVersion(version["ver"].View()) == comparison &&
           RowFilter::Holds(markets, QORCommon::currentMarketId());
}

const char* TargetedOffer::Nonsense() const {
    // An empty end_date is allowed and sets no latest end.
    return ExtensionMethod::IsNullOrEmpty(end_date) || RowTime::IsDate(end_date) ? nullptr : "end_date";
}

}  // namespace ServerStatics

/*
 * Tells how long the player must wait before an advert may run again. The rewarded forms look up
 * the views of their own row, while interstitials search the views of every row of that form. Last
 * views come from ServerModel, and the form behind each view from Statics.
 */
#include "data/statics/rewards/AdvertiseReward.h"

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/shop/AdUserInfo.h"
#include "data/statics/RowFilter.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsAdvertiseReward = TableReader::Add("advertise_reward", &StaticTables::advertise_reward);

namespace ServerStatics {

void AdvertiseReward::Describe(Fields& field) {
    FIELDS(field, id, enabled, form, type, tier, minimum_payment, daily_limit, cool_time, item_ids, market, min_version,
           max_version, inc_country, dec_country);
}

bool AdvertiseReward::CheckEnabled() const { return RowFilter::IsForClient(*this); }

// Seconds from one advert between two screens to the next
static constexpr Setting INTERSTITIAL_VIEW_COOL_TIME{"interstitial_view_cool_time", 10};

double AdvertiseReward::GetRemainedCoolTime() const {
    const Statics& statics = Statics::Instance();
    const ServerModel& model = ServerModel::Instance();
    if (form != INTERSTITIAL) {
        // Views are keyed by the row id as text. With a cool_time of 5 and a last view 2 minutes
        // ago, 180 seconds remain.
        const auto views = model.ad_user_info_set.Get(Text::From(id));
        return views ? views->LastView().AddMinutes(cool_time).Left().TotalSeconds() : -1;
    }

    std::optional<ServerTime> latest;  // all interstitials share one pause
    for (const auto& [key, views] : model.ad_user_info_set) {
        const auto row = statics.advertise_reward.Get(ExtensionMethod::IntValue(views->id));
        // An empty optional compares below any value, so the first interstitial found is always
        // taken.
        if (row && row->form == INTERSTITIAL && views->LastView() > latest) latest = views->LastView();
    }
    // The shared pause replaces the row's own cool_time: with 10, a view 4 seconds ago leaves 6.
    const int pause = INTERSTITIAL_VIEW_COOL_TIME();
    return latest ? latest->AddSeconds(pause).Left().TotalSeconds() : -1;
}

}  // namespace ServerStatics

#include <algorithm>
#include <map>

#include "data/model/records/shop/CashshopTargetedOffer.h"
#include "data/model/records/shop/PaymentStatsTotal.h"
#include "data/statics/offers/TargetedOffer.h"
#include "engine/DrivenDate.h"
#include "engine/values/Text.h"
#include "server/offline/PlayingOffline.h"
#include "shop/TargetedOfferFilter.h"
#include "shop/TargetedOfferManager.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"

// The cash shop's own offers, for players who come once a day: the game chooses them, and the local server keeps them.
namespace {

class TargetedOffers : public PlayingOffline, public testing::WithParamInterface<std::tuple<int, bool>> {
protected:
    static constexpr int WEEKS_TO_WAIT = 6, STAGES_A_DAY = 3, AFTER_THE_LAST_STAGE = 61;

    static void Join(int day) {
        DrivenDate::Start(DateTime(2026, 12, 28, 12).AddDays(day));
        Start(true);
        LocalDataManager::Instance().Init("55");
    }

    // They lose a stage four times on every third day, and have no hammers left.
    static void Come(int day) {
        const int stage = std::min(1 + day * STAGES_A_DAY, AFTER_THE_LAST_STAGE);
        Model().ParseServerResponse(R"({"data": {"stage_info": {"current_stage": )" + std::to_string(stage) + "}}}");
        ELOCAL_DATA_KEY::INGAME_DATA_STAGE_FAIL_COUNT.Set(day % 3 == 0 ? 4 : 0);
        TargetedOfferManager::Instance().CheckNewOffer();
        for (int call = 0; call < 2; ++call) Drain();  // what they hold, and perhaps a new one
    }

    // How far an offer came at best on its way to the player.
    enum class EKeptBackBy { CATEGORY, LIMIT, GROUP };
    static EKeptBackBy WhatKeepsBack(const ServerStatics::TargetedOffer& row) {
        TargetedOfferFilter filter;
        filter.Init();
        if (!TargetedOfferFilter::GetCategoryResult(row)) return EKeptBackBy::CATEGORY;
        return filter.CheckLimit(row) ? EKeptBackBy::GROUP : EKeptBackBy::LIMIT;
    }
    static std::string Explained(int id, EKeptBackBy reason) {
        const auto row = Statics::Instance().targeted_offer.Get(id);
        switch (reason) {
            case EKeptBackBy::CATEGORY: return Text::Format("the rule of its category {0} never held", row->category);
            case EKeptBackBy::LIMIT: return "its \"limit\", or that of its payment, never let it pass";
            default:
                return Text::Format("others came first: is its group {0} in the \"group_order\" of the row 9999?",
                                    row->group);
        }
    }

    static void Buy(int payment) {
        const auto record = std::make_shared<ServerDatas::PaymentStatsTotal>();
        record->payment_id = std::to_string(payment);
        record->cnt = "1";
        record->created = DateTime::UtcNow().ToText();
        Model().payment_stats_total_set.Set(record->payment_id, record);
    }
};

}  // namespace

TEST_P(TargetedOffers, AllComeWithinSixWeeks) {
    const auto [joined, buys] = GetParam();
    Join(joined);
    std::map<int, EKeptBackBy> awaited;
    for (const auto& [id, row] : Statics::Instance().targeted_offer)
        if (row->GetPaymentId() > 0 &&
            (buys || row->category != TargetedOfferFilter::CATEGORY_ID_AFTER_BUYING_X_PAYMENT))
            awaited.emplace(id, EKeptBackBy::CATEGORY);
    ASSERT_FALSE(awaited.empty());
    for (int day = 0; day < 7 * WEEKS_TO_WAIT && !awaited.empty(); ++day) {
        Come(day);
        for (auto& [id, reason] : awaited)
            reason = std::max(reason, WhatKeepsBack(*Statics::Instance().targeted_offer.Get(id)));
        for (const auto& held : TargetedOfferManager::Instance().GetOffersToDisplay()) {
            awaited.erase(held->Offer->id);
            if (buys) Buy(held->Offer->GetPaymentId());
        }
        Later(TimeSpan::FromDays(1));
    }
    for (const auto& [id, reason] : awaited)
        ADD_FAILURE() << "offer " << id << " came to nobody: " << Explained(id, reason);
}

// Only an offer with an end, or one for a season of the night shift, depends on the day. The last one is after both
// summers that the calendar's tests walk through.
INSTANTIATE_TEST_SUITE_P(Joined, TargetedOffers, testing::Combine(testing::Values(0, 5, 10, 700), testing::Bool()));

#include "shop/offers/InduceItemPurchaseController.h"

#include "core/GameConfig.h"
#include "core/platform/QorPaymentSettings.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/clocks/InfinityItemChecker.h"
#include "data/model/records/UserAttr.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/offers/FailItemOffer.h"
#include "data/statics/shop/ItemPackage.h"
#include "engine/values/Random.h"
#include "puzzle/goals/MissionManager.h"
#include "stage/items/InGameItemManager.h"
#include "stage/popups/PopupInGameInduce.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tube/EveryoneTubeManager.h"
#include "ui/popup/PopupManager.h"

using ItemOffer = InduceItemPurchaseController::Offer;
using ItemOffers = InduceItemPurchaseController::Offers;
using ServerStatics::FailItemOffer;
using ServerStatics::ItemPackage;

// Whether it is due

static bool CanTryAgainWithABooster() {
    const ServerModel& player = ServerModel::Instance();
    return player.HasHeart() && !player.InfinityItemChecker->HasPassiveItems() && !GameConfig::INGAME_TESTER &&
           !EveryoneTubeManager::it().IsPlaying();
}

// Losses in a row from one offer of a booster to the next; 0: there is none
static constexpr Setting FAIL_ITEM_OFFER_TIME{"fail_item_offer_time", 0};
// The same losses in the European edition
static constexpr Setting FAIL_ITEM_OFFER_TIME_EU{"fail_item_offer_time_eu", 0};

static bool IsDue() {
    const int interval = QorPaymentSettings::IsEuropeanEdition() ? FAIL_ITEM_OFFER_TIME_EU() : FAIL_ITEM_OFFER_TIME();
    const InGameDataManager& record = InGameDataManager::it();
    return interval > 0 && record.GetStageFailCount() / interval > record.GetInducePopupOfferedTime();
}

bool InduceItemPurchaseController::SetItem() {
    _target = CanTryAgainWithABooster() && IsDue() ? GetOfferTarget() : nullptr;
    return _target != nullptr;
}

// Which one

// 0 when its package is missing or holds none.
static int BoosterOf(const FailItemOffer& offer) {
    const auto package = ItemPackage::GetItemPackageById(offer.item_package_id);
    const auto items = package ? ItemIdsData::ParseItemIDs(package->item_ids) : std::vector<ItemIdsData>();
    return items.empty() ? 0 : items.front().item_subId;
}

bool InduceItemPurchaseController::CheckTargetOfferValid(const FailItemOffer& inTarget) {
    const InGameItemManager& items = InGameItemManager::it();
    const int booster = BoosterOf(inTarget);
    return booster > 0 && !items.IsNotAllowedItem(booster) &&
           items.GetItemUnlockStage(booster) < MissionManager::it().TrimmedStageId();
}

ItemOffer InduceItemPurchaseController::GetOfferTarget() {
    const int cash = ServerModel::Instance().user_attr->cash;
    ItemOffers owned, affordable, tooDear;
    for (const auto& [id, row] : Statics::Instance().fail_item_offer) {
        if (!CheckTargetOfferValid(*row)) continue;
        const int price = ItemPackage::GetItemPackageById(row->item_package_id)->cash;
        if (InGameItemManager::OwnedCount(BoosterOf(*row)) > 0) owned.push_back(row);
        else (cash < price ? tooDear : affordable).push_back(row);
    }
    if (!owned.empty()) return GetOfferByRatio(owned);
    return GetOfferByRatio(affordable.empty() ? tooDear : affordable);
}

// The rates lie end to end on a line; the answer is the row at that place, or null beyond the last one.
static ItemOffer RowAt(int place, const ItemOffers& rows) {
    for (const ItemOffer& row : rows)
        if ((place -= row->rate) < 0) return row;
    return nullptr;
}

ItemOffer InduceItemPurchaseController::GetOfferByRatio(const ItemOffers& inTargets) {
    int sum = 0;
    for (const ItemOffer& row : inTargets) sum += row->rate;
    return RowAt(Random::Int(0, sum), inTargets);
}

ItemOffer InduceItemPurchaseController::GetTargetOffer() {
    ItemOffers rows;
    for (const auto& [id, row] : Statics::Instance().fail_item_offer) rows.push_back(row);
    return RowAt(Random::Int(0, 100), rows);
}

// Showing it

void InduceItemPurchaseController::OpenPopup(std::function<void()> inCallback) {
    const auto goOn = [inCallback = std::move(inCallback)](const Parameters&) {
        if (inCallback) inCallback();
    };
    if (!_target) return goOn(nullptr);
    InGameDataManager::it().UpdateInducePopupOfferedTime();
    PopupManager::Instance().Show<PopupInGameInduce>({{PopupInGameInduce::EParam::TARGET, _target}}, goOn);
}

/*
 * Registers the table "item_package", finds packages by id or by the one item they sell, and
 * decides whether a package can be had. IsAvailablePackage gathers the player's purchases from
 * ServerModel and leaves the decision to IsAvailableItem, which depends only on its arguments, the
 * row and the country.
 */
#include "data/statics/shop/ItemPackage.h"

#include "account/QorVXP.h"
#include "core/ExtensionMethod.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/records/shop/PackageStatus.h"
#include "data/statics/RowTime.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsItemPackage = TableReader::Add("item_package", &StaticTables::item_package);

namespace ServerStatics {

void ItemPackage::Describe(Fields& field) {
    FIELDS(field, id, name, resource_name, category, type, order, tag, item_ids, event_id, cash, coin, dc_original,
           dc_percent, country, desc, condition_value, available_time, available_count, started, ended, google_c_ver,
           google_chk, ios_c_ver, ios_chk, chk);
}

std::shared_ptr<ItemPackage> ItemPackage::GetItemPackageById(int packageId) {
    return Statics::Instance().item_package.Get(packageId);
}

int ItemPackage::GetItemPackageByItemId(int itemId, int ofCategory, int ofType) {
    for (const auto& [packageId, package] : Statics::Instance().item_package) {
        if (package->category != ofCategory || package->type != ofType) continue;
        const auto items = ItemIdsData::ParseItemIDs(package->item_ids);
        // A package with two goods is passed over even if one of them is the item.
        if (items.size() == 1 && items[0].item_subId == itemId) return packageId;
    }
    return -1;
}

bool ItemPackage::IsAvailablePackage(int packageId, DateTime now) {
    // Stays 0 for a package without a status, which then counts as never bought.
    int bought = 0;
    for (const auto& status : ServerModel::Instance().package_status_list)
        if (ExtensionMethod::IntValue(status->package_id) == packageId) bought = ExtensionMethod::IntValue(status->cnt);
    const auto package = GetItemPackageById(packageId);
    // An unknown id gives false.
    return package && package->IsAvailableItem(now, 0, bought);
}

bool ItemPackage::IsAvailableItem(DateTime now, double baseTime, int buyCnt) const {
    if (!RowTime::IsWithin(now, started, ended)) return false;
    if (available_count == 0 && available_time == 0) return true;
    // With available_count 2, a player who has bought one may buy again, and one who has bought
    // two may not.
    if (available_count >= 1 && buyCnt >= available_count) return false;
    // With available_time 30 the package is still available exactly 30 minutes after baseTime, and
    // no longer after that.
    if (available_time >= 1 && DateTime::FromUnixMilliseconds(baseTime).AddMinutes(available_time) < now) return false;
    // A player in "JP" is looked up as "US", so "KR,US" lets him in and "KR" does not.
    return Text::Contains(country, QorVXP::VX_COUNTRY_ISO() == "KR" ? "KR" : "US");
}

// The shops don't ask for the dates, so a package may do without them.
const char* ItemPackage::Nonsense() const {
    return !RowTime::IsDateOrEmpty(started) ? "started" : !RowTime::IsDateOrEmpty(ended) ? "ended" : nullptr;
}

}  // namespace ServerStatics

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
    field("id", id);
    field("name", name);
    field("resource_name", resource_name);
    field("category", category);
    field("type", type);
    field("order", order);
    field("tag", tag);
    field("item_ids", item_ids);
    field("event_id", event_id);
    field("cash", cash);
    field("coin", coin);
    field("dc_original", dc_original);
    field("dc_percent", dc_percent);
    field("country", country);
    field("desc", desc);
    field("condition_value", condition_value);
    field("available_time", available_time);
    field("available_count", available_count);
    field("started", started);
    field("ended", ended);
    field("google_c_ver", google_c_ver);
    field("google_chk", google_chk);
    field("ios_c_ver", ios_c_ver);
    field("ios_chk", ios_chk);
    field("chk", chk);
}

std::shared_ptr<ItemPackage> ItemPackage::GetItemPackageById(int packageId) {
    return Statics::Instance().item_package.Get(packageId);
}

int ItemPackage::GetItemPackageByItemId(int itemId, int ofCategory, int ofType) {
    for (const auto& [packageId, package] : Statics::Instance().item_package) {
        if (package->category != ofCategory || package->type != ofType) continue;
        const auto items = ItemIdsData::ParseItemIDs(package->item_ids);
        if (items.size() == 1 && items[0].item_subId == itemId) return packageId;
    }
    return -1;
}

bool ItemPackage::IsAvailablePackage(int packageId, DateTime now) {
    int bought = 0;
    for (const auto& status : ServerModel::Instance().package_status_list)
        if (ExtensionMethod::IntValue(status->package_id) == packageId) bought = ExtensionMethod::IntValue(status->cnt);
    const auto package = GetItemPackageById(packageId);
    return package && package->IsAvailableItem(now, 0, bought);
}

bool ItemPackage::IsAvailableItem(DateTime now, double baseTime, int buyCnt) const {
    if (!RowTime::IsWithin(now, started, ended)) return false;
    if (available_count == 0 && available_time == 0) return true;
    if (available_count >= 1 && buyCnt >= available_count) return false;
    if (available_time >= 1 && DateTime::FromUnixMilliseconds(baseTime).AddMinutes(available_time) < now) return false;
    return Text::Contains(country, QorVXP::VX_COUNTRY_ISO() == "KR" ? "KR" : "US");
}

// The shops don't ask for the dates, so a package may do without them.
const char* ItemPackage::Nonsense() const {
    return !RowTime::IsDateOrEmpty(started) ? "started" : !RowTime::IsDateOrEmpty(ended) ? "ended" : nullptr;
}

}  // namespace ServerStatics

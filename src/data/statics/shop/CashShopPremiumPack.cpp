#include "data/statics/shop/CashShopPremiumPack.h"

#include "data/statics/TableReader.h"

static const bool readsCashShopPremiumPack =
    TableReader::Add("cash_shop_premium_pack", &StaticTables::cash_shop_premium_pack);
static const bool readsCashItem = TableReader::Add("cash_item", &StaticTables::cash_item);

namespace ServerStatics {

void CashShopPremiumPack::Describe(Fields& field) {
    field("id", id);
    field("title", title);
    field("condition_val", condition_val);
}

void CashItem::Describe(Fields& field) {
    field("id", id);
    field("event_id", event_id);
    field("shop_category", shop_category);
    field("order", order);
    field("cash", cash);
    field("type", type);
    field("count", count);
    field("count_bonus", count_bonus);
    field("bg_image_path", bg_image_path);
    field("image_path", image_path);
}

}  // namespace ServerStatics

/*
 * Registers two tables, the looks of the premium pack and the cash items, and names the fields of
 * their rows. Each table needs its own Add, as each has its own member in StaticTables.
 */
#include "data/statics/shop/CashShopPremiumPack.h"

#include "data/statics/TableReader.h"

static const bool readsCashShopPremiumPack =
    TableReader::Add("cash_shop_premium_pack", &StaticTables::cash_shop_premium_pack);
static const bool readsCashItem = TableReader::Add("cash_item", &StaticTables::cash_item);

namespace ServerStatics {

void CashShopPremiumPack::Describe(Fields& field) { FIELDS(field, id, title, condition_val); }

void CashItem::Describe(Fields& field) {
    FIELDS(field, id, event_id, shop_category, order, cash, type, count, count_bonus, bg_image_path, image_path);
}

}  // namespace ServerStatics

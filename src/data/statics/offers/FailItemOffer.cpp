#include "data/statics/offers/FailItemOffer.h"

#include "data/statics/TableReader.h"

static const bool readsFailItemOffer = TableReader::Add("fail_item_offer", &StaticTables::fail_item_offer);

namespace ServerStatics {

void FailItemOffer::Describe(Fields& field) {
    field("id", id);
    field("title", title);
    field("contents", contents);
    field("item_package_id", item_package_id);
    field("rate", rate);
    field("bonus_ferrow", bonus_ferrow);
}

}  // namespace ServerStatics

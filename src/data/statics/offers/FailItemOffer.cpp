/*
 * Registers fail_item_offer and maps its columns to a plain row, without choosing among the offers
 * by rate.
 */
#include "data/statics/offers/FailItemOffer.h"

#include "data/statics/TableReader.h"

static const bool readsFailItemOffer = TableReader::Add("fail_item_offer", &StaticTables::fail_item_offer);

namespace ServerStatics {

void FailItemOffer::Describe(Fields& field) { FIELDS(field, id, title, contents, item_package_id, rate, bonus_ferrow); }

}  // namespace ServerStatics

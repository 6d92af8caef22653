#include "data/statics/offers/BriefSpecialOffer.h"

#include "data/statics/TableReader.h"

static const bool readsBriefSpecialOffer = TableReader::Add("brief_special_offer", &StaticTables::brief_special_offer);

namespace ServerStatics {

void BriefSpecialOffer::Describe(Fields& field) {
    field("id", id);
    field("payment_id_aos", payment_id_aos);
    field("payment_id_ios", payment_id_ios);
    field("title_info", title_info);
    field("sale_info", sale_info);
    field("contents_images", contents_images);
    field("extra_images_1", extra_images_1);
    field("extra_images_2", extra_images_2);
    field("extra_images_3", extra_images_3);
    field("banner", banner);
}

}  // namespace ServerStatics

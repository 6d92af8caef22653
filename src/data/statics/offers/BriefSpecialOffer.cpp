/*
 * Registers brief_special_offer and maps its columns; the entry lists for title, sale and pictures
 * stay raw text, so nothing here checks their form.
 */
#include "data/statics/offers/BriefSpecialOffer.h"

#include "data/statics/TableReader.h"

static const bool readsBriefSpecialOffer = TableReader::Add("brief_special_offer", &StaticTables::brief_special_offer);

namespace ServerStatics {

void BriefSpecialOffer::Describe(Fields& field) {
    FIELDS(field, id, payment_id_aos, payment_id_ios, title_info, sale_info, contents_images, extra_images_1,
           extra_images_2, extra_images_3, banner);
}

}  // namespace ServerStatics

/*
 * Finds the letter offer of a season and reads single parts out of its comma lists. Names and
 * payments both go through WordAt, which gives "" for a place outside the list. The two lists
 * start at different parts, so their offsets differ.
 */
#include "data/statics/offers/MsgSpecialOffer.h"

#include "core/ExtensionMethod.h"
#include "data/statics/Statics.h"
#include "data/statics/TableReader.h"
#include "engine/values/Text.h"

static const bool readsMsgSpecialOffer = TableReader::Add("msg_special_offer", &StaticTables::msg_special_offer);

namespace ServerStatics {

void MsgSpecialOffer::Describe(Fields& field) {
    FIELDS(field, id, season, free_item_ids, payment_id, bundle_path, item_names, letter, event_msg_id,
           daily_reward_times, start_lua_script, end_lua_script);
}

std::shared_ptr<MsgSpecialOffer> MsgSpecialOffer::GetBySeason(int season) {
    // If a season occurs twice, the first match in the table's order wins.
    for (const auto& [id, offer] : Statics::Instance().msg_special_offer)
        if (offer->season == season) return offer;
    return nullptr;
}

static std::string WordAt(std::string_view words, int place) {
    const auto all = Text::Split(words, ',');
    return place >= 0 && place < int(all.size()) ? std::string(all[size_t(place)]) : "";
}

std::string MsgSpecialOffer::NameOfPart(int part) const { return WordAt(item_names, part - 1); }

int MsgSpecialOffer::PaymentOfPart(int part) const {
    // Payments begin at part 2: with "31,32/40", part 3 reads place 1 of "31,32" and gives 32,
    // while part 1 asks for place -1 and gets "".
    return ExtensionMethod::IntValue(WordAt(Text::Split(payment_id, '/')[0], part - 2));
}

}  // namespace ServerStatics

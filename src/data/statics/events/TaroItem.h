#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// A card or a reward of the daily card draw. Statics::taro_card has the cards.
struct TaroItem {
    int id = 0;
    std::string reward_type;
    int card_id = 0;  // an EventHelper::Taro::CardID
    std::string item_ids;
    float param = 0;  // how strong the card's luck is
    int weight = 0;   // the server draws by these two
    std::string weight_modifier;
    std::string fortune_message;  // text keys with commas between, of which one is shown

    bool IsCard() const { return card_id != 0 && reward_type == "card"; }

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics

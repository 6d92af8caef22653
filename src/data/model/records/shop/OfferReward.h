#pragma once

#include <string>

class Fields;

namespace ServerDatas {

// A reward of an offer.
struct OfferReward {
    std::string id;
    std::string purchased;  // "true" once the player has bought it

    void Describe(Fields& field);
};

}  // namespace ServerDatas

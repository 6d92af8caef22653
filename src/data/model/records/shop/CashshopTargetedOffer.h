#pragma once

#include <memory>
#include <string>

#include "engine/values/DateTime.h"

class Fields;
class Json;

namespace ServerStatics {
struct TargetedOffer;
}

namespace ServerDatas {

// A targeted offer that the player has been given.
struct CashshopTargetedOffer {
    std::string user_id, offer_id;
    std::string is_received;  // "true" once they have seen it
    std::string updated, created;

    std::shared_ptr<ServerStatics::TargetedOffer> Offer;  // null when it came from the cache, or has no row
    DateTime EndDate;                                     // UTC; long past when a date or the length can't be read

    void Describe(Fields& field);
    void DecodeFromCustomData(const Json& json);
};

}  // namespace ServerDatas

#pragma once

#include <string>

class Fields;

namespace ServerStatics {

// One of the packages that a season offer sells together.
struct SeasonOffer {
    int id = 0;
    int offer_id = 0;        // its picture and its purchase go by this number
    int condition_val = 0;   // the subevent_id of its event
    int payment_id_aos = 0;  // below 0: it is free
    int payment_id_ios = 0;
    std::string item_ids;
    int related_event_type = 0, seasonal_item = 0;  // it also gives so many items of that event
    std::string final_reward_data, popup_data;      // of the whole offer; the first row that has them counts

    int GetPaymentId() const { return payment_id_aos; }

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics

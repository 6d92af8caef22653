#pragma once

#include <string>

#include "engine/values/Json.h"

class Fields;

namespace ServerStatics {

// An offer that a player is given for a while, once a rule holds for them.
struct TargetedOffer {
    int id = 0;
    int group = 0;                 // one offer is drawn from a group
    int category = 0;              // the rule
    int category_weight = 0;       // its chance in the group
    int sequence_offer_group = 0;  // offers with the same one come one after another; below 0 for none
    int payment_id_aos = 0, payment_id_ios = 0;
    int discount_percent = 0;  // below 0: no badge
    std::string end_date;      // when it ends at the latest, in the player's time zone
    std::string event_time;    // how long it lasts: "72:00:00", "1:30" or "90" seconds
    int respawn_time = 0;
    int open_cash = 0;                                              // coins in the effect when it opens
    std::string condition_val_1, condition_val_2, condition_val_3;  // what the rule needs
    std::string reward_info;
    std::string limit;  // JSON; what can't be read limits nothing
    std::string popup_data;

    int GetPaymentId() const { return payment_id_aos; }
    bool IsSequenceOffer() const { return sequence_offer_group >= 0; }

    // The parts of limit. None or 0 where it has no such part.
    Json GetLimitLevel() const;
    Json GetLimitPayInfo() const;
    int GetOfferCount() const;
    bool GetLimitVersion() const;  // whether this client may get the offer

    const char* Nonsense() const;

    int GetKey() const { return id; }
    void Describe(Fields& field);
};

}  // namespace ServerStatics

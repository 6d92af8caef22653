// Not built: tickets, and accepting a purchase

#include "localserver/Call.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

const Feature PAYMENT{{
    {"payment/payment/stat", Read("payment_stats_total_set")},
}};

}  // namespace

}  // namespace Local

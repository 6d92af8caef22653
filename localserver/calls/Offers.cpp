// Not built: the daily cash, and targeted, free, jukebox and season offers

#include "localserver/Call.h"
#include "localserver/Feature.h"

namespace Local {

namespace {

void SendCashShop(Call& call) {
    call.AnswerWith("cashshop_info");
    call.AnswerWith("cashshop_targeted_offer_set");
}

const Feature OFFERS{{
    {"cashshop", SendCashShop},
}};

}  // namespace

}  // namespace Local

#pragma once

#include "server/calls/Call.h"

// Purchases with money and with cash, the cash shop and its offers.
struct PaymentCalls : CallFamily {
    static constexpr Call<MaybeText, MaybeText, MaybeText, JsonValue, JsonValue> payment_cash_accept{
        Method::PAYMENT_CASH_ACCEPT, {USER_ID, PAYMENT_TICKET, CAMPAIGN, PAYMENT_ENC, PURCHASE_DATA, OPTIONAL_DATA}};
    static constexpr Call<> payment_cash_status{Method::PAYMENT_CASH_STATUS, {USER_ID}};
    static constexpr Call<Number, Number> payment_cash_item{Method::PAYMENT_CASH_ITEM, {USER_ID, CASH_ITEM_ID, COUNT}};
    static constexpr Call<Number, Number> payment_item{Method::PAYMENT_ITEM, {USER_ID, ITEM_ID, COUNT}};
    static constexpr Call<> payment_package_status{Method::PAYMENT_PACKAGE_STATUS, {USER_ID}};
    static constexpr Call<Number> payment_roulette{Method::PAYMENT_ROULETTE, {USER_ID, ROULETTE_ID}};
    static constexpr Call<Number> payment_animalfriend_slot{Method::PAYMENT_ANIMALFRIEND_SLOT, {USER_ID, SLOT_NUM}};
    static constexpr Call<> payment_payment_stat{Method::PAYMENT_PAYMENT_STAT, {USER_ID}};
    static constexpr Call<> payment_payment_reset{Method::PAYMENT_PAYMENT_RESET, {USER_ID}};

    static constexpr Call<Number, MaybeText> wpayment_cash_ticket{Method::WPAYMENT_CASH_TICKET,
                                                                  {USER_ID, PAYMENT_ID, GIFT_TARGET_ID}};
    static constexpr Call<> wpayment_receive_cashtree{Method::WPAYMENT_RECEIVE_CASHTREE, {USER_ID}};
    static constexpr Call<Number, MaybeText, MaybeText> wpayment_samsung_accept{Method::WPAYMENT_SAMSUNG_ACCEPT,
                                                                                {USER_ID, TICKET_ID, VER, PURCHASE_ID}};
    static constexpr Call<JsonValue> wpayment_mycard_auth{Method::WPAYMENT_MYCARD_AUTH, {USER_ID, AUTHDATA}};
    static constexpr Call<MaybeText, JsonValue> wpayment_mycard_accept{Method::WPAYMENT_MYCARD_ACCEPT,
                                                                       {USER_ID, CODE, RECEIPT}};
    static constexpr Call<> wpayment_mycard_Inform{Method::WPAYMENT_MYCARD_INFORM, {}};
    static constexpr Call<> wpayment_mycard_recover{Method::WPAYMENT_MYCARD_RECOVER, {USER_ID}};
    static constexpr Call<> wpayment_mycard_receipt{Method::WPAYMENT_MYCARD_RECEIPT, {}};
    static constexpr Call<> wpayment_cashtree_info{Method::WPAYMENT_CASHTREE_INFO, {USER_ID}};
    static constexpr Call<MaybeText, MaybeText, MaybeText> wpayment_cashtree_set{
        Method::WPAYMENT_CASHTREE_SET, {USER_ID, START_DATE, LAST_RECV_DATE, END_DATE}};
    static constexpr Call<> wpayment_cashtree_reset{Method::WPAYMENT_CASHTREE_RESET, {USER_ID}};
    static constexpr Call<Number, Number> wpayment_installJukebox{Method::WPAYMENT_INSTALLJUKEBOX,
                                                                  {USER_ID, SEASON, SEQ}};
    static constexpr Call<Number> wpayment_jukebox{Method::WPAYMENT_JUKEBOX, {USER_ID, SEASON}};
    static constexpr Call<MaybeText, MaybeText> wpayment_jukebox_set{Method::WPAYMENT_JUKEBOX_SET,
                                                                     {USER_ID, LAST_RECV_DATE, END_DATE}};
    static constexpr Call<> wpayment_jukebox_test{Method::WPAYMENT_JUKEBOX_TEST, {USER_ID}};
    static constexpr Call<> wpayment_jukebox_reset{Method::WPAYMENT_JUKEBOX_RESET, {USER_ID}};
    static constexpr Call<Number> wpayment_freeOffer{Method::WPAYMENT_FREEOFFER, {USER_ID, ITEM_ID}};

    static constexpr Call<> cashshop{Method::CASHSHOP, {USER_ID}};
    static constexpr Call<> cashshop_getDailyCash{Method::CASHSHOP_GETDAILYCASH, {USER_ID}};
    static constexpr Call<Number> cashshop_addTargetedOfferInfo{Method::CASHSHOP_ADDTARGETEDOFFERINFO,
                                                                {USER_ID, OFFER_ID}};
    static constexpr Call<Number> cashshop_getTargetedOfferCash{Method::CASHSHOP_GETTARGETEDOFFERCASH,
                                                                {USER_ID, OFFER_ID}};
    static constexpr Call<> cashshop_resetDailyCash{Method::CASHSHOP_RESETDAILYCASH, {USER_ID}};
    static constexpr Call<> cashshop_moveDailyCashDate{Method::CASHSHOP_MOVEDAILYCASHDATE, {USER_ID}};
    static constexpr Call<Number> cashshop_resetTargetedOffer{Method::CASHSHOP_RESETTARGETEDOFFER, {USER_ID, OFFER_ID}};
    static constexpr Call<Number> cashshop_deleteTargetedOffer{Method::CASHSHOP_DELETETARGETEDOFFER,
                                                               {USER_ID, OFFER_ID}};
    static constexpr Call<> cashshop_reset{Method::CASHSHOP_RESET, {USER_ID}};

    static constexpr Call<Number> seasonoffer{Method::SEASONOFFER, {USER_ID, RACE_ID}};
    static constexpr Call<Number, Number> seasonoffer_reward{Method::SEASONOFFER_REWARD, {USER_ID, RACE_ID, OFFER_ID}};
    static constexpr Call<Number> seasonoffer_delete{Method::SEASONOFFER_DELETE, {USER_ID, RACE_ID}};

protected:  // Server stands in for these
    static constexpr Call<Number, MaybeText> payment_cash_ticket{Method::PAYMENT_CASH_TICKET,
                                                                 {USER_ID, PAYMENT_ID, GIFT_TARGET_ID}};
    static constexpr Call<Number, MaybeText, Number> payment_package{Method::PAYMENT_PACKAGE,
                                                                     {USER_ID, PACKAGE_ID, SHOP_TYPE, COUNT}};
};

/*
 * Fills the player's model with records of the day's free cash, hearts, ad views and a card, each
 * read from JSON as if a reply had brought them. One reading of the server time dates them all, so
 * that time has to be set before the call.
 */
#pragma once

#include "data/model/ServerModel.h"
#include "data/model/records/events/TaroInfo.h"
#include "data/model/records/races/RoyaleInfo.h"
#include "data/model/records/shop/AdUserInfo.h"
#include "data/model/records/shop/CashshopInfo.h"
#include "engine/values/FieldsJson.h"

// What comes once a day and is noted by the server: the answers of a moment at which all of it comes.
inline void ReceiveDailyRecords() {
    ServerModel& player = ServerModel::Instance();
    const DateTime now = player.serverTime();
    const auto receive = [](auto& record, const Json& json) {
        // A new object is made each time, so a field that the JSON leaves out starts from its
        // default and not from an earlier value.
        record = std::make_shared<typename std::decay_t<decltype(record)>::element_type>();
        FromJson(json, *record);
    };
    receive(player.cashshop_info, Json::Object().Set("free_cash_received_date", now.ToText()));
    // This time is in whole seconds, so 1579089600123 becomes 1579089600, while the date of the
    // views below keeps its milliseconds.
    receive(player.royale_private_info, Json::Object().Set("send_heart_time", now.UnixMilliseconds() / 1000));
    std::shared_ptr<ServerDatas::AdUserInfo> views;
    receive(views, Json::Object().Set("id", "1").Set("count", 1).Set("date", now.UnixMilliseconds()));
    player.ad_user_info_set.Set("1", views);
    std::shared_ptr<ServerDatas::TaroCard> card;
    receive(card, Json::Object().Set("id", 1).Set("received_date", now.ToText()));
    player.taro_card_set.Set("1", card);
}

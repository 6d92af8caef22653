/*
 * Checks how a reply's messages, albums and parcels are unpacked: item texts become rewards, a
 * gift code leads to its table row, and arrays of numbers become lists. Passing a message through
 * bytes and through JSON shows that the derived reward is cached but not sent.
 */
#include "data/Tables.h"
#include "data/model/records/Message.h"
#include "data/model/records/RecordJson.h"
#include "data/model/records/messages/Parcel.h"
#include "data/model/records/world/Album.h"
#include "data/statics/events/EventGifts.h"
#include "engine/values/FieldsBinary.h"

namespace {

using MessageRecords = Tables;

TEST_F(MessageRecords, WhatAMessageBringsIsCachedAndNeverSent) {
    Table("event_gifts", R"([{"code": "MUG"}])");
    State(R"({"message_set": {"1": {"m_type": 8, "item_ids": "3:105:2", "emblem": 4, "expire": 5, "title": "Hello"},
        "2": {"m_type": 3000, "tm": 1546300800000, "expire": 5, "item_ids": "3:105:2,1:0:5"},
        "3": {"m_type": 1503, "item_ids": "event_gifts", "gift_code": "MUG"}}})");
    ServerDatas::Message gift;
    ASSERT_TRUE(FromBytes(ToBytes(*model.message_set.Get("1")), gift));
    // "3:105:2" is split into type 3, id 105 and quantity 2.
    EXPECT_EQ(std::tuple(int(gift.rewardType), gift.rewardSubType, gift.rewardQuantity), std::tuple(3, 105, 2));
    EXPECT_EQ(std::tuple(gift.team_emblem, gift.expire, gift.title), std::tuple(4, 5, "Hello"));
    EXPECT_EQ(ServerDatas::EncodeAsJson(gift).Write(), R"({"m_type":"8"})");
    EXPECT_FALSE(gift.isEventType());

    // For this type the end is worked out from tm and replaces the 5 sent: 1546300800000 + 12 *
    // 3600 * 1000 = 1546344000000.
    EXPECT_EQ(model.message_set.Get("2")->expire, 1546344000000) << "a royale's heart lasts 12 hours";
    // Two items in one text are no single reward, so the quantity stays 0.
    EXPECT_EQ(model.message_set.Get("2")->rewardQuantity, 0);
    EXPECT_TRUE(model.message_set.Get("3")->isEventType());
    EXPECT_EQ(model.message_set.Get("3")->targetEventGift(), statics.event_gifts.Get("MUG"));
}

TEST_F(MessageRecords, ArraysOfNumbersBecomeLists) {
    State(R"({"album_set": {"1": {"id": 1, "item_ids": [3, "x", 5]}}})");
    // "x" becomes 0 instead of being dropped, so the other numbers keep their places.
    EXPECT_EQ(model.album_set.Get("1")->userItem, std::vector({3, 0, 5}));
    EXPECT_EQ(ServerDatas::EncodeAsJson(*model.album_set.Get("1")).Write(), R"({"id":"1"})");

    ServerDatas::ParcelStat parcels;
    FromJson(Json::Parse(R"({"opened_npc": [3, 5]})"), parcels);
    EXPECT_EQ(parcels.openedNpc, std::vector({3, 5}));
    FromJson(Json::Object(), parcels);
    // A missing array empties the list, so the 3 and 5 read before don't remain.
    EXPECT_TRUE(parcels.openedNpc.empty());
}

}  // namespace

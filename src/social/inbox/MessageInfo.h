#pragma once

#include <optional>
#include <string>

#include "data/model/records/Message.h"
#include "engine/values/DateTime.h"

// An entry of the inbox, ready to be shown: its texts come from the message itself, else from its event, its campaign
// or its kind.
struct MessageInfo {
    using EMessageType = ServerDatas::EMessageType;

    explicit MessageInfo(ServerDatas::Message& msg);  // also turns the "\n" of the record's texts into line breaks

    int GetHeartCount() const;
    bool HasHeartReward() const { return GetHeartCount() > 0; }
    bool HasHeartInfiniteReward() const;
    bool IsSocialHeartMessage() const;
    bool IsJustConfirm() const;  // it only says something

    std::string id;
    std::string sender_id, sender_name;
    double tm = 0;  // when it was sent, ms since 1970
    std::string messageTitle;
    std::string event_id;
    std::string messageText;
    std::string profileUrl;  // of the sender, or "default_photo"
    std::string url, agreement, campaign;
    std::string body;  // the long text of a DETAIL_TEXT_MSG
    std::string reward_item_ids;
    EMessageType msgType{};
    bool accepted = false;
    std::string attendTimes, attendType;
    std::optional<DateTime> expire;  // UTC
    std::string gift_code, cnt;
    int team_id = 0, team_emblem = 0;
    std::string team_name;
    std::string btn;           // text key
    std::string endDate;       // of an entry that the inbox made itself; in the player's time
    std::string icon_img_url;  // a group of the table "web_image_url", or an address
    bool isLocalMsg = false;

private:
    void SetSender();
    void SetReward(const ServerDatas::Message& msg);
    void SetTextsOfKind(const ServerDatas::Message& msg);
    void SetTextsOfCampaign();
    void SetTextsOfEvent();
    void SetOwnTexts(const ServerDatas::Message& msg);
};

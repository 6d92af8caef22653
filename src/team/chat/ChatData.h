#pragma once

#include <memory>
#include <string>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/model/records/team/TeamChatInfo.h"
#include "data/model/records/team/TeamHelpInfo.h"
#include "team/TeamSystemHelper.h"

// What the team's chat shows between the lines of the server: who stands on which side, and what is yet to be animated.
namespace TeamChat {

enum class ChatType { None, Status, Message, Macro, Help = 100 };  // a change of membership, typed, ready-made
enum class DirectionType { None, Left, Right };                    // the player stands on the right
enum class MarkType { NoChange, NewMessage, NewHelp, Deleted, Changed };

struct ChatDataBase {
    ChatType form = ChatType::None;
    DirectionType direction = DirectionType::None;
    std::string name;
    std::string img_url, img_id;           // as in the records
    MarkType marked = MarkType::NoChange;  // played when its cell is next filled
    virtual double tm() const = 0;         // ms since 1970; the chat is in this order
    virtual ~ChatDataBase() = default;

    bool IsMine() const { return direction == DirectionType::Right; }
};

template <class Info> struct ChatData : ChatDataBase {
    using InfoPtr = std::shared_ptr<Info>;
    InfoPtr info;

    ChatData(InfoPtr record, MarkType mark) : info(std::move(record)) {
        direction = TeamSystemHelper::IsMine(*info) ? DirectionType::Right : DirectionType::Left;
        name = info->nickname;
        img_url = info->img_url;
        img_id = info->img_id;
        marked = mark;
    }
    bool SetInfo(const InfoPtr& record) {  // false when it says nothing new
        if (info->Equals(*record)) return false;
        info = record;
        marked = MarkType::Changed;
        return true;
    }
    double tm() const override { return info->created; }
};

struct ChatMessageData : ChatData<ServerDatas::TeamChatInfo> {
    ChatMessageData(InfoPtr line, bool isInit)
        : ChatData(std::move(line), isInit ? MarkType::NoChange : MarkType::NewMessage) {
        form = ChatType(ExtensionMethod::IntValue(info->type));
    }
    const std::string& Content() const { return info->content; }
};

struct ChatHelpData : ChatData<ServerDatas::TeamHelpInfo> {
    bool isAnswered = false;  // the server has the player's heart, and the record doesn't say so yet

    ChatHelpData(InfoPtr request, bool isInit)
        : ChatData(std::move(request), isInit ? MarkType::NoChange : MarkType::NewHelp) {
        form = ChatType::Help;
    }
    bool HasMyHelp() const { return isAnswered || info->HasMyHelp(); }
};

}  // namespace TeamChat

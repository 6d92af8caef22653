#include "account/platform/Response.h"

#include "account/platform/Result.h"
#include "engine/values/FieldsJson.h"

namespace QorParlo::Model {

std::string Response::ToString() const { return ToLogText(ToJson(*this)); }

void Response::Describe(Fields& field) {
    field("return_code", return_code);
    field("return_message", return_message);
}

void ResponseGetServerAccessToken::Describe(Fields& field) {
    Response::Describe(field);
    field("access_token", access_token);
    field("expires_in", expires_in);
}

void ResponseAddCharacter::Describe(Fields& field) {
    Response::Describe(field);
    field("nickname_no", nickname_no);
}

void ResponseGetCharacterList::CharacterInfo::Describe(Fields& field) {
    field("nickname", nickname);
    field("nickname_no", nickname_no);
    field("world_id", world_id);
    field("channel_id", channel_id);
    field("profile_img_url", profile_img_url);
}

void ResponseGetCharacterList::Describe(Fields& field) {
    Response::Describe(field);
    field("character_info_list", character_info_list);
}

void ResponseGetFriendList::Info::Describe(Fields& field) {
    field("nickname_no", nickname_no);
    field("status", status);
    field("desc", desc);
    field("payload", payload);
    field("addiotional", addiotional);
}

void ResponseGetFriendList::Describe(Fields& field) {
    Response::Describe(field);
    field("friend_total_count", friend_total_count);
    field("list", list);
}

void ResponseGetRecommendedFriendList::Info::Describe(Fields& field) {
    field("nickname_no", nickname_no);
    field("nickname", nickname);
}

void ResponseGetRecommendedFriendList::Describe(Fields& field) {
    Response::Describe(field);
    field("page_total_count", page_total_count);
    field("page_current_count", page_current_count);
    field("list", list);
}

}  // namespace QorParlo::Model

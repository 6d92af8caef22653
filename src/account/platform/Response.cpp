/*
 * Names the fields of each server answer for reading and for logging. A derived answer describes
 * the base fields first and then its own, so that the return code and message come along with
 * every kind.
 */
#include "account/platform/Response.h"

#include "account/platform/Result.h"
#include "engine/values/FieldsJson.h"

namespace QorParlo::Model {

// Shares its layout and its masking with the SDK's results through ToLogText.
std::string Response::ToString() const { return ToLogText(ToJson(*this)); }

void Response::Describe(Fields& field) { FIELDS(field, return_code, return_message); }

void ResponseGetServerAccessToken::Describe(Fields& field) {
    // Left out, the return code would keep its default 0, and a failed request would pass for a
    // success.
    Response::Describe(field);
    FIELDS(field, access_token, expires_in);
}

void ResponseAddCharacter::Describe(Fields& field) {
    Response::Describe(field);
    FIELDS(field, nickname_no);
}

void ResponseGetCharacterList::CharacterInfo::Describe(Fields& field) {
    FIELDS(field, nickname, nickname_no, world_id, channel_id, profile_img_url);
}

void ResponseGetCharacterList::Describe(Fields& field) {
    Response::Describe(field);
    FIELDS(field, character_info_list);
}

void ResponseGetFriendList::Info::Describe(Fields& field) {
    // FIELDS is given nothing but the members, so keep their spelling, odd as it is.
    FIELDS(field, nickname_no, status, desc, payload, addiotional);
}

void ResponseGetFriendList::Describe(Fields& field) {
    Response::Describe(field);
    FIELDS(field, friend_total_count, list);
}

void ResponseGetRecommendedFriendList::Info::Describe(Fields& field) { FIELDS(field, nickname_no, nickname); }

void ResponseGetRecommendedFriendList::Describe(Fields& field) {
    Response::Describe(field);
    FIELDS(field, page_total_count, page_current_count, list);
}

}  // namespace QorParlo::Model

/*
 * Describes a team membership, works out the wait before joining another team, and fills controls
 * with a member's name and picture. The wait is measured against the server's time, not the
 * device's. Names and picture addresses stay encrypted in the record and are decrypted just before
 * use.
 */
#include "data/model/records/team/TeamUserInfo.h"

#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "data/TimeManager.h"
#include "data/model/ReplyKey.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/values/Numbers.h"
#include "locale/ProjectExtensions.h"
#include "team/TeamSystemHelper.h"

static const ReplyKey TEAM_USER_INFO_LIST("team_user_info_list", &QorServerModel::team_user_info_list);
static const ReplyKey MY_TEAM_USER_INFO("my_team_user_info", &QorServerModel::my_team_user_info);
static const ReplyKey MY_TEAM_USER_INFO_LIST("my_team_user_info_list", &QorServerModel::my_team_user_info_list);

namespace ServerDatas {

void TeamUserInfo::Describe(Fields& field) {
    FIELDS(field, user_id, team_id, status, grade, created, updated, nickname, img_url, img_id, help_count, level,
           r2_point, chat_restrict);
}

TeamUserInfo::EStatus TeamUserInfo::GetStatus() const { return EStatus(ExtensionMethod::IntValue(status)); }

bool TeamUserInfo::IsLeader() const { return ExtensionMethod::IntValue(grade) == 1; }

bool TeamUserInfo::IsMe() const { return user_id == ExtensionMethod::IntValue(ServerModel::Instance().user_id()); }

// The wait before joining

static std::optional<TimeSpan> WaitLeftSince(std::string_view changed) {
    const auto since = DateTime::Parse(changed);
    // No readable date means no wait, which both callers handle in their own way.
    if (!since) return std::nullopt;
    // Positive while the wait lasts: with 24 hours and a change 6 hours ago, 18 hours are left.
    return since->AddHours(TeamUserInfo::join_cool_time()) - ServerModel::Instance().serverTime();
}

int TeamUserInfo::join_cool_time() {
    return TeamSystemHelper::Get(Statics::Instance().team, TeamSystemHelper::KICK_COOL_TIME, 24);
}

bool TeamUserInfo::IsJoinable() const {
    const auto left = WaitLeftSince(updated);
    // At exactly zero the player still waits; joining opens once the difference turns negative.
    return !left || *left < TimeSpan();
}

std::string TeamUserInfo::remainTime() const {
    // A missing date shows as zero. After the wait the seconds are negative, so IsJoinable decides
    // whether this text is of use.
    return TimeManager::GetTimeString(Numbers::ToInt(WaitLeftSince(updated).value_or(TimeSpan()).TotalSeconds()));
}

// Pictures

Ref<Sprite> TeamUserInfo::GetLevelIcon() const {
    return TeamSystemHelper::GetSprite(IsZarUzuzid() ? "icon_zaruzuzid" : "icon_level");
}

std::string MyTeamUserInfo::ChosenName() {
    const auto& me = ServerModel::Instance().my_team_user_info;
    // Before the first membership arrives there is no nickname to decrypt.
    const std::string name = me ? ProjectExtensions::Decrypt(me->nickname) : "";
    return ExtensionMethod::IsNullOrEmpty(name) ? "" : name;
}

void TeamUserInfo::SetProfile(const TeamUserInfo& info, Ref<Image> picture, Ref<Label> name) {
    if (name) name->SetText(Label::Plain(ProjectExtensions::Decrypt(info.nickname)));
    // The null check belongs here, since SetPicture uses the control at once.
    if (picture) SetPicture(picture, info.img_id, info.img_url);
}

void TeamUserInfo::SetPicture(Ref<Image> picture, std::string_view img_id, const std::string& img_url) {
    const bool hasPicture = ExtensionMethod::IntValue(img_id) == 1;
    // The bundled picture goes in first, so the control has one even when no address may be shown.
    picture->sprite = TeamSystemHelper::GetSprite(hasPicture ? "img_default_profile2" : "img_default_profile");
    const std::string address = hasPicture ? ProjectExtensions::Decrypt(img_url) : "";
    if (hasPicture && ExtensionMethod::MayShowAnothers(address)) ExtensionMethod::SetUrlImage(picture, address, false);
    else ExtensionMethod::ForgetUrlImage(picture);
}

}  // namespace ServerDatas

#include "account/QorVXP.h"
#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "data/AskEvents.h"
#include "data/model/ServerModel.h"
#include "data/model/records/UserInfo.h"
#include "data/model/records/UserProfile.h"
#include "data/model/records/races/GroupMember.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/Setting.h"
#include "engine/Log.h"
#include "engine/drawing/Sprite.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/values/Text.h"
#include "events/EventBase.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "server/ServerFailure.h"
#include "ui/SimpleLoading.h"

// How players look in the rankings of an event

namespace EventHelper {

// The platform's own placeholders give way to the game's.
static constexpr std::string_view PLATFORM_DEFAULT_PICTURES = "https://profile.parlo.example/default/";

// The characters that stand for players who don't show their own picture
static constexpr Setting DEFAULT_MY_NAME{"default_my_name", "user,user"};
// The characters that stand for the others in a ranking
static constexpr Setting DEFAULT_OTHER_NAME{"default_other_name", "user,user"};

static std::string DefaultProfile(Setting<const char*> characters, std::int64_t index) {
    const auto all = Text::Split(characters(), ',');
    return all[size_t(index) % all.size()];
}

static Ref<Sprite> ProfilePhoto(const std::string& profile) {
    return Resources::Load<Sprite>("TexturePack/5.ProfilePhoto/" + profile);
}

// The cell may still wait for the picture of the player whom it showed before.
static void ShowOwnPhoto(Ref<Image> image, Ref<Sprite> photo) {
    ExtensionMethod::ForgetUrlImage(image);
    image->sprite = photo;
}

std::string EventBase::GetDefaultMyProfile() {
    return DefaultProfile(DEFAULT_MY_NAME, ExtensionMethod::LongValue(ServerModel::Instance().user_id()));
}
std::string EventBase::GetDefaultOtherProfile(int userIndex) { return DefaultProfile(DEFAULT_OTHER_NAME, userIndex); }

std::string EventBase::GetDefaultMyName() { return ProjectExtensions::Locale(GetDefaultMyProfile()); }
static const HookAnswer DEFAULT_NAME(AskEvents::DefaultPlayerName, EventBase::GetDefaultMyName);
std::string EventBase::GetDefaultOtherName(int userIndex) {
    return ProjectExtensions::Locale(GetDefaultOtherProfile(userIndex));
}
Ref<Sprite> EventBase::GetDefaultMyPhoto() { return ProfilePhoto(GetDefaultMyProfile()); }
Ref<Sprite> EventBase::GetDefaultOtherPhoto(int userIndex) { return ProfilePhoto(GetDefaultOtherProfile(userIndex)); }

bool EventBase::IsProfileVisible() {
    const auto profile = ServerModel::Instance().user_profile;
    return profile && ExtensionMethod::IntValue(profile->img_visible) == 1;
}

std::string EventBase::MyNickName() { return QorVXP::FACEBOOK_NAME(); }

std::string EventBase::MyThumbnail() {
    return QorVXP::IsFacebookConnected() ? QorVXP::THUMBNAIL_URL().value_or("") : "";
}

std::string EventBase::GetOtherName(const std::string& userName, int userIndex) {
    return ExtensionMethod::IsNullOrEmpty(userName) || userName == "GUEST" ? GetDefaultOtherName(userIndex) : userName;
}

// Others see only what the player has allowed. In their own rows they find the name that they have chosen.
void EventBase::SetupMyProfile(Ref<Image> image, Ref<Label> text) const {
    const bool isVisible = IsProfileVisible();
    const std::string chosenName = ServerDatas::MyTeamUserInfo::ChosenName();
    if (text && !chosenName.empty()) {
        text->SetText(Label::Plain(ExtensionMethod::Short(chosenName)));
    } else if (text) {
        const bool hasName = isVisible && QorVXP::ACCOUNT_TYPE() != QorVXP::AccountType::guest;
        const std::string name =
            hasName ? ExtensionMethod::RemoveEmoji(ServerDatas::UserInfo::GetNickname()) : GetDefaultMyName();
        text->SetText(Label::Plain(isVisible ? ExtensionMethod::Short(name) : name));
    }
    if (!image) return;
    if (isVisible && !ExtensionMethod::IsNullOrEmpty(MyThumbnail())) ExtensionMethod::SetUrlImage(image, MyThumbnail());
    else ShowOwnPhoto(image, GetDefaultMyPhoto());
}

void EventBase::SetupOtherProfile(int userIndex, Ref<Image> image, const std::string& imageUrl, Ref<Label> text,
                                  const std::string& nickName) const {
    if (text) text->SetText(Label::Plain(ExtensionMethod::Short(GetOtherName(nickName, userIndex))));
    if (!image) return;
    if (ExtensionMethod::IsNullOrEmpty(imageUrl) || imageUrl.starts_with(PLATFORM_DEFAULT_PICTURES) ||
        !ExtensionMethod::MayShowAnothers(imageUrl))
        ShowOwnPhoto(image, GetDefaultOtherPhoto(userIndex));
    else ExtensionMethod::SetUrlImage(image, imageUrl);
}

void EventBase::SetupOtherProfile(const ServerDatas::GroupMember& member, Ref<Image> image, Ref<Label> text) const {
    using ProjectExtensions::Decrypt;
    SetupOtherProfile(ExtensionMethod::IntValue(member.user_id), image, Decrypt(member.img_url), text,
                      Decrypt(member.nickname));
}

void EventBase::ChangeProfileVisible(const std::function<bool()>& isVisible, int raceId, std::function<void()> onDone) {
    const std::string name = ProjectExtensions::Encrypt(MyNickName());
    const std::string picture = ProjectExtensions::Encrypt(MyThumbnail());
    Server& server = Server::Instance();
    Json calls = Json::Array();
    calls.Add(server.userProfile_update({}, name, picture, "", isVisible() ? 1 : 0, 0, "", 0, true));
    if (const auto own = ServerBatch_ChangeNickName(raceId)) calls.Add(*own);

    const ServerCallback finish = SimpleLoading::ShowUntil([onDone = std::move(onDone)](bool) {
        if (onDone) onDone();
    });
    const auto onAnswered = [finish](bool isSuccess) {
        if (isSuccess || !ServerFailure::IsAnswerLost()) finish(isSuccess);
        else Server::Instance().userProfile(finish, false);  // the change may have been made all the same
    };
    server.batch(onAnswered, calls);
}

std::optional<ServerDatas::Batch> EventBase::ServerBatch_ChangeNickName(int) {
    Log::Error("프로필 숨기기 기능을 사용하지 않을 경우, override해서 return null 처리해주세요.");
    return std::nullopt;
}

}  // namespace EventHelper

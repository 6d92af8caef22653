#include "social/hearts/PrefabHeartCell.h"

#include "assets/UrlImage.h"
#include "core/ExtensionMethod.h"
#include "data/model/records/Friend.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/royale/DiradAdizuz.h"
#include "locale/ProjectExtensions.h"
#include "social/hearts/IFriendPicker.h"

COMPONENT(PrefabHeartCell);

using ProjectExtensions::Locale;

void PrefabHeartCell::Describe(Fields& field) {
    FIELDS(field, IMG_select1, IMG_select2, IMG_base_disable, IMG_userProfile, IMG_badge, BTN_base_normal, TXT_userName,
           TXT_userLevel, _defaultProfile);
}

void PrefabHeartCell::SetInfo(std::shared_ptr<ServerDatas::Friend> friendInfo, IFriendPicker& parent) {
    _friendInfo = std::move(friendInfo);
    _parent = &parent;
    _timer.Stop();
    CheckSelect(_parent->IsSelectedHeartFriend(_friendInfo->platform_id));
    SetThumnail();
    IMG_badge->SetEnabled(_friendInfo->HasRoyaleBadge());
    if (IMG_badge->IsEnabled()) IMG_badge->sprite = EventHelper::DiradAdizuz::It().GetBadgeSprite(1, false);
    TXT_userName->SetText(Label::Plain(_friendInfo->GetNickname()));

    const bool isAvailable = IsAvailable();
    BTN_base_normal->gameObject->SetActive(isAvailable);
    IMG_base_disable->SetActive(!isAvailable);
    if (isAvailable) TXT_userLevel->SetText(Text::Format("{0} {1}", Locale("LEVEL"), _friendInfo->GetStageNumber()));
    else _timer = StartRoutine(Co_Timer());
}

bool PrefabHeartCell::IsAvailable() const {
    return _parent->AsksForHearts() ? _friendInfo->IsAvailableHeartRequest() : _friendInfo->IsAvailableHeartSend();
}

void PrefabHeartCell::OnButtonEvent(Button& button) {
    if (BTN_base_normal == &button) CheckSelect(!isSelected);
}

void PrefabHeartCell::CheckSelect(bool selected) {
    isSelected = _parent->SelectHeartFriend(_friendInfo->platform_id, selected) && selected;
    IMG_select1->SetActive(isSelected);
    IMG_select2->SetActive(isSelected);
}

void PrefabHeartCell::SetThumnail() {
    ExtensionMethod::ForgetUrlImage(IMG_userProfile);
    IMG_userProfile->sprite = _defaultProfile;
    const std::string picture = _friendInfo->GetProfileUrl();
    if (!ExtensionMethod::IsNullOrEmpty(picture)) ExtensionMethod::SetUrlImage(IMG_userProfile, picture);
}

// The card stays as it is when the time is over: the list would jump under the player's finger.
Routine PrefabHeartCell::Co_Timer() {
    for (; !IsAvailable(); co_await Seconds(1)) {
        const TimeSpan left = _parent->AsksForHearts() ? _friendInfo->GetTimeSpan_AvailableHeartRequest()
                                                       : _friendInfo->GetTimeSpan_AvailableHeartSend();
        if (left.Days() < 1)
            TXT_userLevel->SetText(Text::Format("{0:00}:{1:00}:{2:00}", left.Hours(), left.Minutes(), left.Seconds()));
        else
            TXT_userLevel->SetText(
                Text::Format("{0}{1} {2}{3}", left.Days(), Locale("TIME_DAY"), left.Hours(), Locale("TIME_HOUR2")));
    }
    TXT_userLevel->SetText("00:00:00");
}

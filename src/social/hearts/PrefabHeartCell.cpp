/*
 * Fills a card with one friend and passes the player's taps on to the popup, which owns the
 * selection. SetInfo can run again on the same card, so it stops the old countdown, reads the pick
 * back from the parent and sets the parts anew. Whether the parent asks for hearts or sends them
 * decides which waiting time counts.
 */
#include "social/hearts/PrefabHeartCell.h"

#include "assets/UrlImage.h"
#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/TimeLeft.h"
#include "data/model/records/Friend.h"
#include "data/statics/rewards/RankingFinalReward.h"
#include "engine/drawing/Sprite.h"
#include "engine/interface/Button.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/EventBase.h"
#include "locale/ProjectExtensions.h"
#include "social/hearts/IFriendPicker.h"
#include "ui/popup/SimplePopup.h"

COMPONENT(PrefabHeartCell);

using ProjectExtensions::Locale;

void PrefabHeartCell::Describe(Fields& field) {
    FIELDS(field, IMG_select1, IMG_select2, IMG_base_disable, IMG_userProfile, IMG_badge, IMG_ranker_frame,
           IMG_ranker_frame_disable, BTN_base_normal, BTN_discard, TXT_userName, TXT_userLevel, TXT_userRank,
           spr_cell_default_enable, spr_cell_default_disable, _defaultProfile);
}

void PrefabHeartCell::SetInfo(std::shared_ptr<ServerDatas::Friend> friendInfo, IFriendPicker& parent) {
    _friendInfo = std::move(friendInfo);
    _parent = &parent;
    // The countdown and the level share TXT_userLevel, so a countdown left running would write
    // over the text of the next friend.
    _timer.Stop();
    // Handing the stored state back changes no pick; it brings isSelected and the two marks in
    // line with it.
    CheckSelect(_parent->IsSelectedHeartFriend(_friendInfo->platform_id));
    SetThumnail();
    IMG_badge->SetEnabled(_friendInfo->HasRoyaleBadge());
    if (IMG_badge->IsEnabled())
        IMG_badge->sprite = EventHelper::EventBase::GetBadgeSprite(PermanentEventExtension::LAZER_ROYALE, 1, false);
    TXT_userName->SetText(Label::Plain(_friendInfo->GetNickname()));

    const bool isAvailable = IsAvailable();
    BTN_base_normal->gameObject->SetActive(isAvailable);
    IMG_base_disable->SetActive(!isAvailable);
    SetRank();
    // A friend who can be served shows the level, another one the time left, in the same label.
    if (isAvailable) TXT_userLevel->SetText(Text::Format("{0} {1}", Locale("LEVEL"), _friendInfo->GetStageNumber()));
    else _timer = StartRoutine(TimeLeft::Co_Tick(TXT_userLevel, [this] { return TimeToWait(); }));
}

// The pictures are there once the ranking's bundle is.
void PrefabHeartCell::SetRank() {
    const int rank = _friendInfo->GetHighLevelRank();
    // A rank of 0 or less means no place. Without a place or its rank info, a default row supplies
    // the look.
    const auto tier = rank > 0 ? _friendInfo->GetRankInfo() : nullptr;
    const auto look = tier ? *tier : ServerStatics::RankingFinalReward();
    // Takes the named picture if there is one, else the sprite passed as otherwise, and hides the
    // image when there is neither.
    const auto show = [](Image& image, const std::string& name, Ref<Sprite> otherwise) {
        const auto found = name.empty() ? nullptr : BundleAsset<Sprite>("high_level", name);
        image.sprite = found ? found : otherwise;
        image.SetEnabled(bool(image.sprite));
    };
    show(*BTN_base_normal->GetComponent<Image>(), look.bg_enable_name, spr_cell_default_enable);
    show(*IMG_base_disable->GetComponent<Image>(), look.bg_disable_name, spr_cell_default_disable);
    // The frames have no sprite to fall back on, so a frame without a picture is hidden.
    show(*IMG_ranker_frame, IsAvailable() ? look.frame_enable_name : "", nullptr);
    show(*IMG_ranker_frame_disable, IsAvailable() ? "" : look.frame_disable_name, nullptr);
    TXT_userRank->SetText(tier ? Text::Format("{0}{1}", rank, Locale("POST_FIX_RANK")) : "");
}

bool PrefabHeartCell::IsAvailable() const {
    return _parent->AsksForHearts() ? _friendInfo->IsAvailableHeartRequest() : _friendInfo->IsAvailableHeartSend();
}

// Once it is over the card stays as it is: the list would jump under the player's finger.
TimeSpan PrefabHeartCell::TimeToWait() const {
    return _parent->AsksForHearts() ? _friendInfo->GetTimeSpan_AvailableHeartRequest()
                                    : _friendInfo->GetTimeSpan_AvailableHeartSend();
}

void PrefabHeartCell::OnButtonEvent(Button& button) {
    if (BTN_base_normal == &button) CheckSelect(!isSelected);
    else if (BTN_discard == &button) AskToDiscard();
}

void PrefabHeartCell::AskToDiscard() {
    const std::string name = Label::Plain(_friendInfo->GetNickname());
    const std::string question = Text::Replace(Locale("POPUP_HEART_REQUEST_DISCARD"), "[USER_NAME]", name);
    // The friend is captured here rather than read from _friendInfo later, because the card may
    // show someone else by the time the player says yes.
    const auto discard = WhileThere(*this, [this, asking = _friendInfo] { _parent->DiscardRequest(*asking); });
    SimplePopup::Confirm({.text = question, .yesButtonText = "BT_DELETE_N"}, discard);
}

void PrefabHeartCell::CheckSelect(bool selected) {
    // The parent has the last word: for a friend without a platform id it returns false, and the
    // card stays unmarked.
    isSelected = _parent->SelectHeartFriend(_friendInfo->platform_id, selected) && selected;
    IMG_select1->SetActive(isSelected);
    IMG_select2->SetActive(isSelected);
}

void PrefabHeartCell::SetThumnail() {
    // The card may still be tied to the picture of the friend shown before. The default set next
    // stays in place for a friend without a picture.
    ExtensionMethod::ForgetUrlImage(IMG_userProfile);
    IMG_userProfile->sprite = _defaultProfile;
    const std::string picture = _friendInfo->GetProfileUrl();
    if (!ExtensionMethod::IsNullOrEmpty(picture)) ExtensionMethod::SetUrlImage(IMG_userProfile, picture);
}

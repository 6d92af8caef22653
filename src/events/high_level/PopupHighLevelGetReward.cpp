#include "events/high_level/PopupHighLevelGetReward.h"

#include <algorithm>

#include "assets/UrlImage.h"
#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/model/records/Ranking.h"
#include "data/model/records/UserInfo.h"
#include "data/model/records/team/TeamUserInfo.h"
#include "data/statics/rewards/RankingFinalReward.h"
#include "engine/drawing/ParticleSystem.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Text.h"
#include "events/high_level/HighLevel.h"
#include "locale/ProjectExtensions.h"
#include "ui/popup/PopupAttribute.h"
#include "ui/rewards/RewardShow.h"

using EventHelper::HighLevel;
using ProjectExtensions::Locale;

POPUP(PopupHighLevelGetReward, "Event/HighLevel", PopupAttribute::NO_BARS);

static constexpr int SPARKLE_ORDER = 15;  // above the popup

void PopupHighLevelGetReward::Describe(Fields& field) {
    QorPopup::Describe(field);
    FIELDS(field, OBJ_trophy, OBJ_profile, IMG_userProfile, IMG_frame, TXT_touchInput, TXT_trophy_season,
           TXT_trophy_rank, TXT_userName, TXT_userLevel, TXT_userRank, m_skeleton_tobble, m_skeleton_quenby,
           m_skeleton_pibbo, particle, _effects);
}

void PopupHighLevelGetReward::PrevOpen() {
    QorPopup::PrevOpen();
    const bool isProfile = GetParam<bool>(EPARAM::profile);
    OBJ_profile->SetActive(isProfile);
    OBJ_trophy->SetActive(!isProfile);
    if (isProfile) ShowProfile();
    else ShowTrophy();
    for (const OrderData& effect : _effects) effect.Apply(*this);
    for (const auto& figure : {m_skeleton_tobble, m_skeleton_quenby, m_skeleton_pibbo})
        figure->gameObject->SetActive(false);
    SetTouchTextEnable(false);
}

// The player's own card has their name and picture, also when others don't see them.
void PopupHighLevelGetReward::ShowProfile() {
    const auto ranking = HighLevel::MyRanking();
    const HighLevel& event = HighLevel::It();
    const std::string picture = HighLevel::MyThumbnail();
    if (ExtensionMethod::IsNullOrEmpty(picture)) IMG_userProfile->sprite = HighLevel::GetDefaultMyPhoto();
    else ExtensionMethod::SetUrlImage(IMG_userProfile, picture);
    const std::string chosenName = ServerDatas::MyTeamUserInfo::ChosenName();
    TXT_userName->SetText(Label::Plain(
        chosenName.empty() ? ExtensionMethod::RemoveEmoji(ServerDatas::UserInfo::GetNickname()) : chosenName));
    TXT_userLevel->SetText(Locale("BATTLE", ServerDatas::Ranking::GetMyLevel()));

    const int rank = ranking ? std::max(1, ExtensionMethod::IntValue(ranking->rank)) : 1;
    TXT_userRank->SetText(Text::Replace(Locale("COMMON_RANK"), "[rank]", std::to_string(rank)));
    if (const auto tier = ServerStatics::RankingFinalReward::GetByRank(rank)) {
        OBJ_profile->GetComponent<Image>()->sprite = BundleAsset<Sprite>(event.ASSETBUNDLE_KEY(), tier->bg_enable_name);
        IMG_frame->sprite = BundleAsset<Sprite>(event.ASSETBUNDLE_KEY(), tier->frame_enable_name);
    }
}

void PopupHighLevelGetReward::ShowTrophy() {
    const auto ranking = HighLevel::MyRanking();
    TXT_trophy_rank->SetText(
        Text::Replace(Locale("HIGH_LEVEL_GET_FINAL_REWARD_RANK"), "[rank]", ranking ? ranking->rank : ""));
    TXT_trophy_season->SetText(Locale("HIGH_LEVEL_GET_FINAL_REWARD_SEASON"));
}

void PopupHighLevelGetReward::PostOpen() {
    QorPopup::PostOpen();
    SetAngels();
    StartRoutine(Co_Touchable());
}

void PopupHighLevelGetReward::SetAngels() {
    for (const auto& figure : {m_skeleton_tobble, m_skeleton_quenby, m_skeleton_pibbo}) {
        figure->gameObject->SetActive(true);
        figure->Play("start1");
        figure->Queue("idle1", true);
    }
    particle->SetSortingLayer(sortingLayerName());
    particle->sortingOrder = sortingOrder() + SPARKLE_ORDER;
    m_skeleton_tobble->OnEvent(*this, [this](const std::string&) {
        particle->gameObject->SetActive(true);
        particle->Play();
    });
}

Routine PopupHighLevelGetReward::Co_Touchable() {
    co_await Seconds(2);
    SetTouchTextEnable(true);
    _touchable = true;
}

void PopupHighLevelGetReward::SetTouchTextEnable(bool b) { RewardShow::ShowHint(*TXT_touchInput, b, _touchBlink); }

void PopupHighLevelGetReward::OnButtonEvent(Button& button) {
    QorPopup::OnButtonEvent(button);
    if (_touchable) Close();
}

void PopupHighLevelGetReward::OnAndroidBackbutton() {
    if (_touchable) QorPopup::OnAndroidBackbutton();
}

void PopupHighLevelGetReward::PostClose() {
    QorPopup::PostClose();
    _touchBlink.Kill();
}

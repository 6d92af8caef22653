#include "stage/tube/PrefabEveryoneTubeInGameRankerCell.h"

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "events/shared/races/RankClimb.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"

COMPONENT(PrefabEveryoneTubeInGameRankerCell);

static const EventHelper::EventBase& TubeRace() {
    return *EventHelper::GetEventBaseByEventId(PermanentEventExtension::EVERYONE_TUBE_EVENT);
}

static constexpr const char* RANK_TEXT = "USER_RANK_LOCALE";

void PrefabEveryoneTubeInGameRankerCell::Describe(Fields& field) {
    FIELDS(field, OBJ_userInfo, OBJ_myInfo, IMG_profile_others, IMG_profile_mine, TXT_rank_others, TXT_point_others,
           TXT_point_mine, TXT_rank_mine, _animator, _rectTransform);
}

void PrefabEveryoneTubeInGameRankerCell::SetData(int inRank, std::shared_ptr<ServerDatas::TubeInfo> inData,
                                                 bool isMine) {
    _rank = inRank;
    _tubeInfoData = std::move(inData);
    OBJ_myInfo->SetActive(isMine);
    OBJ_userInfo->SetActive(!isMine);
    const int likes = ExtensionMethod::IntValue(_tubeInfoData->cnt);
    if (isMine) {
        SetUserRank(Text::From(inRank));
        UpdateUserPoint(likes);
        UpdateUserProfile();
    } else {
        _point = likes;
        SetOtherUserRank(Text::From(inRank));
        TXT_point_others->SetText(Text::Format("{0:N0}", likes));
        const auto& event = TubeRace();
        if (_tubeInfoData->user_id == ServerModel::Instance().user_id())
            event.SetupMyProfile(IMG_profile_others, nullptr);
        else event.SetupOtherProfile(*_tubeInfoData, IMG_profile_others, nullptr);
    }
    DisplayIdleAnimation();
}

void PrefabEveryoneTubeInGameRankerCell::ShowAsMine() {
    OBJ_myInfo->SetActive(true);
    OBJ_userInfo->SetActive(false);
    SetUserRank("");
    UpdateUserPoint(0);
    UpdateUserProfile();
}

void PrefabEveryoneTubeInGameRankerCell::SetUserRank(const std::string& inRank) {
    TXT_rank_mine->SetText(inRank.empty() ? ProjectExtensions::Locale("EVERYONE_TUBE_NEW_USER_RECORD_TITLE")
                                          : ProjectExtensions::Locale(RANK_TEXT, inRank));
}

void PrefabEveryoneTubeInGameRankerCell::SetOtherUserRank(const std::string& inRank) {
    TXT_rank_others->SetText(ProjectExtensions::Locale(RANK_TEXT, inRank));
}

void PrefabEveryoneTubeInGameRankerCell::UpdateUserPoint(int inCount) {
    _point = inCount;
    TXT_point_mine->SetText(Text::Format("{0:N0}", inCount));
}

void PrefabEveryoneTubeInGameRankerCell::UpdateUserProfile() { TubeRace().SetupMyProfile(IMG_profile_mine, nullptr); }

void PrefabEveryoneTubeInGameRankerCell::UpdateRankGradually(int inOldValue, int inNewValue) {
    _rank = inNewValue + 1;
    _updateRankCoroutine.Start(*this, RankClimb::Co_ChangeRank(TXT_rank_mine, inOldValue + 1, _rank, RANK_TEXT));
}

void PrefabEveryoneTubeInGameRankerCell::DisplayIdleAnimation() {
    _animator->Play("PrefabEveryoneTubeInGameRankerCell_idle1");
}

void PrefabEveryoneTubeInGameRankerCell::DisplayOvertakeAnimation() {
    SoundManager::Instance().PlaySFX("Ranking_move");
    StartRoutine(Co_DisplayOvertakeAnimation());
}

Routine PrefabEveryoneTubeInGameRankerCell::Co_DisplayOvertakeAnimation() {
    _animator->Play("PrefabEveryoneTubeInGameRankerCell_settle1");
    co_await Seconds(0.67);
    DisplayIdleAnimation();
    SoundManager::Instance().PlaySFX("Ranking_change");
}

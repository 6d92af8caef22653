#include "stage/tube/PrefabEveryoneTubeInGameRankerCell.h"

#include <algorithm>
#include <cmath>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeInfo.h"
#include "engine/Time.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/tube/EveryoneTube.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"

COMPONENT(PrefabEveryoneTubeInGameRankerCell);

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
        const auto& event = EventHelper::EveryoneTube::It();
        if (_tubeInfoData->user_id == ServerModel::Instance().user_id())
            event.SetupMyProfile(IMG_profile_others, nullptr);
        else
            event.SetupOtherProfile(ExtensionMethod::IntValue(_tubeInfoData->user_id), IMG_profile_others,
                                    ProjectExtensions::Decrypt(_tubeInfoData->img_url), nullptr, "");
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
                                          : ProjectExtensions::Locale("USER_RANK_LOCALE", inRank));
}

void PrefabEveryoneTubeInGameRankerCell::SetOtherUserRank(const std::string& inRank) {
    TXT_rank_others->SetText(ProjectExtensions::Locale("USER_RANK_LOCALE", inRank));
}

void PrefabEveryoneTubeInGameRankerCell::UpdateUserPoint(int inCount) {
    _point = inCount;
    TXT_point_mine->SetText(Text::Format("{0:N0}", inCount));
}

void PrefabEveryoneTubeInGameRankerCell::UpdateUserProfile() {
    EventHelper::EveryoneTube::It().SetupMyProfile(IMG_profile_mine, nullptr);
}

// Counting takes half a second for one place, and a whole one from five on.
void PrefabEveryoneTubeInGameRankerCell::UpdateRankGradually(int inOldValue, int inNewValue) {
    _updateRankCoroutine.Stop();
    _updateRankCoroutine = StartRoutine(Co_UpdateRankGraually(inOldValue, inNewValue));
}

Routine PrefabEveryoneTubeInGameRankerCell::Co_UpdateRankGraually(int inOldValue, int inNewValue) {
    const float speed = 2 - std::min(1.0f, float(inOldValue - inNewValue) * 0.2f);
    for (float part = 0; part < 1; co_await NextFrame()) {
        part = std::min(1.0f, part + float(Time::delta) * speed);
        const float shown = float(inOldValue) + float(inNewValue - inOldValue) * part;
        SetUserRank(Text::From(int(std::ceil(shown)) + 1));
    }
    Tween::PunchScale(*TXT_rank_mine->transform, {0.2f, 0.2f, 0.2f}, 0.25);
    _rank = inNewValue + 1;
    SetUserRank(Text::From(_rank));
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

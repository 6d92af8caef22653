/*
 * Chooses between three looks for the sign on the button: missions to see, an advertisement to
 * watch, or nothing. Messages and Start lead to setMissionNewIcon, which records what is new and
 * falls back to SetAdsIcons when nothing is. SetAdsIcons in turn leaves the mission sign alone
 * while a mission is worth a look. Both share _isNewIconAnimationPlaying, which tells whether the
 * mission sign is up.
 */
#include "world/hud/WorldMapMissionButton.h"

#include <algorithm>
#include <memory>
#include <utility>

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "device/adverts/ADsWrapper.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "sound/SoundManager.h"
#include "storage/Stored.h"
#include "world/hud/WorldMapUI.h"
#include "world/missions/MissionEventManager.h"

COMPONENT(WorldMapMissionButton);

void WorldMapMissionButton::Describe(Fields& field) { field("spine", m_spine); }

void WorldMapMissionButton::Awake() {
    // Hidden until Start has looked at the missions.
    m_spine->Play(ANIM_HIDED, true);
    MessageBroker::Subscribe<SetMissionNewIcon>(*this, [this](const auto&) { setMissionNewIcon(); });
    MessageBroker::Subscribe<SetMissionAdsIcon>(*this, [this](const auto& message) { SetAdsIcons(message.bForce); });
    MessageBroker::Subscribe<ChangeMissionSkin>(*this,
                                                [this](const auto& message) { SetMissionIconSkin(message.skinName); });
}

static ServerStatics::Mission::List OpenMissions() {
    const int area = ServerModel::Instance().currentEpisode();
    const MissionEventManager& missions = MissionEventManager::Instance();
    // A list of its own, so the connection missions can be added behind the normal ones.
    auto open = missions.GetMissionList(area, ServerStatics::Mission::NORMAL);
    for (const auto& mission : missions.GetMissionList(area, ServerStatics::Mission::CONNECTION))
        open.push_back(mission);
    return open;
}

// It calls for the player, or has a reward waiting.
static bool IsWorthALook(const std::shared_ptr<ServerStatics::Mission>& mission) {
    return !ExtensionMethod::IsNullOrEmpty(mission->item_ids) ||
           MissionEventManager::Instance().CallsForPlayer(*mission);
}

// A mission is new once, and so is a group of them. One that is worth a look is new every time.
bool WorldMapMissionButton::NoteNewMissions() {
    static constexpr PlayerValue<bool> IS_SEEN{"new_mission_{0}", EOnce::THE_DEVICES};
    static constexpr PlayerValue<bool> IS_GROUP_SEEN{"new_group_mission_{0}", EOnce::THE_DEVICES};
    const LocalDataManager::OneChange change;
    bool isNew = false;
    // The loop doesn't stop at the first new mission, as each unseen one has to be recorded. Of
    // two missions in an unseen group, the first marks the group and the second finds it seen; the
    // result is still true.
    for (const auto& mission : OpenMissions()) {
        const auto isSeen = ExtensionMethod::IsNullOrEmpty(mission->group_id) ? IS_SEEN.Of(mission->id)
                                                                              : IS_GROUP_SEEN.Of(mission->group_id);
        const bool isUnseen = !isSeen.Get();
        if (isUnseen) isSeen.Set(true);
        isNew |= isUnseen || IsWorthALook(mission);
    }
    return isNew;
}

void WorldMapMissionButton::setMissionNewIcon() {
    // Asking also marks the missions as seen. A second call thus finds nothing new, unless one is
    // worth a look, and the sign passes to the advertisement or goes.
    const bool wasNew = std::exchange(_isNewIconAnimationPlaying, NoteNewMissions());
    if (!_isNewIconAnimationPlaying) return SetAdsIcons(false);
    // The sign is up already: neither the motion nor the sound is repeated.
    if (wasNew) return;
    Announce(ANIM_SHOW, ANIM_IDLE);
    StartRoutine(Co_Ring());
}

// At an arrival the sign is there before the bar that it belongs to.
Routine WorldMapMissionButton::Co_Ring() {
    const auto bars = gameObject->GetComponentInParent<WorldMapUI>();
    // Without a WorldMapUI above it there is nothing to wait for, and the sound comes at once.
    co_await Until([bars] { return !bars || bars->isBottomUIShowing(); });
    SoundManager::Instance().PlaySFX("UI_Mission_Update");
}

void WorldMapMissionButton::SetAdsIcons(bool bForce) {
    // What the player can do goes ahead of what they can watch.
    if (_isNewIconAnimationPlaying && std::ranges::any_of(OpenMissions(), IsWorthALook)) return;
    // From here the mission sign counts as gone, so the next new mission is announced with motion
    // and sound again.
    _isNewIconAnimationPlaying = false;
    if (bForce || ADsWrapper::Instance().IsAvailable(ADsWrapper::AdsType::Mission, false))
        return Announce(ANIM_SHOW_ADS, ANIM_IDLE_ADS);
    m_spine->Play(ANIM_HIDED, true);
}

void WorldMapMissionButton::Announce(const char* show, const char* idle) {
    // The idle name is kept as a bare pointer until the first motion ends, so it must be a string
    // that lives on, as the ANIM constants do.
    m_spine->Play(show, false, [this, idle](const std::string&) { m_spine->Play(idle, true); });
}

void WorldMapMissionButton::SetMissionIconSkin(EMISSION_SKIN inSkinName) { m_spine->SetSkin(NameOf(inSkinName)); }

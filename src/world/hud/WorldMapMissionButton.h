#pragma once

#include "engine/objects/Component.h"
#include "engine/values/EnumNames.h"

class Skeleton;

// The look of the button to the missions, with its sign: there are missions that the player hasn't seen, or an
// advertisement to watch. It is told by its three messages; its taps are WorldMapUI's.
class WorldMapMissionButton : public Component {
public:
    enum class EMISSION_SKIN { normal, halloween, christmas, spring };

    struct SetMissionNewIcon {};  // the list may have new missions
    struct SetMissionAdsIcon {
        bool bForce = false;  // also when the advertisement isn't loaded yet
    };
    struct ChangeMissionSkin {
        EMISSION_SKIN skinName = EMISSION_SKIN::normal;
    };

    void setMissionNewIcon();
    void SetAdsIcons(bool bForce);
    void SetMissionIconSkin(EMISSION_SKIN inSkinName);

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Start() override { setMissionNewIcon(); }

private:
    static constexpr const char* ANIM_SHOW = "show";
    static constexpr const char* ANIM_IDLE = "idle";
    static constexpr const char* ANIM_SHOW_ADS = "show_adx";
    static constexpr const char* ANIM_IDLE_ADS = "idle_adx";
    static constexpr const char* ANIM_HIDED = "hided";

    static bool NoteNewMissions();
    Routine Co_Ring();
    void Announce(const char* show, const char* idle);

    Ref<Skeleton> m_spine;
    bool _isNewIconAnimationPlaying = false;
};

constexpr EnumNames NamesOf(WorldMapMissionButton::EMISSION_SKIN) {
    return MembersOf<WorldMapMissionButton::EMISSION_SKIN>();
}

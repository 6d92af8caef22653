#include "world/missions/NextMissionPanel.h"

#include <utility>

#include "data/statics/world/Mission.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/motion/Animator.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "locale/ProjectExtensions.h"
#include "sound/SoundManager.h"
#include "world/missions/MissionCaption.h"

COMPONENT(NextMissionPanel);

void NextMissionPanel::Begin(std::function<void()> inCallback, const ServerStatics::Mission& mission) {
    SoundManager::Instance().PlaySFX("UI_New_Mission_Open");
    _callback = std::move(inCallback);
    _missionId = mission.id;
    _textDesc->SetText(ProjectExtensions::Locale(mission.name));
    MissionCaption::ShowIcon(mission, *_icon);
    _animator->Play("Begin");
}

void NextMissionPanel::Arrive() {
    if (!_ended) _animator->Play("Arrival");
}

void NextMissionPanel::End() {
    if (std::exchange(_ended, true)) return;
    _animator->Play("End");
    SoundManager::Instance().PlaySFX("UI_New_Mission_Close");
    if (_callback) _callback();
}

bool NextMissionPanel::OnAnimationCall(std::string_view operation, const std::string&) {
    if (operation != "OnCompleteBegan") return false;
    Invoke(DURATION, [this] { End(); });
    return true;
}

// The arrival may cut "Begin" short.
std::vector<std::string> NextMissionPanel::RequiredCalls(std::string_view) const {
    if (_ended) return {};
    return {"OnCompleteBegan"};
}

void NextMissionPanel::Describe(Fields& field) { FIELDS(field, _animator, _icon, _textDesc); }

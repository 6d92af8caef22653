#include "world/missions/NextMissionUI.h"

#include <algorithm>

#include "core/platform/QORCommon.h"
#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "world/missions/NextMissionPanel.h"

COMPONENT(NextMissionUI);

void NextMissionUI::Awake() {
    if (QORCommon::IsNotchScreen()) _rightEdgeSpaceX -= NOTCH;
}

void NextMissionUI::BeginMissionPanel(const std::string& inMissionId, float) {
    const auto mission = Statics::Instance().mission.Get(inMissionId);
    if (!mission) return Log::Warning("The story announces the unknown mission " + inMissionId);
    if (std::ranges::any_of(_nextMissionPanelList, [&](auto& panel) { return panel->CheckMissionId(inMissionId); }))
        return;
    gameObject->SetActive(true);
    const float width = GetComponent<RectTransform>()->Size().x;
    if (_nextMissionPanelList.empty()) StretchLine(width);

    const auto panel = Template::Load(PANEL_TEMPLATE)->Instantiate<NextMissionPanel>(_line->transform);
    const float behindFirst = _panelSpaceX * float(_nextMissionPanelList.size());
    _nextMissionPanelList.push_back(panel);
    RectTransform& place = *panel->GetComponent<RectTransform>();
    place.SetAnchoredPosition({-_panelSpaceX - behindFirst, 0});
    Tween::MoveAnchored(place, {width + _rightEdgeSpaceX - behindFirst, 0}, RIDE_TIME)
        .Ease(EEase::IN_QUAD)
        .OnComplete([panel] { panel->Arrive(); });
    panel->Begin(
        [this, panel] {
            std::erase(_nextMissionPanelList, panel);
            CheckFinished();
        },
        *mission);
}

void NextMissionUI::EndMissionPanel(const std::string& inMissionId) {
    for (const auto& panel : std::vector(_nextMissionPanelList))
        if (panel->CheckMissionId(inMissionId)) panel->End();
}

void NextMissionUI::StretchLine(float width) {
    RemoveAllPanels();
    RectTransform& line = _line->GetRect();
    line.SetAnchoredPosition({0, LINE_Y});
    Tween::Size(line, {width, LINE_THICKNESS}, STRETCH_TIME).Ease(EEase::OUT_BACK);
}

void NextMissionUI::CheckFinished() {
    if (!_nextMissionPanelList.empty()) return;
    Tween::MoveAnchored(_line->GetRect(), {0, LINE_GONE_Y}, LEAVE_TIME).Ease(EEase::IN_SINE).OnComplete([this] {
        RemoveAllPanels();
    });
}

void NextMissionUI::RemoveAllPanels() {
    _nextMissionPanelList.clear();
    if (!_line) return;
    for (const auto& panel : _line->gameObject->GetComponentsInChildren<NextMissionPanel>(true))
        GameObject::Destroy(Ref<GameObject>(panel->gameObject));
    Tween::Kill(_line->GetRect());
    _line->GetRect().SetSizeDelta({0, LINE_THICKNESS});
}

void NextMissionUI::Describe(Fields& field) { FIELDS(field, _rightEdgeSpaceX, _panelSpaceX, _line); }

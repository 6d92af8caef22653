#include "world/hud/TopCounterUI.h"

#include <algorithm>

#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "ui/QORBitmapFont.h"
#include "ui/popup/PopupManager.h"
#include "world/WorldMapManager.h"
#include "world/hud/WorldMapUI.h"
#include "world/missions/PopupNormalMissionList.h"
#include "world/script/MissionScriptEventManager.h"

void TopCounterUI::Describe(Fields& field) {
    CanvasDepthChanger::Describe(field);
    FIELDS(field, _anim, _eventBubble);
}

bool TopCounterUI::MayOpenShop() {
    const auto bars = WorldMapManager::Instance()->worldMapUI();
    if (!bars->isTopUIShowing() || !bars->TakesTap()) return false;
    const auto missions = PopupManager::Instance().GetPopup<PopupNormalMissionList>();
    return (!missions || missions->animationDelay == 0) && !MissionScriptEventManager::Instance().playingEvent();
}

void TopCounterUI::ShowCount(QORBitmapFont& text, RectTransform& bar, int count, float margins, float leastWidth) {
    text.SetText(Text::Replace(Text::Format("{0:N0}", count), ",", "c"));
    bar.SetSize({std::max(leastWidth, text.GetTextWidth() + margins), HEIGHT});
}

void TopCounterUI::PlayArrival() { _anim->Play("CustomGetHud"); }

void TopCounterUI::SetEventBubble(bool bShow, const std::string& eventStart) {
    if (!_eventBubble) return;
    if (eventStart == "start" || eventStart == "end") _eventBubble->gameObject->SetActive(eventStart == "start");
    if (bShow != std::exchange(isEventShowing, bShow)) _eventBubble->Play(bShow ? "show" : "hide");
}

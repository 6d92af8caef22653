// What the player of a lost stage stands to lose in the live events.
#include <algorithm>

#include "core/GameConfig.h"
#include "data/statics/events/PermanentEvent.h"
#include "engine/interface/Label.h"
#include "engine/interface/Toggle.h"
#include "engine/motion/Skeleton.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "events/EventHelper.h"
#include "locale/ProjectExtensions.h"
#include "stage/popups/PopupInGameFail.h"

using EventHelper::EventBase;
using EventHelper::EventFacts;

bool PopupInGameFail::IsWarnedOf(int eventId) const { return std::ranges::count(_eventsOnReOpen, eventId) > 0; }

void PopupInGameFail::SetEventContents() {
    if (GameConfig::INGAME_TESTER) return;
    if (IsReOpened()) return SetEventReOpenContents();
    for (EventBase* event : EventHelper::EventsInOrder(&EventFacts::inStage)) event->OnFailPopup(*this);
}

void PopupInGameFail::SetEventReOpenContents() {
    for (EventBase* event : EventHelper::EventsInOrder(&EventFacts::inStage)) {
        if (!IsWarnedOf(event->EventId()) || !event->WarnAfterLosing(*this)) continue;
        _warning = event;
        TXT_toggleText->gameObject->SetActive(true);
        return;
    }
}

Ref<GameObject> PopupInGameFail::ShowBeside(const char* templatePath) {
    return Template::Load(templatePath)->Instantiate(_character->transform->Parent());
}

Ref<GameObject> PopupInGameFail::Warn(const char* templatePath, const std::string& text) {
    TXT_content->SetText(text);
    return Template::Load(templatePath)->Instantiate(RT_MissionBlocks->Parent());
}

void PopupInGameFail::SetLocalData() {
    if (!_warning || !_toggleReOpen->IsOn()) return;
    if (const auto round = _warning->RoundOfStage()) IS_CHECKED.In(_warning->RoundOf(*round)).Set(true);
}

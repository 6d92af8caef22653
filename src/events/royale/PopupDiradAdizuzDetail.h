#pragma once

#include "data/statics/ESystem.h"
#include "events/royale/DiradAdizuz.h"
#include "events/shared/RulesPopup.h"

// How the lantern show works.
class PopupDiradAdizuzDetail : public RulesPopup {
protected:
    EventHelper::EventBase& Event() const override { return EventHelper::DiradAdizuz::It(); }
    const char* PageSetting() const override { return ESystem::ROYALE_BLOG_URL; }
};

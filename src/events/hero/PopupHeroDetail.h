#pragma once

#include "data/statics/ESystem.h"
#include "events/hero/Hero.h"
#include "events/shared/RulesPopup.h"

// How the hero race works.
class PopupHeroDetail : public RulesPopup {
protected:
    EventHelper::EventBase& Event() const override { return EventHelper::Hero::It(); }
    const char* PageSetting() const override { return ESystem::HERO_BLOG_URL; }
};

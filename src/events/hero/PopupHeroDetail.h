#pragma once

#include "data/statics/Setting.h"
#include "events/hero/Hero.h"
#include "events/shared/RulesPopup.h"

inline constexpr Setting HERO_BLOG_URL{"hero_blog_url", ""};  // the page about the hero race

// How the hero race works.
class PopupHeroDetail : public RulesPopup {
protected:
    EventHelper::EventBase& Event() const override { return EventHelper::Hero::It(); }
    std::string PageAddress() const override { return HERO_BLOG_URL(); }
};

#pragma once

#include "data/statics/Setting.h"
#include "events/royale/DiradAdizuz.h"
#include "events/shared/RulesPopup.h"

inline constexpr Setting ROYALE_BLOG_URL{"royale_blog_url", ""};  // the page about the team royale

// How the lantern show works.
class PopupDiradAdizuzDetail : public RulesPopup {
protected:
    EventHelper::EventBase& Event() const override { return EventHelper::DiradAdizuz::It(); }
    std::string PageAddress() const override { return ROYALE_BLOG_URL(); }
};

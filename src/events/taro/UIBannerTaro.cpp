#include "events/taro/UIBannerTaro.h"

#include "data/statics/events/PermanentEvent.h"
#include "engine/objects/ComponentClasses.h"
#include "events/taro/Taro.h"

COMPONENT(UIBannerTaro);

EventHelper::EventBase& UIBannerTaro::Event() const { return EventHelper::Taro::It(); }
Routine UIBannerTaro::Co_Visit(int) { return EventHelper::Taro::It().Co_ClickBanner(*Round()); }

#include "data/model/records/races/HeroInfo.h"
#include "events/hero/Hero.h"
#include "events/shared/races/RaceTour.h"

using EventHelper::Hero;

[[maybe_unused]] static const bool isToured =
    EnterRace<Hero, &ServerModel::hero_info>({.event = Hero::EVENT_ID,
                                              .name = "Hero",
                                              .classes = "PopupHero BannerHero",
                                              .finalReward = "hero/reward",
                                              .errands = {{"PopupHero", "BTN_go"}},
                                              .welcome = "PopupHero"});

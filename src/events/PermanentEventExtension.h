#pragma once

// The live events by the numbers of their schedule.
namespace PermanentEventExtension {

enum EEventId : int {
    NONE = -1,
    LEVELUP_EVENT = 8,
    PUNCH = 18,
    TACO_RACING = 19,
    HALLOWEEN = 20,
    HERO_EVENT = 21,
    CHRISTMAS_EVENT = 26,
    LAZER_ROYALE = 30,
    SPRING_EVENT = 34,
    PIZZA_DRON = 35,
    TARO = 37,
    QUILLON_EVENT = 38,
    TEAM_BURRITO = 736,
};

}

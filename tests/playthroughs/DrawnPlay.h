#pragma once

#include <functional>
#include <map>
#include <random>
#include <set>
#include <span>
#include <string>

#include "data/PTEnums.h"
#include "data/model/ServerModel.h"
#include "events/EventRound.h"
#include "server/offline/OfflineValidationDataManager.h"

using Books = std::map<std::string, int>;

// How a stage has ended, for whoever keeps the books.
struct Ending {
    enum { WON, LOST, LEFT } how;
    int tacos = 0, beans = 0, sweets = 0, dandelions = 0;
    int shells = 0, burrito = 0;  // as promised at "Play"
    bool hasChampion = false;     // he was out, so his gauge stands still
    bool isNight = false;
};

// A live event has a line for each of its values. `after` is what a stage makes of the books before it.
struct EventLine {
    const char* name;
    int (*now)();
    int (*after)(const Books& before, const Ending& end);
};
std::span<const EventLine> EventLines();

// A player among live events who does what chance draws, and what goes wrong meanwhile: answers are late or lost,
// endless goods come and run out, and the game is closed at any moment. Beside it lie the books that the player would
// keep.
class DrawnPlay : public OnEventDays {
protected:
    static constexpr int ROUND = 7, AX = PTEnums::INGAME_AX;
    static constexpr int BOOSTERS[] = {PTEnums::INGAME_ZUDAVU, PTEnums::INGAME_SKUNK, PTEnums::INGAME_RED_CLEANER,
                                       PTEnums::INGAME_FERROW};

    static ServerModel& Player() { return ServerModel::Instance(); }
    static OfflineValidationDataManager& Log() { return OfflineValidationDataManager::Instance(); }

    // The player comes to the map: with a team, a quest, the growth package, coins and some of each booster. SEED and
    // VISITS of the environment say how to go on (tools/attempts).
    void Begin(int nextStage, std::initializer_list<int> furtherEvents = {});
    void BeginWithoutEvents(int nextStage);
    static int Seed();
    void PlayVisits(const std::function<void()>& visit);

    // Chance
    int Draw(int count) { return int(_random() % unsigned(count)); }
    bool Chance(int percent) { return Draw(100) < percent; }
    void Note(const std::string& what) { _story += " " + what; }

    // The books
    virtual Books Now();
    static std::string NameOf(int booster);
    void Compare(const char* when);
    void Pay(const std::string& itemIds);
    void TakePrizes();

    // What the player does
    static bool Comes(const std::function<bool()>& condition, double seconds = 60);
    static bool PressIf(const char* name);
    static int PriceOn(const char* sign);
    static bool IsPlayable();
    static bool ListensThere();
    virtual bool ReachesMap();
    void Move(double seconds = 3);  // until they look at the board again
    void UseAx();

    // What goes wrong
    void DisturbTheServer();
    void ChangeEndlessGoods();
    void LetHoursPass();
    void StartAnew();

    Books _books;
    std::string _story;
    std::minstd_rand _random;

private:
    bool _isInTeam = false;  // of the royale
    int _cards = 0;
    std::set<int> _presents;
};

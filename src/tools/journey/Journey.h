#pragma once

#include <optional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "tools/journey/Attention.h"
#include "tools/journey/DeviceBook.h"
#include "tools/journey/Diary.h"
#include "tools/journey/Fortnight.h"
#include "tools/journey/Hand.h"
#include "tools/journey/Outage.h"
#include "tools/journey/Sight.h"
#include "tools/journey/Standing.h"

// Plays the game from its title as a patient player would, only by touching what is on the screen: it follows hints,
// does missions when the stars suffice, closes popups and waits for hearts. It prints a line for each stage and
// mission. At the stage where it is to end it asks the server for the player's state, and both must agree.
class Journey : public QORBehaviour {
public:
    // Exit codes. An event is also missed when an arrival asked for too much.
    static constexpr int STUCK = 3, ERROR_LOGGED = 4, EVENT_MISSED = 5, LOST = 6;

    static Journey& Begin(int untilStage, int days = 0);  // 0: without an end by the calendar

    Hand hand;
    Fortnight::Books books;  // for a journey that lasts for days
    bool isRough = false;    // a monkey plays along, or requests fail: errors are expected, and exceptions still count
    Outage* outage = nullptr;  // with it the journey keeps a book, until the outage ends it or it ends by itself

protected:
    void Update() override;
    void OnDestroy() override;

private:
    static constexpr double SECONDS_TO_THINK = 0.25;
    static constexpr double LONGEST_STANDSTILL = 30 * 60;  // seconds of game time

    void TakeNotes();
    void Act();
    bool SufferOutage();
    void Quit();
    void ActInPopup(const std::string& popup, const std::vector<Sight::Control>& buttons);
    void ActInMissionList(std::vector<Sight::Control> buttons);
    void ActOnMap(const std::vector<Sight::Control>& buttons);
    bool Press(const std::vector<Sight::Control>& buttons, std::string_view names);
    void WaitForAHeart();
    static bool CanDoAMission();

    void CompareWithServer();
    void PullAndCompare();
    void End(int exitCode);

    int _untilStage = 0;
    std::optional<Fortnight> _fortnight;  // while it lasts for days
    std::optional<Diary> _diary;          // from the start on
    std::optional<DeviceBook> _book;      // with an outage
    Attention _attention;
    Standing _standing;
    std::string _day;  // at the last look
    bool _hasStarted = false, _isEnding = false, _wasOver = false;
    double _sinceAction = 0, _sinceProgress = 0, _sinceOutage = 0;
    std::string _popup;  // on top at the last action
    int _triesInPopup = 0;
    int _logListener = 0;
    std::string _firstError;
};

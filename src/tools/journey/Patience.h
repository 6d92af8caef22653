#pragma once

#include <iosfwd>
#include <map>
#include <string>

#include "engine/Math.h"
#include "tools/journey/BadNetwork.h"
#include "tools/journey/Standing.h"
#include "tools/journey/Trial.h"

class QorPopup;

// Plays by a script, through whatever network that asks for, and tells how long a player waits and what they read. It
// presses what they see, in the game's own time. Whatever opens is closed as by somebody who wants to get on. A line is
// one of
//
//     network silent       from here on (BadNetwork.h)
//     start                from the title to the map; the second time the game goes on from what it has saved
//     stage                from the map into the next stage, and from its end back
//     buttons              presses each button of the map, and goes back
//     press A > B          the same with these steps (Trial.h)
//     steps A > B          takes them, and stays there
//     enter                into the next stage, and stays there
//     move                 one move in it
//     sleep 9h             the lid closes: the clocks go on, and no frame runs. Also s, m and d
//     run 30               so many seconds pass
//     home                 closes what has opened since, as late answers bring it
//     rest 5               nobody touches the game for so many minutes; each tells which requests have left it
//     compare              sends what waits, and asks whether device and server agree
//     answer retry         to the question about the network, from here on; "close" is usual
class Patience {
public:
    static constexpr int FAULT = 7;  // exit code

    Patience(Trial::StartServer startServer, BadNetwork& network)
        : _startServer(std::move(startServer)), _network(network) {}

    int Play(std::istream& script);

private:
    // How the player gets on with what is being measured, in seconds
    struct Wait {
        double first = 0;  // until something came; 0: nothing did
        double kept = 0;   // while they could do nothing, or read an alert
        double all = 0;
        double closed = 0;   // while they saw the map and could not touch it
        double covered = 0;  // the longest time for which a popup took no touches though they had pressed nothing in it
        std::string coveredPopup;
        int alerts = 0, taps = 0;
    };

    bool Do(const std::string& verb, const std::string& rest);
    bool Start();
    bool Stage();
    bool EnterStage();
    bool Buttons();
    bool Press(const std::string& way);
    static bool TakeSteps(const std::string& way);
    bool Move();
    static bool Sleep(const std::string& span);
    bool Compare();
    void Rest(int minutes);

    void Begin();
    bool GoToMap(const std::string& what);
    void TapOn();
    void Tap(Vector2 point);
    void Look();
    void WatchPopup();
    void Tell(const std::string& what, const std::string& fault) const;
    void Run(double seconds);

    Trial::StartServer _startServer;
    BadNetwork& _network;
    bool _hasStarted = false, _triesAgain = false;
    double _begin = 0;
    Wait _wait;
    int _alerts = 0;  // that are open
    std::string _place, _toast;
    Ref<QorPopup> _popup;          // the uppermost
    bool _isPopupPressed = false;  // since it has opened
    double _covered = 0;           // seconds, until now
};

#pragma once

#include <functional>
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "localserver/Database.h"

// What the players of several devices know of their towns, and what they would call a fault. It is copied with their
// saves.
//
//   book.Use("phone", database);                    who plays now, and the game server's file
//   book.Hear("CONFIRM_LOGOUT", "BTN_yes");         what they say there
//   for (const auto& fault : book.Arrive(5)) ...    they stand in a town, before stage 5
//
// Towns have names here, since the players' numbers are drawn.
class TownBook {
public:
    using Faults = std::vector<std::string>;

    void Use(const std::string& device, const std::string& database);
    std::string Town();           // in which the game stands
    std::string TownOfAccount();  // to which the account leads that is signed in; "" when to none

    void Hear(std::string_view question, std::string_view answer);
    std::string AgreeOn(const std::string& device);  // to the terms of an account, meanwhile; their player's number
    void Interrupt();                                // what they have said last may come to nothing
    Faults Arrive(int stage);                        // they stand in a town, and can do there what they like
    bool IsShutOut();                                // asked whenever the game has ended by an answer
    void Leave();                                    // it is closed
    std::set<std::string> DevicesWithNews();  // the last one, and those whose town is another than their players know
    Faults LostTowns() const;
    struct Notice {
        std::string_view key;  // of its text
        bool (*isTrue)(TownBook&);
    };
    static const std::vector<Notice>& Notices();  // that belong here
    static bool IsNotice(std::string_view text);
    bool IsTrue(std::string_view notice);                 // also the words of one that doesn't belong here
    std::string TownOn(const std::string& device) const;  // where its player has stood last; "" for a new one

    bool Knows(const std::string& town) const { return _playedOn.contains(town); }  // somebody has played there
    bool HasAccount(const std::string& town) const;  // of the platform, which can be chosen on every device
    bool IsGivenUp(const std::string& town) const { return _givenUp.contains(town); }
    bool WantsItGone();  // who plays, this town
    bool IsAnyGivenUp() const { return !_givenUp.empty(); }
    std::string Describe();                              // all that the server and the players know
    std::string OfServer(const std::string& town = "");  // what the server knows of one town, or of all
    std::string OfDevice();                              // what the device knows by itself, while its game runs

private:
    // What takes a player to another town, each said by a question that they have answered with its button.
    enum class EWish { NONE, SIGN_OUT, TAKE_ACCOUNT, DELETE };

    // Whoever holds a device
    struct Player {
        std::string town;       // where they last stood
        std::string comesBack;  // the town that was promised to them for when they sign out
        EWish wish = EWish::NONE;
        std::string chosen;  // the town of the account that they take
        std::string keeps;   // a town that was to be deleted, and may move to them now
        bool isInterrupted = false;
        int shutOut = 0;                // starts in a row that the game has ended by itself
        std::string knows, serverKnew;  // the device, and the server about the town, when they left
    };

    std::string TownAndAccount();
    std::string NameOf(const std::string& player);
    std::string NewName() const;
    std::string NumberOf(const std::string& town) const;  // "" when it has none any more
    std::string DeviceNamed(const std::string& id) const;
    Local::Database Server() const { return Local::Database(_database, false); }
    std::string DeviceOf(const std::string& town) const;  // on which the server has it
    bool IsReachable(const std::string& town) const;
    int StatusOf(const std::string& town) const;  // 0 when it is gone, or nobody has played there
    void Wish(EWish wish);

    std::string _device, _database;
    bool _hasArrived = false;                      // in this start
    std::string _atRest;                           // the town and the account, when they last stood there
    std::map<std::string, Player> _players;        // by device
    std::map<std::string, std::string> _names;     // of the towns, by the player's number
    std::map<std::string, std::string> _playedOn;  // the device that was there last, by town
    std::map<std::string, int> _stages;            // that were reached, by town
    std::set<std::string> _agreed;                 // devices on which somebody has agreed to the terms of an account
    std::set<std::string> _givenUp;                // towns that somebody has deleted, and said so
};

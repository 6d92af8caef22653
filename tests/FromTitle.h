#pragma once

#include <string>

#include "Online.h"

// The whole game as a player starts it: from the title, with the local server and all written stages.
//
//   StartGame();                 a new player comes to the scene "Intro", any other to the lobby
//   StartInLobby(12);            a player whose next stage is 12
//   HavePlayed(12);              the same player before this start, so that StartGame brings them to the lobby
//   Launch();                    only opens the title, for tests of what happens there
//
// Each of them is a new start of the program: only the player's files and the server's database are left of the last.
class FromTitle : public Online {
protected:
    FromTitle();
    ~FromTitle() override;

    void Launch();
    void StartGame();
    void StartInLobby(int nextStage = 2);

    // They have begun a minute ago, have all downloads, and have cleared the stages before that one and a mission. The
    // first test that asks for such a player, with the same tables but for events, plays their start; the others get a
    // copy of the files and of the server's rows. Where this device or server has been used already, it is played.
    void HavePlayed(int nextStage, const std::string& mission = "");

    // Runs until the title has handed over, and the loading screen has gone. False when it doesn't within a minute.
    static bool ComesThrough();
    static bool Reaches(const std::string& scene, double longestSeconds = 60);
    static std::string TitleStatus();  // what its gauge says

    static void UseDeviceLanguage(const std::string& locale);  // "ko_KR"; it is "en_US" at first

private:
    bool IsUnused();
    void PlayFirstStart(int nextStage, const std::string& mission);
    void KeepPlayer(const std::string& folder, int nextStage, const std::string& mission);
    void TakePlayer(const std::string& folder);

    std::string _earlierLocale;
};

#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "engine/objects/GameObject.h"
#include "tools/journey/Sight.h"

class Hand;

// What a sociable player does at each visit beside stages and missions: they look at every banner and bookmark, take
// part in the events, answer their letters, and help and ask in their team. The source file lists the buttons of each
// popup in the order in which they touch them.
class Errands {
public:
    static constexpr const char* MAP = "";  // in the place of a popup

    // Touches the next button of that popup's list, or waits for it a moment. False when nothing is left to do there.
    bool Run(const std::string& popup, const std::vector<Sight::Control>& buttons, Hand& hand);
    void BeginAnew() { _progress.clear(); }

    // Writes into the next empty field that asks for the player's name or birthday. False without any.
    static bool FillIn(Hand& hand);

private:
    static constexpr int LOOKS = 3, LOOKS_AT_A_COVERED_ONE = 40;  // before the player gives a button up
    static constexpr size_t MOST_TOUCHES = 8;  // of buttons with the same name: some lead to a stage and back

    struct Progress {
        size_t step = 0;
        std::vector<Ref<GameObject>> touched = {};  // in this step
        int looks = 0;

        bool MayTouch(const Ref<GameObject>& button, bool isOnce) const;
    };
    std::map<std::string, Progress> _progress;
    std::set<std::string> _settled;  // what is done once in all
};

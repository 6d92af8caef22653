#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "server/UnseenRewards.h"

class InGameClearCharacter;
class InGameClearQuenby;
class InGameClearStar;

// The celebration of a cleared stage. It opens before the bonus phase, counts the coins during it, and shows the
// rewards once the clear is booked; at its end they fly to the bars at the top.
class InGameClearEffect : public QORBehaviour {
public:
    void Init();
    void Clear();  // the effect layer destroys it next

    void DisplayClear(std::function<void()> callback);

    void DisplayGetCoinAnimation(int index);  // the cell of a special block; -1 for a turn that was left over
    void AddBonusCash(int cash, const std::string& title);
    int GetCollectedCashCount() const;

    // It closes by itself or at a touch. The first callback comes when the rewards have arrived, the second at the end.
    void DisplayComplete(bool isSkipped, std::function<void()> preCallback, std::function<void()> callback);
    void CloseCompleteScene();  // only the first call counts

    void HideCharacters();
    void Hide();  // for good

    void Describe(Fields& field) override;

private:
    static constexpr float DELAY_FOR_PIBBO_IN = 1, DELAY_FOR_CLOSE = 5, DELAY_FOR_CLOSE_SKIPPED = 1;  // seconds
    static constexpr float CHARACTERS_LEAVE_TIME = 0.7f;
    static constexpr int CASH_COUNT_FOR_EACH_SPECIAL_BLOCK_REMOVAL = 1;

    Routine Co_DisplayClear(std::function<void()> callback);
    Routine Co_DisplayComplete(bool isSkipped);
    Routine Co_Close();
    Routine Co_HandOver(UnseenRewards::Reward boosters);
    void ShowBarsBeforeRewards();
    void SinkCharacters();

    Ref<InGameClearStar> _starObject;
    Ref<InGameClearQuenby> _quenbyObject;
    Ref<InGameClearCharacter> _tamsinObject, _pibboObject, _tobbleObject;
    std::vector<Ref<InGameClearCharacter>> _characters;
    bool _isClosing = false;
    bool _haveLeft = false;  // the friends
    double _emptyFrom = 0;   // Time::scene
    std::function<void()> _preCallback, _callback;
};

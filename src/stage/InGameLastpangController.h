#pragma once

#include <functional>
#include <vector>

#include "core/listeners/ObserverManager.h"
#include "puzzle/InGameControllerBaseMono.h"

class Block;

// The bonus phase of a cleared stage. Turns that are left become special blocks, then all special blocks go off, one
// after the other, and each pays a coin. Whoever skips it gets the coins at once.
class InGameLastpangController : public InGameControllerBaseMono, public IHashReceiver {
public:
    void Init() override;
    void Clear() override;

    void Process(std::function<void()> onEnded);  // never calls back in the very first stage, which has none
    bool IsSkipped() const { return _isSkip; }
    static int SureCoins();           // that this stage's clear gives whatever its bonus phase brings
    static void LetAllColoursFall();  // so that chains of matches end
    void ReceiveEvent(EObserverEventKey key, const Parameters& parameters) override;

    static constexpr float LASTPANG_STEP_1_DELAY = 0.25f;  // seconds from one special block to the next
    static constexpr float LASTPANG_STEP_2_DELAY = 0.15f;  // seconds from one turn to the next
    static constexpr int CREATE_ENERGY_TIME = 5;           // seconds of a time stage that make a block
    static constexpr int DEFAULT_BONUS_COIN_COUNT = 50;    // coins of every clear
    static constexpr float TIME_TO_FEEL_LAZY = 5;          // seconds until all colours fall, so that the chains end

private:
    Routine Co_Process(std::function<void()> onEnded);
    Routine Co_AddBonusBlocks();
    Routine Co_RemoveSpecialBlocks();
    Routine Co_WaitAndAddExtraBlockTypes();
    Routine Co_DoSkipProcess(std::function<void()> onEnded);

    static void TakeTurnOrSecond();
    static void AddBonusBlock(std::vector<int>& targets);
    static void GetCoinByRemainTurn();
    static std::vector<int> GetSpecialBlockTarget();
    static bool RemoveOneSpecialBlock();
    static Ref<Block> GetSpecialBlockToRemove();
    static int GetSpecialBlockCountAround(int cell, int type);

    bool _isSkip = false;
};

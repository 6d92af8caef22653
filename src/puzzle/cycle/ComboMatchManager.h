#pragma once

#include <functional>
#include <memory>
#include <vector>

#include "engine/Math.h"
#include "engine/Single.h"
#include "engine/objects/Object.h"

class Block;
class ComboMatchInfo;
class ComboText;
struct BlockRemovalInfo;

// Counts combos: special blocks that set each other off. Each blast opens a chain, the special blocks that it hits join
// it, and every one of them that goes off raises the chain's count. Soon after the last one the chain is closed.
class ComboMatchManager {
public:
    static ComboMatchManager& it() { return Single<ComboMatchManager>(); }

    void Init();
    void Clear();
    void ClearMatchInfos();  // the board has come to rest

    int Process(const BlockRemovalInfo& info);     // a blast begins; returns the id of its chain, or -1
    void AddBlock(int chainId, Ref<Block> block);  // the blast has hit a special block

    int AddNewMatch(Ref<Block> block, bool checkLastComboRequired = true);  // returns the new chain's id
    void RemoveMatch(const ComboMatchInfo& chain);
    int GetComboMatchId(const Ref<Block>& block) const;  // -1 for none
    ComboMatchInfo* GetMatchInfoById(int id) const;

    void DisplayComboAt(int cell, int chainId);
    void DisplayComboTextAt(int cell, int count, std::function<void(Vector3 position)> onFading);
    void RemoveActiveComboText(const Ref<ComboText>& text) { std::erase(_activeComboTexts, text); }

private:
    static constexpr float SECONDS_AFTER_CLEANER_BOMB = 0.5f;

    int ProcessRobotCleanerCombo(const BlockRemovalInfo& info);

    int _idGenerator = 0;
    std::vector<std::shared_ptr<ComboMatchInfo>> _info;  // the open chains
    std::vector<Ref<ComboText>> _activeComboTexts;
};

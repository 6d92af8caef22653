#pragma once

#include <array>
#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/interface/Pointer.h"
#include "events/wendel/WendelFinds.h"
#include "events/wendel/WendelLevelData.h"

class Image;
class Skeleton;
class Sprite;

// The board of the search: biscuits, and under them Wendel and the day's rewards. A bomb opens the biscuits around the
// cell on which it lands. After the third one all the others open too, but what they hide is lost.
class WendelPuzzle : public QORBehaviour, public IDrop {
public:
    static constexpr int MAX_COL_COUNT = ServerStatics::WendelTypeHvn::BOARD_COLUMNS;
    static constexpr int MAX_ROW_COUNT = ServerStatics::WendelTypeHvn::BOARD_ROWS;
    static constexpr int MAX_BLOCK_PIECE_COUNT = MAX_COL_COUNT * MAX_ROW_COUNT;
    static constexpr int MAX_BOMB_COUNT = 3;
    static constexpr int TUTO_INDEX_WENDEL = 13, TUTO_INDEX_FINGER = 31;  // where he hides, and where the bomb goes

    // Cells count from the upper left.
    static constexpr int ConvertToIndex(int x, int y) { return x + MAX_COL_COUNT * y; }
    std::optional<int> CellAt(Vector2 world) const;
    Vector3 PlaceOf(int index) const;
    bool IsLaidOut() const { return bool(_cells[0].base); }  // from Init on; the others need it

    void Init(std::function<void()> inGameEndCallBack, const WendelLevelData& data, bool isTutorial);
    void EndTutorial() { _isTutorial = false; }

    // Where a bomb may go, and the biscuits that it would open there: none where all are open.
    void OnDrop(const PointerEvent& event) override;
    bool IsClickablePoint(int index) const { return !_isTutorial || index == TUTO_INDEX_FINGER; }
    std::set<int> GetBombTargetIndeces(int inTargetIndex, PTEnums::EItemType inItemId) const;
    void UpdateTargetCoverTiles(const std::set<int>& target);  // the others turn grey
    void ResetUpperBg();
    void OpenUpperCovers(std::set<int> target);  // uses a bomb

    bool IsFindWendel() const;
    WendelFinds GetFinds() const;  // what bombs have opened
    int GetUsedBombCount() const { return _bombCount; }
    bool IsTileBreaking() const { return _isTileBreaking; }

    void Describe(Fields& field) override;

private:
    static constexpr int PICTURE_SETS = 16;
    static constexpr double STEP = 0.05;  // seconds from one biscuit to the next

    struct Cell {
        Ref<Image> base, cover, icon;
        bool isCovered = true;  // by the player's bombs: the end changes only what is seen
        bool isWendel = false;
        std::shared_ptr<ServerDatas::WendelReward> reward;
    };

    void MapPuzzleList();
    void SetWendel(int topLeft, const WendelLevelData& data);
    void SetItem();
    Routine Co_OpenUpperCovers(std::set<int> target);
    Routine Co_Reveal();
    void BreakCover(Cell& cell);
    void Mark(const Cell& cell, const Ref<GameObject>& mark);

    Ref<Transform> Puzzle_BG_Layer, Puzzle_Top_Layer, EffectLayer;
    Ref<Image> _piece;  // copied for each cell
    Ref<Image> _find_wendel;
    Ref<Skeleton> _breakTile;  // these three are copied where they are needed
    Ref<GameObject> _failMark, _successMark;
    Ref<GameObject> _blockLayout;  // keeps touches away while biscuits open
    Color _findBgColor, _emptyBgColor;

    std::array<Cell, MAX_BLOCK_PIECE_COUNT> _cells;
    std::string _assetbundleUrl;
    std::function<void()> _gameEndCallBack;
    int _bombCount = 0;
    DateTime _begun;  // by the player's clock
    bool _isTutorial = false, _isTileBreaking = false;
};

/*
 * Builds the board and runs it from the first bomb to the last. Init lays out the cells, places
 * Wendel and scatters the rewards over the cells he leaves free. A dropped bomb is told its cell;
 * OpenUpperCovers then marks the reached cells as open, notes the finds and starts the coroutine
 * that shows the biscuits breaking. After the last bomb the coroutine reveals the rest and calls
 * the function given to Init. The cells hold the state throughout, and isCovered, not the picture
 * of the biscuit, decides what was found.
 */
#include "events/wendel/WendelPuzzle.h"

#include <algorithm>
#include <cstdlib>

#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/lists/RandomUtil.h"
#include "data/ItemIdsData.h"
#include "data/model/ServerModel.h"
#include "data/model/records/WendelReward.h"
#include "engine/Log.h"
#include "engine/interface/Image.h"
#include "engine/motion/Animator.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "events/wendel/WendelSpineBomb.h"
#include "sound/SoundManager.h"

COMPONENT(WendelPuzzle);

void WendelPuzzle::Describe(Fields& field) {
    FIELDS(field, Puzzle_BG_Layer, Puzzle_Top_Layer, EffectLayer, _piece, _find_wendel, _breakTile, _failMark,
           _successMark, _blockLayout, _findBgColor, _emptyBgColor);
}

// Laying it out

void WendelPuzzle::Init(std::function<void()> inGameEndCallBack, const WendelLevelData& data, bool isTutorial) {
    _gameEndCallBack = std::move(inGameEndCallBack);
    _isTutorial = isTutorial;
    _begun = ServerModel::Instance().localServerTime();
    _assetbundleUrl = AssetbundleUrlExtension::GetPath("find_wendel");
    // The order matters: the pieces are loaded through the bundle's path, SetWendel needs their
    // bases, and SetItem must know which cells he takes.
    MapPuzzleList();
    const auto& [width, height, covers] = data.wendelInfo;
    // The + 1 counts on an exclusive upper bound: the largest x is then MAX_COL_COUNT - width,
    // where his right edge meets that of the board.
    const int x = Random::Int(0, MAX_COL_COUNT - width + 1), y = Random::Int(0, MAX_ROW_COUNT - height + 1);
    SetWendel(isTutorial ? TUTO_INDEX_WENDEL : ConvertToIndex(x, y), data);
    SetItem();
}

void WendelPuzzle::MapPuzzleList() {
    const int set = Random::Int(1, PICTURE_SETS + 1);
    const auto addPiece = [&](const Ref<Transform>& layer, std::string_view sprite, int index) {
        const auto piece = GameObject::Clone(*_piece->gameObject, layer.Get())->GetComponent<Image>();
        piece->sprite =
            WorldMapAssetBundleManager::GetObject<Sprite>(_assetbundleUrl, Text::Format(sprite, set, index));
        const Vector2 size = piece->GetRect().Size();
        const int x = index % MAX_COL_COUNT, y = index / MAX_COL_COUNT;
        // Places the centre of the piece, with y running downwards. For pieces of 100 by 100,
        // column 2 of row 1 lies at (250, -150).
        piece->GetRect().SetAnchoredPosition({size.x * (float(x) + 0.5f), -size.y * (float(y) + 0.5f)});
        return piece;
    };
    for (int i = 0; i < MAX_BLOCK_PIECE_COUNT; ++i) {
        Cell& cell = _cells[size_t(i)];
        cell.base = addPiece(Puzzle_BG_Layer, "bg_base_{0}_{1}", i);
        cell.cover = addPiece(Puzzle_Top_Layer, "bg_upper_{0}_{1}", i);
        cell.base->color = _emptyBgColor;
    }
}

void WendelPuzzle::SetWendel(int topLeft, const WendelLevelData& data) {
    const auto& [width, height, covers] = data.wendelInfo;
    // Checked by column and row, because an index alone doesn't show the edge: cells beyond the
    // right one would wrap into the next row, and cells below the last row would leave the array.
    if (topLeft % MAX_COL_COUNT + width > MAX_COL_COUNT || topLeft / MAX_COL_COUNT + height > MAX_ROW_COUNT)
        return Log::Error(Text::Format("[wendel_level_hvn] {0} doesn't fit at {1}", data.wendelImg, topLeft));
    for (int i = 0; i < width * height; ++i) {
        // The shape is stored row by row and may have gaps. With a width of 3, entry 4 is column 1
        // of row 1. A gap stays free, so a reward can lie there.
        if (!covers[size_t(i)]) continue;
        Cell& cell = _cells[size_t(topLeft + ConvertToIndex(i % width, i / width))];
        cell.isWendel = true;
        cell.base->color = _findBgColor;
    }
    _find_wendel->sprite = WorldMapAssetBundleManager::GetObject<Sprite>(_assetbundleUrl, data.wendelImg);
    _find_wendel->SetNativeSize();
    // The picture is placed by the outer corner of its first cell, not by the centre: for a cell
    // of 100 by 100 at (50, -50) this gives (0, 0).
    const RectTransform& corner = _cells[size_t(topLeft)].base->GetRect();
    _find_wendel->GetRect().SetAnchoredPosition(corner.AnchoredPosition() +
                                                Vector2{-corner.Size().x / 2, corner.Size().y / 2});
    _find_wendel->gameObject->SetActive(true);
}

void WendelPuzzle::SetItem() {
    std::vector<int> free;
    for (int i = 0; i < MAX_BLOCK_PIECE_COUNT; ++i)
        if (!_cells[size_t(i)].isWendel) free.push_back(i);
    for (const auto& reward : ServerModel::Instance().wendel_reward_list) {
        // Rewards beyond the number of free cells are not placed.
        if (free.empty()) return;
        // Taking the cell out of the list keeps two rewards from sharing it.
        Cell& cell = _cells[size_t(RandomUtil::RemoveOneItemByRandom(free))];
        cell.reward = reward;
        cell.base->color = _findBgColor;
        const auto icon = GameObject::Create("wendel_item_" + reward->item_ids, cell.base->transform);
        cell.icon = icon->AddComponent<Image>();
        cell.icon->sprite = ItemIdsData(reward->item_ids).GetSpriteImage(false);
        cell.icon->keepsAspect = true;
        cell.icon->takesTouches = false;
        cell.icon->GetRect().SetSize(cell.base->GetRect().Size() * 0.8f);
    }
}

// Aiming

void WendelPuzzle::OnDrop(const PointerEvent& event) {
    // Anything dropped that isn't part of a bomb is ignored. A bomb that misses all cells is still
    // told so, with an empty index.
    if (const auto bomb = event.target ? event.target->GetComponentInParent<WendelSpineBomb>() : nullptr)
        bomb->DropAt(CellAt(event.world));
}

std::optional<int> WendelPuzzle::CellAt(Vector2 world) const {
    for (int i = 0; i < MAX_BLOCK_PIECE_COUNT; ++i)
        if (const auto& base = _cells[size_t(i)].base; base && base->GetRect().Contains(world)) return i;
    return std::nullopt;
}

Vector3 WendelPuzzle::PlaceOf(int index) const { return _cells[size_t(index)].base->transform->Position(); }

// Takes the distances from the cell that was hit. INGAME_MATCHING_2_2 reaches that cell and its
// four direct neighbours, INGAME_MATCHING_5 the full block of nine: a diagonal neighbour, at 1 and
// 1, adds up to 2 and so belongs only to the second. Unknown types reach nothing.
static bool Reaches(PTEnums::EItemType bomb, int columns, int rows) {
    switch (bomb) {
        case PTEnums::INGAME_MATCHING_H_4: return rows == 0;
        case PTEnums::INGAME_MATCHING_V_4: return columns == 0;
        case PTEnums::INGAME_MATCHING_2_2: return columns + rows <= 1;
        case PTEnums::INGAME_MATCHING_5: return columns <= 1 && rows <= 1;
        case PTEnums::INGAME_ZUDAVU: return columns == 0 || rows == 0;
        default: return false;
    }
}

// Tests each cell of the board instead of stepping outwards, so a bomb at the edge simply reaches
// fewer cells. Those already open are left out.
std::set<int> WendelPuzzle::GetBombTargetIndeces(int inTargetIndex, PTEnums::EItemType inItemId) const {
    std::set<int> target;
    for (int i = 0; i < MAX_BLOCK_PIECE_COUNT; ++i) {
        const int columns = std::abs(i % MAX_COL_COUNT - inTargetIndex % MAX_COL_COUNT);
        const int rows = std::abs(i / MAX_COL_COUNT - inTargetIndex / MAX_COL_COUNT);
        if (_cells[size_t(i)].isCovered && Reaches(inItemId, columns, rows)) target.insert(i);
    }
    return target;
}

void WendelPuzzle::UpdateTargetCoverTiles(const std::set<int>& target) {
    static constexpr Color WHITE, GREY{0.5f, 0.5f, 0.5f, 1};
    for (int i = 0; i < MAX_BLOCK_PIECE_COUNT; ++i)
        if (const auto& cover = _cells[size_t(i)].cover) cover->color = target.contains(i) ? WHITE : GREY;
}

// The default colour takes the grey away again; biscuits that have been broken are skipped.
void WendelPuzzle::ResetUpperBg() {
    for (const Cell& cell : _cells)
        if (cell.cover) cell.cover->color = {};
}

// Opening

void WendelPuzzle::OpenUpperCovers(std::set<int> target) {
    // Returns before the count goes up, so a drop during the breaking, or one that would open
    // nothing, costs no bomb.
    if (_isTileBreaking || target.empty()) return;
    ++_bombCount;
    _isTileBreaking = true;
    _blockLayout->SetActive(true);
    // All cells change at once, although their biscuits break one by one later. GetFinds reads
    // this flag, so it has to be set before the note is written.
    for (const int i : target) _cells[size_t(i)].isCovered = false;
    GetFinds().Note();  // before anything is seen, so that whoever ends the game now loses nothing
    StartRoutine(Co_OpenUpperCovers(std::move(target)));
}

Routine WendelPuzzle::Co_OpenUpperCovers(std::set<int> target) {
    // The set is sorted, so the biscuits break row by row from the upper left; nine of them take
    // 0.45 seconds.
    for (const int i : target) {
        BreakCover(_cells[size_t(i)]);
        co_await Seconds(STEP);
    }
    // The flag and the touch block stay on through the whole ending, so no further bomb can be
    // used meanwhile.
    if (_bombCount == MAX_BOMB_COUNT) {
        co_await Seconds(1);
        co_await Co_Reveal();
        co_await Seconds(2);
        _gameEndCallBack();
    }
    _isTileBreaking = false;
    _blockLayout->SetActive(false);
}

Routine WendelPuzzle::Co_Reveal() {
    if (!IsFindWendel()) _find_wendel->material = Material::Gray();
    // A biscuit that is still there was missed: it breaks now, a reward below it turns grey, and a
    // reward or a part of Wendel gets the fail mark. Rewards opened by bombs get the success mark,
    // and other open cells are passed without a pause. Since isCovered isn't touched, the result
    // stays the same.
    for (Cell& cell : _cells) {
        if (cell.cover) {
            BreakCover(cell);
            if (cell.icon) cell.icon->material = Material::Gray();
            if (cell.icon || cell.isWendel) Mark(cell, _failMark);
        } else if (cell.icon) {
            Mark(cell, _successMark);
        } else {
            continue;
        }
        co_await Seconds(STEP);
    }
}

void WendelPuzzle::BreakCover(Cell& cell) {
    SoundManager::Instance().PlaySFX("Block_Crate_Remove");
    const auto crumbs = GameObject::Clone(*_breakTile->gameObject, EffectLayer.Get());
    // The position must be read before the biscuit is destroyed. From then on the cell's cover
    // counts as empty, which is how the other methods know that it is gone.
    crumbs->transform->SetPosition(cell.cover->transform->Position());
    GameObject::Destroy(cell.cover->gameObject);
    crumbs->GetComponent<Skeleton>()->Play(RandomUtil::GetRandomTrueFalse() ? "explode1" : "explode2", false,
                                           [crumbs](const std::string&) { GameObject::Destroy(crumbs); });
}

void WendelPuzzle::Mark(const Cell& cell, const Ref<GameObject>& mark) {
    const auto copy = GameObject::Clone(*mark, EffectLayer.Get());
    copy->transform->SetPosition(cell.base->transform->Position());
    copy->GetComponent<Animator>()->Play("create1");
}

// The result

bool WendelPuzzle::IsFindWendel() const {
    // Each of his cells must be open: with five of six uncovered he still counts as hidden.
    return std::ranges::none_of(_cells, [](const Cell& cell) { return cell.isWendel && cell.isCovered; });
}

WendelFinds WendelPuzzle::GetFinds() const {
    WendelFinds finds;
    finds.begun = _begun;
    finds.isFound = IsFindWendel();
    for (const Cell& cell : _cells)
        if (cell.reward && !cell.isCovered) finds.rewards.push_back(cell.reward);
    return finds;
}

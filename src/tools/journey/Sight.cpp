/*
 * Reads from the running game which controls would take a tap in this frame and which move a stage
 * or tutorial waits for. The control searches share two steps: one finds the middle of a control
 * in window pixels, the other asks the pointer code whether a tap there would reach it. Hint goes
 * from tutorial to cleaner block to hint finder and answers with two window points; equal points
 * mean a tap, different ones a drag. Nothing is kept here between calls, so a point may be stale
 * once another frame has run.
 */
#include "tools/journey/Sight.h"

#include <algorithm>

#include "app/LoadingManager.h"
#include "engine/drawing/Screen.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/InputField.h"
#include "engine/interface/Pointer.h"
#include "engine/interface/RectTransform.h"
#include "engine/objects/Scene.h"
#include "engine/values/Text.h"
#include "engine/values/TypeName.h"
#include "puzzle/blocks/BlockLayer.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/EDirection.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/cycle/BlockBoardManager.h"
#include "puzzle/cycle/BlockStableJudgeManager.h"
#include "puzzle/cycle/hints/HintFinder.h"
#include "puzzle/goals/MissionManager.h"
#include "puzzle/obstacles/ObstacleLayer.h"
#include "stage/InGame.h"
#include "stage/InGameController.h"
#include "stage/InGameFlowController.h"
#include "stage/InGameTouchController.h"
#include "stage/display/InGameUI.h"
#include "stage/items/ItemRemoveAtInfo.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "stage/tutorials/InGameTutoSceneData.h"
#include "tools/AutoPlayManager.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/QorPopup.h"

namespace {

// In the middle of a control that is open; none when that lies outside the window.
template <class Kind> std::optional<Vector2> PointOn(const Kind& control) {
    const auto canvas = control.gameObject->template GetComponentInParent<Canvas>();
    const auto area = control.template GetComponent<RectTransform>();
    if (!canvas || !area || !control.IsInteractable()) return std::nullopt;
    // The middle is reckoned from the pivot, in the control's own space: with a width of 100, a
    // pivot of 0 gives x = 50 and a pivot of 0.5 gives x = 0.
    const Vector2 middle((0.5f - area->Pivot().x) * area->Size().x, (0.5f - area->Pivot().y) * area->Size().y);
    const Vector2 point = canvas->WorldToScreen(control.transform->WorldPoint(middle));
    const bool isInside = Rect(0, 0, float(Screen::Width()), float(Screen::Height())).Contains(point);
    return isInside ? std::optional(point) : std::nullopt;
}

// The hit may be a child of the control, so it is traced up to its nearest Kind, which has to be
// this very object and not just one of the same name.
template <class Kind> std::optional<Vector2> PointThatReaches(const Kind& control) {
    const auto point = PointOn(control);
    const auto hit = point ? Pointers::ControlAt(*point) : nullptr;
    return hit && hit->template GetComponentInParent<Kind>() == &control ? point : std::nullopt;
}

template <class Kind> std::vector<Sight::Control> Reachable() {
    std::vector<Sight::Control> controls;
    for (const auto& control : GameObject::FindComponents<Kind>())
        if (const auto point = PointThatReaches(*control))
            controls.push_back({control->gameObject->name, *point, control->gameObject});
    return controls;
}

// typeid on the reference gives the class the popup really has, not QorPopup.
std::string ClassOfPopup(const QorPopup& popup) { return ShortTypeName(typeid(popup)); }

// A cleaner takes no tap. It is sent towards the middle of the board.
std::optional<Sight::Move> ShotOfCleaner() {
    const LayerManager& layers = LayerManager::it();
    // The shot needs two different cells, as equal points would be a tap. On a board of 81 cells
    // the middle is 40, and a cleaner on 40 itself is sent towards 41.
    const int middle = BoardSize::cells / 2;
    for (int cell = 0; cell < BoardSize::cells; ++cell)
        if (layers.BlockLayer()->GetBlockTypeAt(cell) == EBlockType::SPECIAL_CLEANER &&
            !layers.ObstacleLayer()->HasLockingBlockObstacleAt(cell))
            return Sight::Move{AutoPlayManager::CellInWindow(cell),
                               AutoPlayManager::CellInWindow(cell == middle ? middle + 1 : middle)};
    return std::nullopt;
}

}  // namespace

std::vector<Sight::Control> Sight::Buttons() { return Reachable<Button>(); }
std::vector<Sight::Control> Sight::Controls() { return Reachable<Selectable>(); }

// True when a button of that name is open and inside the window, yet a tap on its middle ends
// elsewhere. A button that is shut or outside the window doesn't count as covered. With several of
// one name, a single covered one is enough.
bool Sight::IsCovered(std::string_view name) {
    return std::ranges::any_of(GameObject::FindComponents<Button>(), [name](const auto& button) {
        return Text::EqualsIgnoringCase(button->gameObject->name, name) && PointOn(*button) &&
               !PointThatReaches(*button);
    });
}

std::vector<Sight::Control> Sight::EmptyFields() {
    std::vector<Control> fields = Reachable<InputField>();
    // The component needs no null check, since Reachable<InputField> lists only objects on which
    // it found one.
    std::erase_if(fields,
                  [](const Control& field) { return !field.object->GetComponent<InputField>()->GetText().empty(); });
    return fields;
}

// The order of the names decides, not that of the buttons: for "FastForward BTN_close" a
// FastForward wins even when BTN_close comes first in the list.
std::optional<Vector2> Sight::Find(const std::vector<Control>& buttons, std::string_view names) {
    for (const std::string& name : Text::Split(names, ' '))
        for (const Control& button : buttons)
            if (Text::EqualsIgnoringCase(button.name, name)) return button.point;
    return std::nullopt;
}

std::optional<Sight::Move> Sight::Hint() {
    // These come first because the tutorial, the touch state and the board are looked at only in a
    // stage that is set up, is being played and has no loading screen over it.
    if (!InGame::isInitialized || !InGame::IsGamePlaying || LoadingManager::Instance().IsShowing()) return std::nullopt;
    // A tutorial decides alone: when Lesson has no move, the ordinary hints aren't tried.
    if (InGameTutoManager::it().IsPlaying()) return Lesson();
    const auto& touch = InGameController::Instance().Touch();
    if (!touch || !touch->IsTouchable() || !AutoPlayManager::IsBoardAtRest()) return std::nullopt;

    // Goes before the finder, so a free cleaner is used even when another move exists.
    if (const auto shot = ShotOfCleaner()) return shot;

    HintFinder& finder = BlockBoardManager::it().HintFinder();
    const std::vector<int> types = LayerManager::it().BlockLayer()->GetCurrentBlockTypeStatus();
    if (!finder.FindHintBlocks(types)) return std::nullopt;
    const HintInfo hint = finder.HintInfo();
    // For a special block both ends are the same cell, which makes a tap. An ordinary block is
    // dragged to the cell it swaps with.
    int destination = hint.isSpecialBlock ? hint.targetIndex : hint.indexToSwap;
    // The rainbow has to be swapped with a neighbour instead. The loop doesn't stop at the first
    // side that fits, so the last one wins: with both TOP and LEFT possible it goes left.
    if (types[size_t(destination)] == EBlockType::SPECIAL_RAINBOW && hint.isSpecialBlock)  // takes no tap
        for (const int side : {EDirection::TOP, EDirection::RIGHT, EDirection::BOTTOM, EDirection::LEFT})
            if (const int neighbour = IndexUtil::GetIndexByDirection(hint.targetIndex, side);
                finder.IsMove(types, hint.targetIndex, neighbour))
                destination = neighbour;
    return Move{AutoPlayManager::CellInWindow(hint.targetIndex), AutoPlayManager::CellInWindow(destination)};
}

// What the finger of the tutorial shows, or else a tap on the middle of the board.
std::optional<Sight::Move> Sight::Lesson() {
    using enum EIngameTutoStatus;
    constexpr int MIDDLE = InGameTutoManager::CLEANER_TUTO_TARGET_INDEX;
    const InGameTutoManager& tutorial = InGameTutoManager::it();
    const InGameTutoSceneData* scene = tutorial.CurrentScene();
    // No move while the tutorial takes no touch or still waits for idle; the caller asks again in
    // a later frame.
    if (!scene || tutorial.IsWatingForIdle() || !tutorial.CanTouchable()) return std::nullopt;

    const auto move = [](int from, int to) {
        return Move{AutoPlayManager::CellInWindow(from), AutoPlayManager::CellInWindow(to)};
    };
    // These two wait for a button and not for a cell, so both points are the button's. There is no
    // answer while a tap wouldn't reach it.
    if (scene->IsInfoPopupScene() || scene->WaitsFor(TOUCH_ITEM_AX)) {
        const auto button = scene->IsInfoPopupScene()
                                ? Find(Buttons(), "BTN_start")
                                : PointThatReaches(*LayerManager::it().InGameUI()->ItemRemoveAtInfo()->GetButton());
        return button ? std::optional(Move{*button, *button}) : std::nullopt;
    }
    // Both cells are needed for a swap; with fewer the finger decides.
    if (scene->WaitsForSwap() && scene->swappedIndice.size() >= 2)
        return move(scene->swappedIndice[0], scene->swappedIndice[1]);
    if (!scene->fingerData) return move(MIDDLE, MIDDLE);
    const int cell = scene->fingerData->index;
    // A drag leads from the finger's cell to the middle; otherwise the finger's own cell is
    // tapped.
    return move(cell, scene->WaitsFor(DRAG_START) ? MIDDLE : cell);
}

std::string Sight::TopPopup() {
    const auto popup = PopupManager::Instance().topPopup();
    return popup ? ClassOfPopup(*popup) : "";
}

std::string Sight::Describe() {
    std::string seen = "scene " + Scene::Active().Name();
    if (LoadingManager::Instance().IsShowing()) seen += ", loading";
    for (const auto& popup : PopupManager::Instance().opendPopupList())
        if (popup) seen += ", " + ClassOfPopup(*popup);
    // The stage's managers are asked only while it is set up and running; elsewhere, as on the
    // map, this part is left out.
    if (InGame::isInitialized && InGameController::IsRunning())
        seen += Text::Format(", stage {0}, board {1}, flow {2}, touchable {3}", MissionManager::it().StageId(),
                             int(BlockStableJudgeManager::it().CheckStable(true)),
                             int(InGameController::Instance().Flow()->CurrentStatus()),
                             int(InGameController::Instance().Touch()->IsTouchable()));
    seen += ", buttons:";
    for (const Control& button : Buttons()) seen += " " + button.name;
    return seen;
}

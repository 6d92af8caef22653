/*
 * Draws the darkness over the stage with holes for cells and panels, lifts controls above it, and
 * hands taps and frames on to the manager. ShowDimmedLayer either builds a fresh darkness or, when
 * the scene is connected and it is still dark, fades the old holes out while new ones come in. The
 * lists of masks, panel holes and lifted controls record what has been put up, and they are
 * emptied before the next scene's are added. LateUpdate keeps the holes on the board and the
 * panels.
 */
#include "stage/tutorials/InGameTutorialLayer.h"

#include <algorithm>
#include <utility>

#include "engine/interface/Image.h"
#include "engine/motion/Tween.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "puzzle/board/BoardSize.h"
#include "puzzle/board/Coordinate.h"
#include "puzzle/board/IndexUtil.h"
#include "puzzle/board/LayerManager.h"
#include "puzzle/obstacles/cleaner/CleanerGaugeUI.h"
#include "stage/display/InGameStageInfo.h"
#include "stage/display/InGameUI.h"
#include "stage/items/ItemRemoveAtInfo.h"
#include "stage/tutorials/Afterimage.h"
#include "stage/tutorials/InGameTutoBubble.h"
#include "stage/tutorials/InGameTutoFinger.h"
#include "stage/tutorials/InGameTutoManager.h"
#include "stage/tutorials/InGameTutorialUIMask.h"
#include "stage/tutorials/TutorialDepth.h"

COMPONENT(InGameTutorialLayer);

void InGameTutorialLayer::Describe(Fields& field) {
    FIELDS(field, _dimmedImage, _maskTemplate, _panelMaskTemplate, _crackMaskTemplate, _board, _maskLayer, _tutoFinger);
}

void InGameTutorialLayer::Init() {
    TutorialDepth::Lift(*gameObject, TutorialDepth::DARKNESS);
    TutorialDepth::Lift(*_tutoFinger->gameObject, TutorialDepth::FINGER);
    FollowBoard();
}

// The lesson is over at once. The darkness still lifts, and takes no more taps.
void InGameTutorialLayer::Close() {
    // Without LateUpdate the manager is no longer asked to keep going while the darkness fades.
    SetEnabled(false);
    HideFinger();
    HideBubble();
    _dimmedImage->takesTouches = false;
    // Lifted controls stay up during the fade; OnDestroy puts them back.
    LightUp([this] { GameObject::Destroy(gameObject); });
}

void InGameTutorialLayer::LateUpdate() {
    FollowBoard();
    InGameTutoManager::it().KeepGoing();
}

// The canvas is scaled with the window and the camera; the board is not. The panels slide and change their size.
void InGameTutorialLayer::FollowBoard() {
    constexpr float PANEL_RIM = 8;  // of a panel's picture, where only its shadow is
    _board->SetPosition({0, 0, transform->Position().z});
    // Undoes the canvas scale: at a layer scale of 0.02 the board gets 50, and the two multiply to
    // 1.
    _board->SetLocalScale(1 / transform->Scale().x);
    for (const auto& [hole, panel] : _uiMasks) {
        const Rect area = panel->WorldRect();
        const float scale = panel->transform->Scale().x;  // its round corners have it too
        hole->transform->SetLocalPosition(area.Center());
        hole->transform->SetLocalScale(scale);
        // The size is set before scaling, so the panel's scale is divided out first. A panel 300
        // wide at scale 0.5 gives 600 - 16 = 584, which shows as 292.
        hole->SetSize(area.Size() / scale - Vector2(2, 2) * PANEL_RIM);
    }
}

void InGameTutorialLayer::OnPointerClick(const PointerEvent&) { InGameTutoManager::it().OnScreenTapped(); }

// The darkness

void InGameTutorialLayer::ShowDimmedLayer(const std::vector<InGameTutoPunchInfoData>& holes, bool isConnectedDimmed) {
    // A connected scene counts as a fresh one when no darkness is there to connect to.
    const bool isDark = isConnectedDimmed && _dimmedImage->color.a > 0;
    // Has to come before PutBackControls, which empties the list of lifted controls that
    // ControlsThatChange starts from.
    if (isDark) Afterimage::LeaveOf(ControlsThatChange(holes), *transform);
    if (isDark) FadeHoles();
    else RemoveHoles();
    PutBackControls();
    if (!isDark) _dimmedImage->SetAlpha(0);
    FadeTo(DIMMED_ALPHA, DIMMED_LAYER_FADE_TIME);  // a connected one too: the dark scene before may have been left out

    // The check for a cell also turns down neighbours past the last row and the ids of controls
    // and panels.
    const auto isPunched = [&holes](int cell) {
        return IndexUtil::IsCell(cell) && std::ranges::count(holes, cell, &InGameTutoPunchInfoData::index) > 0;
    };
    for (const auto& [index, width, height] : holes) {
        if (!IndexUtil::IsCell(index)) {
            AddMaskOnUI(index);
            continue;
        }
        AddMask(*_maskTemplate, Coordinate::ToBlockPosition(index))->SetSize(Vector2(float(width), float(height)));
        // Looking only right and below joins each pair once. The row check is for the end of a
        // row: with 9 columns, cells 8 and 9 follow each other but don't touch.
        const int right = index + 1, below = index + BoardSize::columns;
        if (isPunched(right) && IndexUtil::IsSameRow(index, right))
            AddMask(*_crackMaskTemplate, Coordinate::GetPositionBetween(index, right));
        if (isPunched(below))
            AddMask(*_crackMaskTemplate, Coordinate::GetPositionBetween(index, below))->transform->SetLocalRotation(90);
    }
    // In a fresh darkness the holes are there from the start. In one that stays they fade in, and
    // by now the list holds just the new ones, as FadeHoles has taken out the old.
    if (!isDark) return;
    for (const auto& mask : _masks) {
        Image& hole = *mask->GetComponent<Image>();
        hole.SetAlpha(0);
        Tween::Fade(hole, 1, HOLE_FADE_TIME);
    }
}

void InGameTutorialLayer::HideDimmedLayer() {
    LightUp([this] {
        RemoveHoles();
        PutBackControls();
    });
}

// What was to be seen stays in the light meanwhile.
void InGameTutorialLayer::LightUp(std::function<void()> onLight) {
    FadeTo(0, DIMMED_LAYER_FADE_TIME / 2).OnComplete(std::move(onLight));
}

Tween InGameTutorialLayer::FadeTo(float alpha, float seconds) {
    // A fade in the other direction may still be running on the same image.
    Tween::Kill(*_dimmedImage);
    return Tween::Fade(*_dimmedImage, alpha, seconds);
}

Ref<RectTransform> InGameTutorialLayer::AddMask(const Image& original, Vector2 place) {
    const Ref<GameObject> mask = GameObject::Clone(*original.gameObject, _maskLayer.Get());
    mask->SetActive(true);
    mask->transform->SetLocalPosition(place);
    _masks.push_back(mask);
    return mask->GetComponent<RectTransform>();
}

static Ref<GameObject> ControlOf(int id) {
    const InGameUI& display = *LayerManager::it().InGameUI();
    if (id == InGameTutorialUIMask::ITEM_AX) return display.ItemRemoveAtInfo()->gameObject;
    if (id == InGameTutorialUIMask::CLEANER_UI) return display.CleanerGaugeUI()->gameObject;
    return nullptr;
}

// Those that come into the light or leave it
std::vector<Ref<GameObject>> InGameTutorialLayer::ControlsThatChange(
    const std::vector<InGameTutoPunchInfoData>& holes) const {
    std::vector<Ref<GameObject>> changing = _liftedControls;
    for (const auto& hole : holes)
        if (const auto control = ControlOf(hole.index); control && std::erase(changing, control) == 0)
            changing.push_back(control);
    return changing;
}

// Panels get a hole of their size. Controls are lifted above the darkness, where they take taps themselves.
void InGameTutorialLayer::AddMaskOnUI(int id) {
    if (const auto control = ControlOf(id)) {
        TutorialDepth::Lift(*control, TutorialDepth::LIFTED_CONTROL);
        _liftedControls.push_back(control);
    }
    if (id != InGameTutorialUIMask::MISSION_ITEM) return;

    InGameUI& display = *LayerManager::it().InGameUI();

    display.RevealStageInfo();
    // These holes are made without place or size, and FollowBoard below gives them both at once
    // instead of at the next LateUpdate.
    for (const auto& panel : {display.StageInfo()->TurnPanel(), display.StageInfo()->MissionPanelMask()})
        _uiMasks.push_back({AddMask(*_panelMaskTemplate, {}), panel->GetComponent<RectTransform>()});
    FollowBoard();
}

void InGameTutorialLayer::RemoveHoles() {
    // FollowBoard goes through this list each frame and must not meet holes that have been
    // destroyed.
    _uiMasks.clear();
    for (const auto& mask : std::exchange(_masks, {})) GameObject::Destroy(mask);
}

// They go once the next ones are there. So the light wanders, and what both show stays bright.
void InGameTutorialLayer::FadeHoles() {
    _uiMasks.clear();
    for (const auto& mask : std::exchange(_masks, {})) {
        Image& hole = *mask->GetComponent<Image>();
        Tween::Kill(hole);
        // The new holes are fully there after 0.15 seconds; the old ones start to fade then and
        // are gone after 0.3.
        Tween::Fade(hole, 0, HOLE_FADE_TIME).Delay(HOLE_FADE_TIME).OnComplete([mask] { GameObject::Destroy(mask); });
    }
}

void InGameTutorialLayer::PutBackControls() {
    // The list is emptied as it is read, so a second call, such as the one from OnDestroy, finds
    // nothing to do. A control that is gone by then is passed over.
    for (const auto& control : std::exchange(_liftedControls, {}))
        if (control) TutorialDepth::PutBack(*control);
}

// Bubble and finger

void InGameTutorialLayer::ShowNormalBubble(const InGameTutoNormalBubbleData& data) {
    HideBubble();
    _bubble = Template::LoadFor<InGameTutoBubble>(NORMAL_BUBBLE_PATH)->Instantiate<InGameTutoBubble>();
    _bubble->Show(data);
}

void InGameTutorialLayer::HideBubble() {
    // The member is let go first, so HasOpeningBubble is false at once, even while the old bubble
    // is still leaving.
    if (const auto bubble = std::exchange(_bubble, {})) bubble->Leave();
}

bool InGameTutorialLayer::HasOpeningBubble() const { return _bubble && _bubble->IsOpening(); }

void InGameTutorialLayer::ShowFinger(int index, std::string_view animation) { _tutoFinger->Show(index, animation); }
void InGameTutorialLayer::HideFinger() { _tutoFinger->Hide(); }

#pragma once

#include <optional>
#include <string>

#include "core/QORBehaviour.h"
#include "data/PTEnums.h"
#include "engine/interface/Pointer.h"

class PopupWendel;
class Skeleton;
class TouchArea;
class WendelPuzzle;

// A bomb of the search, to be dragged from its tray onto the board. Over a cell it shows what it would open there; let
// go where it opens nothing, it returns to its tray.
class WendelSpineBomb : public QORBehaviour, public IPointerDown, public IBeginDrag, public IDrag, public IEndDrag {
public:
    void Init(PopupWendel& popup, WendelPuzzle& puzzle, Transform& moveLayer);
    void SetItemType(PTEnums::EItemType inItemType);
    void SetTouchable(bool isTouchable);
    void DropAt(std::optional<int> cell) { _dropped = cell; }

    void OnPointerDown(const PointerEvent&) override;
    void OnBeginDrag(const PointerEvent&) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEndDrag(const PointerEvent&) override;

    void Describe(Fields& field) override;

private:
    void Explode();
    void ReturnToTray();
    std::string Animation(const std::string& motion) const;

    Ref<PopupWendel> _popupWendel;
    Ref<WendelPuzzle> _puzzle;
    Ref<Transform> _moveLayer;  // above the board
    Ref<TouchArea> _touch;
    Ref<Skeleton> _spine;

    PTEnums::EItemType _itemType{};
    Ref<Transform> _startParent;  // its tray
    std::optional<int> _aimed, _dropped;
};

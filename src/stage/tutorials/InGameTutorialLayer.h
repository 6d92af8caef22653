#pragma once

#include <functional>
#include <string_view>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/interface/Pointer.h"
#include "stage/tutorials/InGameTutoSceneData.h"

class Image;
class InGameTutoBubble;
class InGameTutoFinger;
class RectTransform;
class Tween;

// Lies over the stage while a tutorial plays: a darkness with holes where the player should look, the finger, and the
// bubble of words. It takes every tap, also in a hole and while it is clear; the board reads the finger by itself.
class InGameTutorialLayer : public QORBehaviour, public IPointerClick {
public:
    void Init();
    void Close();  // it leaves the display as it found it, and goes away

    void ShowDimmedLayer(const std::vector<InGameTutoPunchInfoData>& holes, bool isConnectedDimmed);
    void HideDimmedLayer();

    void ShowNormalBubble(const InGameTutoNormalBubbleData& data);
    void HideBubble();
    bool HasOpeningBubble() const;

    void ShowFinger(int index, std::string_view animation);
    void HideFinger();

    void OnPointerClick(const PointerEvent&) override;
    void Describe(Fields& field) override;

protected:
    void LateUpdate() override;
    void OnDestroy() override { PutBackControls(); }

private:
    static constexpr float DIMMED_LAYER_FADE_TIME = 0.5f;  // seconds
    static constexpr double HOLE_FADE_TIME = 0.15;
    static constexpr float DIMMED_ALPHA = 0.8f;
    static constexpr const char* NORMAL_BUBBLE_PATH = "Prefabs/Ingame/UI/Tutorial/InGameTutoBubble";

    struct PanelHole {
        Ref<RectTransform> hole, panel;
    };

    void LightUp(std::function<void()> onLight);
    Tween FadeTo(float alpha, float seconds);
    void RemoveHoles();
    void FadeHoles();
    void PutBackControls();
    std::vector<Ref<GameObject>> ControlsThatChange(const std::vector<InGameTutoPunchInfoData>& holes) const;
    Ref<RectTransform> AddMask(const Image& original, Vector2 place);
    void AddMaskOnUI(int id);
    void FollowBoard();

    Ref<Image> _dimmedImage, _maskTemplate, _panelMaskTemplate;
    Ref<Image> _crackMaskTemplate;  // joins the holes of two cells side by side
    Ref<Transform> _board;          // below it, places are those of the board, whatever the window is like
    Ref<Transform> _maskLayer;
    Ref<InGameTutoFinger> _tutoFinger;
    Ref<InGameTutoBubble> _bubble;
    std::vector<Ref<GameObject>> _masks, _liftedControls;
    std::vector<PanelHole> _uiMasks;
};

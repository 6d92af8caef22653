#pragma once

#include <vector>

#include "core/QORBehaviour.h"
#include "device/adverts/ADsWrapper.h"
#include "world/hud/WorldMapMissionButton.h"

class BubbleGuard;
class SkinSelection;
namespace ServerStatics {
struct PermanentEvent;
}

// The bars at the top and the bottom of the world map.
// Not built: the world map
class WorldMapUI : public QORBehaviour {
public:
    enum class E_START_BT_SKIN { NORMAL = 1, TAMSIN, HALLOWEEN, CHRISTMAS, ALL_CLEAR };

    void ChangeGameStartSkin(E_START_BT_SKIN /*skin*/) {}
    E_START_BT_SKIN GetStartBtSkinName() const { return E_START_BT_SKIN::NORMAL; }
    void SetMissionIconSkin(WorldMapMissionButton::EMISSION_SKIN /*skin*/) {}
    void SetSettingNoticeNewIcon() {}
    void ShowNormalMissionList(const std::function<void(bool)>& callback, bool /*inTutorial*/) { callback(false); }
    bool IsShowingMissionUI() const { return false; }
    void SetWorldMapUI(bool /*topShow*/, bool /*bottomShow*/, bool /*force*/) {}
    void SetWorldMapUIEnable(bool /*enable*/) {}
    void CheckHighLevelStage(bool /*show*/, const ServerStatics::PermanentEvent* /*season*/) {}
    void UpdateNewStageIcon(int /*episode*/, bool /*visible*/) {}
    void SetADsUI(ADsWrapper::AdsType /*placement*/, float /*coolTime*/) {}
    bool IsSkinSelectionActive() const;
    bool LockedUI() const { return false; }

    Vector2 ConvertWorldToCanvasPosition(Vector3 position) const;  // from the pivot of the canvas
    Ref<GameObject> bubbleUI() const { return _bubbleUI; }         // the layer of the bubbles

    std::vector<Ref<BubbleGuard>> BubbleGuards;  // parts of the screen that speech bubbles avoid, each once

    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void Start() override;

private:
    static constexpr float FAST_FORWARD_PITCH = 2;

    void SetBtnFastForwardEnabled(bool b);

    Ref<GameObject> _btnFastForward, _noiseFilter;
    Ref<GameObject> _bubbleUI;
    Ref<SkinSelection> _skinSelection;
};

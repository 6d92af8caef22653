#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"

class Animator;
class Button;
class SkinChangeTableView;
class WorldObject;
namespace ServerStatics {
struct WorldStructureSkinV2;
}

// The panel at the side of the world map in which the player tries on the skins of a group of structures, and takes or
// buys one. The map shows the highlighted skin at once; cancelling brings the old look back. It is switched off while
// it is closed.
class SkinSelection : public QORBehaviour {
public:
    using Skin = ServerStatics::WorldStructureSkinV2;
    using Skins = std::vector<std::shared_ptr<Skin>>;
    using Callback = std::function<void(const std::string& skinId)>;  // once it has closed; "" when cancelled

    // An order from 1 on highlights that place of the list instead of the skin in use. In mission mode the choice is
    // free, and the story stores it. Opening another group while it is open drops the first one's callback.
    void Open(const std::string& inGroupId, int order, Callback inCallback, bool inMissionMode,
              std::optional<Vector3> inTargetPosition);
    static int PlaceOf(const Skin& skin);        // in the list of its group, from 1 on; 0 when it isn't offered
    bool Cancel();                               // false when it wasn't open
    bool SelectItem(int inIndex, bool inForce);  // false while the panel slides
    void OnOK();
    void OnCancel() { Cancel(); }

    void OnButtonEvent(Button& button) override;
    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    std::vector<std::string> RequiredCalls(std::string_view state) const override;
    void Describe(Fields& field) override;

private:
    static constexpr float CAMERA_SECONDS = 1;

    static const char* PLAY_OPENING_ANIMATION();
    static const char* PLAY_CLOSING_ANIMATION();
    void PostOpen();
    void Close(bool inOK);
    void PostClose();

    void SetSelectionAnimation(int inIndex) { ShowOnMap(*_skinDataArr[inIndex], false); }
    void SetResultAnimation(int inIndex) { ShowOnMap(*_skinDataArr[inIndex], true); }
    void ShowOnMap(const Skin& skin, bool isNew);
    void RestoreGroup();
    void PlayCameraMotion();

    void DeclareOK();
    void Take(const Skin& skin);
    void BuyWithCash(const Skin& skin);
    void BuyWithPoints(const Skin& skin);
    std::function<void(bool)> AwaitServer(bool isNew, std::function<void()> onSuccess = {});
    void Confirm(bool isNew);

    Ref<Button> _btnOK, _btnCancel;
    Ref<GameObject> _purse;
    Ref<Animator> _animator;
    Ref<SkinChangeTableView> _tableView;

    std::string _groupId;  // "" while it is closed
    std::vector<Ref<WorldObject>> _groupArr;
    Skins _skinDataArr;
    int _curIndex = 0;
    bool _isMissionMode = false;
    std::optional<Vector3> _targetPosition;
    Callback _callback;

    // The look to go back to.
    std::string _initAnimationKey, _initCoverId;
    int _initLayer = 0;

    bool _animating = false;
    bool _isOK = false;  // how it is closing
};

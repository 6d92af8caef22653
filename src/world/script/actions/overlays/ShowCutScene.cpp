#include "ui/popup/PopupManager.h"
#include "world/script/BaseScriptEventData.h"
#include "world/talk/PopupCutScene.h"

namespace ScriptEventData {
namespace {

// Plays a cut scene, which is the template AnimationName of a bundle, and waits for its end.
class ShowCutScene : public BaseScriptEventData {
public:
    void Parse(const ScriptValue& inArg) override {
        _assetBundleName = Convert(inArg, "AssetBundleName", "");
        _animationName = Convert(inArg, "AnimationName", "");
    }
    std::vector<std::string> GetParams() const override { return {"AssetBundleName", "AnimationName"}; }

    void Play() override { Update(0); }

    // It takes its turn after another one that is open. A popup that is refused or swept away doesn't call back.
    void Update(float) override {
        PopupManager& popups = PopupManager::Instance();
        if (!_isShown && !popups.GetPopup<PopupCutScene>()) {
            _isShown = true;
            using enum PopupCutScene::EParam;
            popups.Show<PopupCutScene>({{S_ASSETBUNDLE_PATH, _assetBundleName}, {S_PREFAB_NAME, _animationName}},
                                       Completion());
        }
        if (!popups.GetPopup<PopupCutScene>()) OnComplete();
    }

    void Skip() override { OnComplete(); }  // the cut scene goes on

private:
    std::string _assetBundleName, _animationName;
    bool _isShown = false;
};

[[maybe_unused]] const bool isShowCutSceneKnown = BaseScriptEventData::AddKind<ShowCutScene>("ShowCutScene");

}  // namespace
}  // namespace ScriptEventData

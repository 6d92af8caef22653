#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"

class Animator;
class Image;
class TouchAlert;

// Shows a picture of the story over the map, from the bundle "pictures", until the player taps it away. During its
// delay a tap only brings up one of the given texts. The callback comes once, also when another picture takes its
// place.
class PictureUI : public QORBehaviour {
public:
    using Callback = std::function<void()>;
    using TextKeys = std::vector<std::string>;

    void ShowImage(Callback inCallback, const std::string& inPictureName, const std::string& inShownAnimationName,
                   const std::string& inHiddenAnimationName, float inDelayTime, TextKeys inTouchAlerts);
    void ShowPrefab(Callback inCallback, const std::string& inPrefabName, const std::string& inShownAnimationName,
                    const std::string& inHiddenAnimationName, float inDelayTime, TextKeys inTouchAlerts);
    void Hide(bool inForce);  // without its animation while the player can't yet, unless forced

    // As of a popup: the map under them asks both.
    float Darkness() const;
    bool IsAnimating() const { return _state == EState::COMING || _state == EState::GOING; }
    bool IsClosed() const { return _state == EState::GOING || _state == EState::HIDDEN; }

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;
    bool OnAnimationCall(std::string_view operation, const std::string& text) override;
    std::vector<std::string> RequiredCalls(std::string_view state) const override;

protected:
    void LateUpdate() override;

private:
    enum class EState { HIDDEN, COMING, WAITING, TOUCHABLE, GOING };

    void Begin(Callback callback, const std::string& shownAnimation, const std::string& hiddenAnimation, float delay,
               TextKeys touchAlerts);
    void OnAfterShow();
    void OnTouchEnable();
    void OnAfterHide();

    Ref<GameObject> _prefabAnchor, _next, _prefabUI;
    Ref<Image> _shade, _picture;
    Ref<Animator> _animator;
    Ref<TouchAlert> _touchAlert;

    EState _state = EState::HIDDEN;
    Callback _callback;
    std::string _endAnimationName;
    float _delayTime = 0;  // seconds
};

#pragma once

#include <functional>

#include "core/QORBehaviour.h"
#include "stage/tutorials/InGameTutoSceneData.h"

class Skeleton;

// Somebody who slides in at the lower edge of the screen to explain something.
class InGameTutoCharacter : public QORBehaviour {
public:
    void InitData(const InGameTutoCharacterData& data);
    void InitWithAssetBundle(const InGameTutoCharacterData& data);

    void Show();
    void Hide(std::function<void()> onHidden = {});
    bool IsMoving() const { return _isMoving; }

    void Describe(Fields& field) override;

private:
    static constexpr float CHARACTER_MOVE_TIME = 0.5f;  // seconds
    static constexpr float USUAL_X = 50, HIDING_X = 310;

    Ref<Transform> Corner() const;
    Vector2 NormalPos() const;
    Vector2 HidingPos() const;
    void SlideTo(Vector2 position, std::function<void()> onArrived);

    Ref<Skeleton> _skeleton;
    InGameTutoCharacterData _data;
    bool _isOut = true;  // hidden, or on the way there
    bool _isMoving = false;
};

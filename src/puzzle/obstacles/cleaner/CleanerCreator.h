#pragma once

#include <functional>
#include <string>
#include <vector>

#include "core/QORBehaviour.h"

class AnimationObject;

// The cleaner that sits in the gauge. It jumps out onto a cell of the board, and the next one takes its seat.
class CleanerCreator : public QORBehaviour {
public:
    void Init();
    void Clear();

    void Create(int index, std::function<void()> onLanded);  // the cell's block becomes a cleaner
    void PlayLoopAnimation();                                // the gauge is full
    void PlayChangeAnimation();                              // it turns red

    void Describe(Fields& field) override;

private:
    static constexpr size_t PRELOAD_COUNT = 2;
    static constexpr float CLOSE_TIME = 0.34f, CLEANR_FLYING_TIME = 0.5f, CREATE_TIME = 0.4f, OPEN_TIME = 0.4f;
    static constexpr float FLYING_SCALE = 1.8f;
    static constexpr const char* ANI_PREFIX = "FX1_ScavenserGaugeBody";
    static constexpr const char* TEMPLATE_PATH_CLEANER =
        "Prefabs/Effects/InGame/MissionObjects/ScavengerObject/FX1_ScavenserGaugeBody";

    static std::string GetAnimationLabel(int animationType);
    static std::string GetAnimationLabel(int animationType, bool isRed);
    static void ResetAnimationObject(AnimationObject& figure);

    Routine Co_Create(int index, std::function<void()> onLanded);
    Routine Co_FlyCleaner(Ref<AnimationObject> figure, int index, std::function<void()> onLanded);
    void JumpTo(Transform& figure, int cell) const;
    Ref<AnimationObject> CreateAnimationObject();
    Ref<AnimationObject> PopAnimationObject();
    void PushAnimationObject(AnimationObject& figure);

    Ref<AnimationObject> _activeObject, _flyingCleaner;
    std::vector<Ref<AnimationObject>> _pool;
    bool _isCreating = false;  // the figure in the gauge is crouching for its jump
};

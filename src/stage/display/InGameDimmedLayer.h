#pragma once

#include <functional>
#include <vector>

#include "core/QORBehaviour.h"

class SpriteRenderer;
class Tween;

// Darkens the board while the player aims. What they can hit is lifted in front of the darkness, and put back when it
// goes. Depths are those in the world, since blocks and what covers them have different parents.
class InGameDimmedLayer : public QORBehaviour {
public:
    void Init();

    void ShowClickPangDimmedLayer();                            // for a booster: all that it can hit
    void ShowCleanerDimmedLayer(const std::vector<int>& path);  // these cells, in place of those before
    void Close();

    void AddBlocks();
    void AddBlocks(const std::vector<int>& cells);
    void AddBlockAt(int cell, bool isForced);  // forced, also a block that can't be aimed at
    void AddTransform(Ref<Transform> object, float extraDepth);
    void AddTransformWithOriginPosZ(Ref<Transform> object, float zToRestore);

    float GetDimmedLayerZPos() const;

    void Describe(Fields& field) override;

private:
    static constexpr float DIMMED_ALPHA = 0.5f;
    static constexpr float SHOW_TIME = 0.3f, CLOSE_TIME = 0.1f;  // seconds
    // From one to the next, or a restless hand would make the board flash: more than three times a second can harm.
    static constexpr double BETWEEN_DARKNESSES = 0.5;
    static constexpr float LIFT_DEPTH = -10, COVER_DEPTH = -10;  // from the layer; a cover's from its block

    struct Lifted {
        Ref<Transform> object;
        float z;  // the depth that it gets back
    };

    void Darken();
    Tween TweenDimmedLayerAlpha(float alpha, float seconds, std::function<void()> onDone);
    void Lift(Transform& object, float zToRestore, float extraDepth);
    bool IsLifted(const Transform& object) const;
    void PutBack();

    Ref<SpriteRenderer> _dimmedSprite;
    bool _isDark = false;    // or getting so
    double _darkSince = -1;  // Time::scene; from the last time on
    std::vector<Lifted> _originZPos;
};

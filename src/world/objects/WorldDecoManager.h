#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "engine/Math.h"
#include "engine/motion/Ease.h"
#include "engine/objects/Object.h"
#include "engine/values/OrderedMap.h"

class GameObject;
class Skeleton;

// Keeps the figures and effects that the story puts on the map for a while, by ids of the story's choosing. Their
// templates are in the bundle "instance_objects"; the head of its art file lists them. An id that isn't there makes
// removals and stops do nothing, and a move call back at once.
class WorldDecoManager : public Object {
public:
    // What is absent stays as it is.
    struct Placement {
        std::optional<Vector2> IndexGrid;  // a cell, with fractions
        bool Flip = false;
        std::optional<Vector3> DetailPosition;  // from the cell, in world units
        bool Loop = false;                      // of a figure's animation
    };
    using FigureCallback = std::function<void(Ref<Skeleton> figureOrNull)>;  // runs inside the call; may be empty

    // Creating an id that is there only changes it.
    void CreateSpineDeco(const FigureCallback& inCallback, const std::string& inCustumeId,
                         std::string_view inOutputName, std::string_view inSkinName, std::string_view inAnimationName,
                         const Placement& inParam);
    void ChangeSpineDeco(const FigureCallback& inCallback, std::string_view inCustomeId, std::string_view inSkinName,
                         std::string_view inAnimationName, const Placement& inParam);
    void RemoveSpineDeco(std::string_view inCustumeId);
    void RemoveSpineDecos();
    // The height is in cells. A move that is stopped, or whose figure is removed, never calls back.
    void MoveSpineDeco(std::function<void()> inCallback, std::string_view inCustomId, Vector2 inIndexGrid,
                       float inHeight, EEase inEase, float inDuration);
    void StopSpineDecoMoving(std::string_view inCustomId);

    // The same for effects.
    void CreateParticles(const std::string& inCustumeId, std::string_view inOutputName, const Placement& inParam);
    void ChangeParticles(std::string_view inCustumeId, const Placement& inParam);
    void RemoveParticle(std::string_view inCustumeId);
    void RemoveParticles();
    void MoveParticle(std::function<void()> inCallback, std::string_view inCustomId, Vector2 inIndexGrid,
                      float inHeight, EEase inEase, float inDuration);
    void StopParticleMoving(std::string_view inCustomId);

    // These also hold for what is created later.
    void SetVisible(bool b);
    void SetSpineDecoVisible(bool b);
    void SetParticleVisible(bool b);

    void Clear();  // forgets all; their objects end with the scene

private:
    static constexpr std::string_view BUNDLE = "instance_objects";
    static constexpr float SCALE = 0.5f;

    static Ref<GameObject> Instantiate(std::string_view name);
    static void Place(GameObject& holder, const Placement& placement);
    static void Move(Ref<GameObject> holder, std::function<void()> callback, Vector2 cell, float height, EEase ease,
                     float seconds);
    Ref<GameObject> HolderOf(std::string_view id) const;
    void ShowOrHide(const GameObject& effect) const;

    OrderedMap<std::string, Ref<Skeleton>> _skeletonAnimations;  // each on a child of its holder
    OrderedMap<std::string, Ref<GameObject>> _particles;
    bool _particleVisible = true, _spineDecoVisible = true;
};

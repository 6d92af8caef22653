#pragma once

#include <string>
#include <vector>

#include "core/QORBehaviour.h"
#include "engine/objects/Collider.h"

class Animator;
class SpriteRenderer;
class WorldObject;

// A house that the player's characters can walk into. While one of them touches the collider beside this component, the
// buildings with the house's tag fade away and its door stands open.
class InteractableStructure : public QORBehaviour, public IContacts {
public:
    void OnContactEnter(Collider& other) override;
    void OnContactExit(Collider& other) override;
    void Describe(Fields& field) override;

protected:
    void OnDisable() override;

private:
    static constexpr const char* ANIM_IN = "In_1";
    static constexpr const char* ANIM_OUT = "Out_1";
    static constexpr const char* VISITOR_TAG = "Player";
    static constexpr double FADE_SECONDS = 0.4;

    struct Faded {
        Ref<SpriteRenderer> sprite;
        float originalAlpha;
    };

    void CollectParts();
    Routine Co_EnterStructure();
    Routine Co_ExitStructure();
    void FadeAway(const GameObject& building);
    void SetEntered(bool isEntered);

    std::string tagName;

    std::vector<Ref<WorldObject>> _parts;  // that fade
    Ref<Animator> _door;
    std::vector<Faded> _faded;  // until they are all back
    std::vector<Ref<Collider>> _visitors;
    bool _isIn = false;
};

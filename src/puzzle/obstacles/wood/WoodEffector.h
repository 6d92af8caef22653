#pragma once

#include <vector>

#include "engine/objects/Object.h"

class Transform;
class WoodEffect;

// Shows how crates break: one effect for each cell, and splinters as long as not too many fly.
class WoodEffector : public Object {
public:
    void Init(Transform& container);  // the container takes the splinters
    void Clear();

    void Display(int cell, int oldType, int newType);  // blocks: a level less, or -1 for none

private:
    void DisplayEffect(int cell, int oldType, int newType);
    void DisplayParticle(int cell);

    Ref<Transform> _container;
    std::vector<Ref<WoodEffect>> _displayingEffect;  // by cell
};

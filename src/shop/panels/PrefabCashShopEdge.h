#pragma once

#include "core/QORBehaviour.h"

class Animator;

// The glowing frame around a panel of the cash shop that has something special.
class PrefabCashShopEdge : public QORBehaviour {
public:
    void Display();
    void Describe(Fields& field) override;

private:
    Ref<Animator> _anim;
};

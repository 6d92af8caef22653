#pragma once

#include "core/QORBehaviour.h"

class Image;
class RectTransform;

// One level of the pizza drone, with what it carries.
class PrefabPizzaDronCell : public QORBehaviour {
public:
    void Init(int index, int pizzaCnt, int waffleCnt, bool isMine);

    Ref<RectTransform> RT_cursorPos;  // of the mark below the player's level

    void Describe(Fields& field) override;

private:
    static void Fill(Ref<Image> picture, Ref<RectTransform> place, int count);

    Ref<Image> IMG_shadow, IMG_dron, IMG_pizza, IMG_waffle;
    Ref<RectTransform> RT_pizzaPos, RT_wafflePos;
};

#pragma once

#include "core/QORBehaviour.h"

class Label;

// Hearts and coins beside a popup of a stage, where the bars of the map can't be seen.
class StagePurse : public QORBehaviour {
public:
    void Describe(Fields& field) override;

protected:
    void Start() override;

private:
    void ShowGoods();
    Routine Co_FollowClock();

    Ref<Label> TXT_hearts, TXT_coins;
};

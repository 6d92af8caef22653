#pragma once

#include "core/QORBehaviour.h"
#include "data/model/ServerModelListeners.h"

class Label;

// Hearts and coins beside a popup of a stage, where the bars of the map can't be seen.
class StagePurse : public QORBehaviour, public IServerModelListener {
public:
    void ReceiveEvent(EEventListenerKey key) override;
    void Describe(Fields& field) override;

protected:
    void Start() override;

private:
    void ShowCoins();
    void ShowHearts();

    Ref<Label> TXT_hearts, TXT_coins;
};

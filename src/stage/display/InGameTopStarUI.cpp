#include "stage/display/InGameTopStarUI.h"

#include "data/model/ServerModel.h"
#include "data/model/records/UserAttr.h"
#include "engine/objects/ComponentClasses.h"

COMPONENT(InGameTopStarUI);

int InGameTopStarUI::Owned() const {
    const auto& player = ServerModel::Instance().user_attr;
    return player ? player->GetStarCount() : 0;
}

Routine InGameTopStarUI::Co_CountUp(int from, int to) {
    Write(to);
    FitWidth();
    while (from < to) {
        Write(++from);
        co_await NextFrame();
    }
    Punch();
}

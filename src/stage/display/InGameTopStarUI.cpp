#include "stage/display/InGameTopStarUI.h"

#include "data/model/ServerModel.h"
#include "engine/ComponentClasses.h"

static const bool knowsInGameTopStarUI = ComponentClasses::Add<InGameTopStarUI>("InGameTopStarUI");

int InGameTopStarUI::Owned() const { return ServerModel::Instance().user_attr.GetStarCount(); }

Routine InGameTopStarUI::Co_CountUp(int from, int to) {
    Write(to);
    FitWidth();
    while (from < to) {
        Write(++from);
        co_await NextFrame();
    }
    Punch();
}

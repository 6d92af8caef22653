#include "server/ServerReach.h"

#include "core/routines/WaitForAnswer.h"
#include "engine/Time.h"
#include "server/ServerRequestManager.h"
#include "server/UnseenAnswer.h"

static Routine Co_GoOn(WaitForAnswer answer, ServerCallback goOn) {
    const double begun = Time::real;
    co_await NextFrame();  // the call is still to be made
    co_await Until([answer, begun] {
        return answer.HasCome() || ServerReach::KeepsWaiting() || Time::real - begun > ServerReach::PATIENCE;
    });
    goOn(answer.IsYes());
}

ServerCallback ServerReach::Briefly(ServerCallback goOn) {
    const WaitForAnswer answer;
    ServerRequestManager::Instance().StartRoutine(Co_GoOn(answer, std::move(goOn)));
    return UnseenAnswer{answer.Receiver()};
}

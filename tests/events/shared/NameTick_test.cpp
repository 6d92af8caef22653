/*
 * Checks the tick by which players show or hide their name. A tap goes to the server, and
 * afterwards the tick's image has to agree with what the server holds, also when the request fails
 * or only its answer is lost.
 */
#include "events/shared/NameTick.h"

#include "engine/interface/Image.h"
#include "events/EventRows.h"
#include "events/punch/Punch.h"
#include "server/PopupNetworkUnavailable.h"

namespace {

using EventHelper::EventBase;
using EventHelper::Punch;

class NameTicks : public EventRows {
protected:
    NameTicks() { SignIn(5); }

    // Two taps in a row must act as one. If both counted, they would cancel out and the tests
    // would see no change.
    void Change(NameTick& tick) {
        tick.Change(Punch::It());
        tick.Change(Punch::It());  // a second tap before the answer
        Wait(0.5);
    }
    const Ref<Image> check = GameObject::Create()->AddComponent<Image>();
};

TEST_F(NameTicks, TellTheServerWhetherANameIsShown) {
    const bool wasVisible = EventBase::IsProfileVisible();
    NameTick show, hide;
    show.Show(check);
    EXPECT_EQ(check->IsEnabled(), wasVisible);
    Change(show);
    EXPECT_EQ(EventBase::IsProfileVisible(), !wasVisible);
    EXPECT_EQ(check->IsEnabled(), !wasVisible);

    // This tick reads the other way round: it is on while the name is hidden.
    hide.Show(check, NameTick::ESays::HIDE_MY_NAME);
    EXPECT_EQ(check->IsEnabled(), wasVisible);
    Change(hide);
    EXPECT_EQ(EventBase::IsProfileVisible(), wasVisible);
    EXPECT_EQ(check->IsEnabled(), !wasVisible);

    Device::SetNetworkStatus("NOT_CONNECTED");
    Change(hide);
    EXPECT_TRUE(PopupManager::Instance().GetPopup<PopupNetworkUnavailable>());
    EXPECT_EQ(EventBase::IsProfileVisible(), wasVisible);
    EXPECT_EQ(check->IsEnabled(), !wasVisible);
}

TEST_F(NameTicks, TellWhatTheServerHasMadeOfTheChange) {
    const struct {
        Fault fault;
        bool isChanged;
    } CASES[] = {{{Fault::ERROR, 9004}, false}, {{Fault::STATUS, 503}, false}, {{Fault::LOSE_REPLY}, true}};
    for (const auto& [fault, isChanged] : CASES) {
        SCOPED_TRACE(int(fault.kind));
        const bool wasVisible = EventBase::IsProfileVisible();
        NameTick tick;
        tick.Show(check);
        Order("batch", fault);
        tick.Change(Punch::It());
        // Leaves whatever popup the fault brings up, until none is left and no request is open,
        // for at most 5 seconds.
        WaitUntil(
            [] {
                if (Top() && !Top()->IsAnimating()) Top()->Exit();
                return !Top() && !ServerRequestManager::Instance().IsWaitingForServerResponse();
            },
            5);
        // Unequal stands for flipped here: a lost reply leaves a real change behind, a refusal
        // does not.
        EXPECT_EQ(check->IsEnabled(), wasVisible != isChanged);
    }
}

}  // namespace

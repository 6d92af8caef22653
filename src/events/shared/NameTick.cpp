#include "events/shared/NameTick.h"

#include "core/platform/NetworkHelper.h"
#include "engine/interface/Image.h"
#include "events/EventBase.h"
#include "server/OfflineNotice.h"
#include "ui/SimpleLoading.h"
#include "ui/popup/PopupManager.h"

void NameTick::Show(Ref<Image> check, ESays text) {
    _check = check;
    _text = text;
    bShowMyNickName = EventHelper::EventBase::IsProfileVisible();
    Draw();
}

void NameTick::Change(EventHelper::EventBase& event, int raceId) {
    if (SimpleLoading::IsShowing()) return;
    if (!NetworkHelper::IsOnline())
        return OfflineNotice::Tell([this, check = _check, &event, raceId] {
            if (check) Change(event, raceId);  // the popup is still there
        });
    const auto turn = [this] {
        bShowMyNickName = !bShowMyNickName;
        Draw();
        return bShowMyNickName;
    };
    event.ChangeProfileVisible(turn, raceId, [this, check = _check] {
        if (check) Show(check, _text);  // the popup is still there
    });
}

void NameTick::Draw() { _check->SetEnabled(bShowMyNickName == (_text == ESays::SHOW_MY_NAME)); }

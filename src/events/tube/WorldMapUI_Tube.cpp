#include "account/SNS.h"
#include "core/platform/NetworkHelper.h"
#include "data/model/ServerModel.h"
#include "data/model/records/tube/TubeUserInfo.h"
#include "data/statics/events/PermanentEvent.h"
#include "device/adverts/ADsWrapper.h"
#include "events/shared/RoundRequest.h"
#include "events/tube/EveryoneTube.h"
#include "events/tube/PopupEveryoneTube.h"
#include "locale/ProjectExtensions.h"
#include "server/Server.h"
#include "ui/popup/PopupManager.h"
#include "world/hud/WorldMapBottomRightUI.h"
#include "world/hud/WorldMapUI.h"

// The way from the map to the tube race

void WorldMapUI::CheckEveryoneTube(bool bShow, const ServerStatics::PermanentEvent* e) {
    if (!SNS::isGuest()) _rightBottomUI->CheckEveryoneTube(bShow, e);
}

static void OfferTubeAdvertisement() {
    constexpr auto placement = ADsWrapper::AdsType::EveryoneTube_BannerClick;
    const auto& tuber = ServerModel::Instance().tube_user_info;
    if (!tuber || !tuber->is_tutorial_complete) return;
    ADsWrapper& adverts = ADsWrapper::Instance();
    adverts.EnqueueLog_Quorbix(placement, ADsWrapper::QuorbixLogType::Exposure);
    if (!adverts.IsAvailable(placement, false)) return;
    adverts.EnqueueLog_Quorbix(placement, ADsWrapper::QuorbixLogType::Show);
    adverts.TryViewAdvertiseWithAgePolicy(placement, {});
}

// Nobody is shown a ranking that is unknown. They have read why.
static Routine Co_VisitTube(ServerStatics::PermanentEvent season) {
    const Json adverts = Json::Array().Add(Server::Instance().advertise({}, true));
    bool isKnown = false;
    co_await EventHelper::EveryoneTube::It().Co_RefreshForPlayer(season, adverts, &isKnown);
    if (!isKnown) co_return;
    OfferTubeAdvertisement();
    PopupManager::Instance().Show<PopupEveryoneTube>({{"event", season}});
}

void WorldMapUI::OnClickEveryoneTube() {
    if (!NetworkHelper::IsOnline())
        return RoundRequest::TellOffline(WhileThere(*this, [this] { OnClickEveryoneTube(); }));
    const auto races = EventHelper::EveryoneTube::It().RunningOrInRewardTime();
    if (!races.empty()) PopupManager::Instance().StartRoutine(Co_VisitTube(*races.front()));
}

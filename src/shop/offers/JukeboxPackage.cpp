#include "shop/offers/JukeboxPackage.h"

#include <algorithm>

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "core/platform/NetworkHelper.h"
#include "core/routines/WaitForAnswer.h"
#include "data/model/ServerModel.h"
#include "data/model/UserFlagExtension.h"
#include "data/model/records/Jukebox.h"
#include "data/statics/Statics.h"
#include "data/statics/offers/MsgSpecialOffer.h"
#include "engine/drawing/Sprite.h"
#include "engine/values/Text.h"
#include "events/rewards/PopupLetter.h"
#include "events/shared/RoundRequest.h"
#include "events/shared/Story.h"
#include "locale/ProjectExtensions.h"
#include "server/KeptCalls.h"
#include "server/Server.h"
#include "server/ServerReach.h"
#include "server/offline/OfflineValidationDataManager.h"
#include "shop/offers/PopupMsgOfferShop.h"
#include "ui/SimpleLoading.h"
#include "world/entry/ArrivalPopups.h"
#include "world/hud/banners/UIBanner.h"

namespace EventHelper {

using ServerStatics::MsgSpecialOffer;
using UserFlagExtension::MSG_SPECIAL_OFFER_INSTALL_DATE;
using UserFlagExtension::MSG_SPECIAL_OFFER_SEASON;

// The parts

auto JukeboxPackage::PartsOf(int season) -> Parts {
    const Parts parts = ServerModel::Instance().jukebox;
    return parts && ExtensionMethod::IntValue(parts->season) == season ? parts : nullptr;
}

bool JukeboxPackage::HasPart(int season, int part) {
    const Parts parts = PartsOf(season);
    return parts && std::ranges::count(Text::Split(parts->seqs, ','), Text::From(part)) > 0;
}

void JukeboxPackage::RefreshParts(int season, std::function<void(bool isAnswered)> onDone) {
    const auto onAnswered = SimpleLoading::ShowUntil(std::move(onDone));
    Server::Instance().wpayment_jukebox(ServerReach::Briefly(onAnswered), season, false);
}

// The season

bool JukeboxPackage::IsRunning(int season) const {
    return std::ranges::count(Running(), season, &ServerStatics::PermanentEvent::subevent_id) > 0;
}

// A refusal leaves it standing for its days: the player has seen it put up.
static const KeptCalls INSTALLATIONS("jukebox/installation", [](const Json&, bool) {});

// The flags know of a jukebox whose installation has not reached the server.
static bool StandsOnMap(int season) {
    const auto parts = JukeboxPackage::PartsOf(season);
    const bool isOnItsWay = std::ranges::any_of(
        INSTALLATIONS.Unanswered(), [season](const Json& installed) { return installed.AsInt() == season; });
    return isOnItsWay || (parts && parts->isInstalled()) ||
           (MSG_SPECIAL_OFFER_SEASON.Get() == season && !MSG_SPECIAL_OFFER_INSTALL_DATE.Get().empty());
}

bool JukeboxPackage::IsOnOffer() const {
    const auto seasons = Running();
    return !seasons.empty() && !StandsOnMap(seasons.front()->subevent_id);
}

void JukeboxPackage::AddPullCalls(Json& calls) {
    if (const auto seasons = Running(); !seasons.empty())
        calls.Add(Server::Instance().wpayment_jukebox({}, seasons.front()->subevent_id, true));
}

void JukeboxPackage::DressMap(::WorldMapUI&, UIBanner& banners) {
    banners.SetBanner(ServerStatics::EWorldBannerId::BANNER_ID_MSG_SPECIAL_OFFER, IsOnOffer() && CheckBundleStatus());
}

auto JukeboxPackage::PresentOffer() const -> Offer {
    const auto seasons = Running();
    return seasons.empty() ? nullptr : MsgSpecialOffer::GetBySeason(seasons.front()->subevent_id);
}

void JukeboxPackage::OpenShop() const {
    const Offer offer = PresentOffer();
    if (!offer) return;
    const auto onAnswered = [offer](bool isAnswered) {
        // Without the parts it would sell what the player has. They have read why it doesn't open.
        if (!isAnswered && !PartsOf(offer->season)) return;
        PopupManager::Instance().Show<PopupMsgOfferShop>({{PopupMsgOfferShop::EPARAM::msgOfferInfo, offer}});
    };
    if (PartsOf(offer->season)) RefreshParts(offer->season, onAnswered);
    else Server::Instance().wpayment_jukebox(SimpleLoading::ShowUntil(onAnswered), offer->season, false);
}

// On the map

void JukeboxPackage::Install(const Offer& offer) {
    TellStory(offer->start_lua_script, [offer](bool isTold) {
        if (!isTold) return;
        const std::string now = ServerModel::Instance().serverTime().ToText();
        const OfflineValidationDataManager::OneChange change(false);
        MSG_SPECIAL_OFFER_SEASON.Set(offer->season);
        MSG_SPECIAL_OFFER_INSTALL_DATE.Set(now);
        INSTALLATIONS.Send(offer->season,
                           Server::Instance().wpayment_installJukebox({}, offer->season, INSTALLATION, true),
                           ServerReach::Briefly(SimpleLoading::ShowUntil([](bool) {})));
    });
}

// The letter waits while the last season's jukebox does, in another world: the flags know of one season only.
bool JukeboxPackage::WorldMapKickCondition_Intro() const {
    const Offer offer = PresentOffer();
    return offer && MSG_SPECIAL_OFFER_SEASON.Get() != offer->season && MSG_SPECIAL_OFFER_INSTALL_DATE.Get().empty();
}

// A date that can't be read is taken for an old one, or the jukebox would never go.
static bool HasHadItsDays(const MsgSpecialOffer& offer, const std::string& installed) {
    const auto date = DateTime::Parse(installed);
    return !date || (ServerModel::Instance().serverTime() - *date).TotalDays() >= offer.daily_reward_times - 1;
}

Routine JukeboxPackage::Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) {
    if (skipProcess()) co_return;
    if (const Offer offer = PresentOffer(); offer && reason == FlowStatus::Intro) co_await Co_Introduce(offer);
    const std::string installed = MSG_SPECIAL_OFFER_INSTALL_DATE.Get();
    const bool stands = !installed.empty() && MSG_SPECIAL_OFFER_SEASON.Has();
    if (reason != FlowStatus::EssentialCheck || !stands) co_return;

    // The rows of a season are gone some time after it; then the jukebox leaves as those of other seasons do.
    const auto& offers = Statics::Instance().msg_special_offer;
    Offer offer = MsgSpecialOffer::GetBySeason(MSG_SPECIAL_OFFER_SEASON.Get());
    if (offer && !HasHadItsDays(*offer, installed)) co_return;
    if (!offer && !offers.IsEmpty()) offer = offers.First().value;
    co_await Co_TakeAway(offer ? offer->end_lua_script : "");
}

Routine JukeboxPackage::Co_Introduce(Offer offer) {
    MSG_SPECIAL_OFFER_SEASON.Set(offer->season);
    using enum PopupLetter::EParam;
    const Parameters letter{{LetterPicture, BundleAsset<Sprite>(offer->bundle_path, "letter_photo")},
                            {LetterText, ProjectExtensions::Locale(offer->letter)}};
    co_await ArrivalPopups::Co_Show<PopupLetter>(letter);
    const WaitForAnswer isAnswered;
    RefreshParts(offer->season, isAnswered.Receiver());
    co_await isAnswered.Wait();
    if (!PartsOf(offer->season)) co_return;  // a message in the box leads to it later
    const Parameters shop{{PopupMsgOfferShop::EPARAM::msgOfferInfo, offer}};
    co_await ArrivalPopups::Co_Show<PopupMsgOfferShop>(shop);
}

// In another world it waits for the player's return.
Routine JukeboxPackage::Co_TakeAway(std::string story) {
    if (!ExtensionMethod::IsNullOrEmpty(story)) {
        if (!IsStoryHere(story)) co_return;
        WaitForSignal ended;
        const auto isGone = std::make_shared<bool>(false);
        TellStory(story, [ended, isGone](bool isTold) {
            *isGone = isTold;
            ended.Signal();
        });
        co_await ended.Wait();
        if (!*isGone) co_return;
    }
    co_await Co_ForgetInstallation();
}

// The empty flag also travels with the offline log.
Routine JukeboxPackage::Co_ForgetInstallation() {
    Server& server = Server::Instance();
    MSG_SPECIAL_OFFER_INSTALL_DATE.Set("");
    if (!NetworkHelper::IsOnline()) co_return;
    const std::vector<std::string> keys = {MSG_SPECIAL_OFFER_INSTALL_DATE};
    Json calls = Json::Array();
    calls.Add(server.userflag_del({}, keys, true));
    calls.Add(server.userflag({}, true));
    const RoundRequest request(calls);
    co_await request.Wait();
}

}  // namespace EventHelper

/*
 * Shows the popups that hand over rewards, letters and prizes as exhibits of the map. The reward
 * popups differ mostly in the goods and titles they are given, and one of them,
 * PopupSubtitleMissionAllClear, appears three times under different names. The prize popups follow
 * a winner from the news of the prize to the form for the address and its check. Openers that fill
 * in a form wait for the popup before they write.
 */
#include "assets/AssetbundleUrlExtension.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "data/statics/Statics.h"
#include "data/statics/events/EventGifts.h"
#include "engine/drawing/Sprite.h"
#include "events/prizes/PopupDeliveryComplete.h"
#include "events/prizes/PopupGetUserAddress.h"
#include "events/prizes/PopupWinEvent.h"
#include "events/rewards/PopupAngelReward.h"
#include "events/rewards/PopupLetter.h"
#include "events/shared/races/RewardClaim.h"
#include "gallery/Exhibit.h"
#include "locale/ProjectExtensions.h"
#include "ui/rewards/PopupAllClear.h"
#include "ui/rewards/PopupCommonReward.h"
#include "ui/rewards/PopupSubtitleMissionAllClear.h"

namespace {

// Four groups of goods, separated by commas. It is read only inside openers, which run after
// static initialisation.
const std::string GOODS = "1:0:500,3:3001:2,3:3011:1,5:0:3";

void GiveGoods() { Visitor::Show<PopupCommonReward>({{"item_ids", GOODS}}); }

void EndChapter() {
    Visitor::Show<PopupSubtitleMissionAllClear>({{PopupSubtitleMissionAllClear::EParam::S_REWARD_ITEM_IDS, GOODS}});
}

// The same popup as in EndChapter, but with a title of its own and a single group of goods.
void ReachMilestone() {
    using enum PopupSubtitleMissionAllClear::EParam;
    Visitor::Show<PopupSubtitleMissionAllClear>(
        {{S_REWARD_ITEM_IDS, std::string("1:0:400")}, {S_TITLE, std::string("CAMPAIGN_STAGE_CLEAR_2ND")}});
}

// Goes through RewardClaim, so the popup's type isn't visible here. The exhibit is registered as
// PopupSubtitleMissionAllClear and must be changed along with whatever RewardClaim::Show opens.
void ShowAllThatIsOwed() {
    const std::string goods = "1:0:1240,3:3001:2,3:3011:1,3:20001:1,5:0:3";
    RewardClaim::Show(
        {"", goods, [] {}}, [] {}, {}, "POPUP_UNSEEN_REWARDS_TITLE");
}

// This popup has its own static Show, which takes a list of parameter sets; the list here has one.
void EndEvent() {
    PopupAngelReward::Show({}, false, {Parameters{{PopupAngelReward::EParam::S_REWARD_ITEM_IDS, GOODS}}});
}

void SendLetter(const char* text) {
    using enum PopupLetter::EParam;
    // All letters share this picture; only the text differs between the exhibits.
    const auto photo = WorldMapAssetBundleManager::GetObject<Sprite>(AssetbundleUrlExtension::GetPath("pictures"),
                                                                     "picture_bakery_once");
    Visitor::Show<PopupLetter>({{LetterPicture, photo}, {LetterText, ProjectExtensions::Locale(text)}});
}

void WinPrize() {
    const auto gift = std::make_shared<ServerStatics::EventGifts>();
    gift->code = "apron";
    gift->name = "A baker's apron";
    gift->enabled = gift->private_info = 1;
    // The popup receives only the code, so the gift has to be in the table under that code before
    // it opens.
    Statics::Instance().event_gifts.Set(gift->code, gift);
    Visitor::Show<PopupWinEvent>({{PopupWinEvent::GIFT_CODE, gift->code}});
}

void WriteAddress() {
    Visitor::Show<PopupGetUserAddress>({{PopupWinEvent::GIFT_CODE, "apron"}});
    // The returned popup isn't needed; the call is there to wait until the form is open and its
    // fields can be written.
    Visitor::AwaitPopup(typeid(PopupGetUserAddress));
    Visitor::Write("IF_name", "Marigold Thistlewood");
    Visitor::Write("IF_phone", "555 0100");
    Visitor::Write("IF_address", "1 Lighthouse Lane, Saffron Quay");
}

// Starts from the filled form, because confirming is what leads on to the check.
void CheckAddress() {
    WriteAddress();
    Visitor::Press("BTN_confirm");
}

const bool hasRewards =
    Exhibit::Add(ERoom::MAP, {
                                 Exhibit::Popup<PopupCommonReward>(GiveGoods),
                                 Exhibit::Popup<PopupSubtitleMissionAllClear>(EndChapter).After(3),
                                 Exhibit::Popup<PopupSubtitleMissionAllClear>("milestone", ReachMilestone).After(3),
                                 Exhibit::Popup<PopupSubtitleMissionAllClear>("owed", ShowAllThatIsOwed).After(3),
                                 Exhibit::Popup<PopupAllClear>(),
                                 Exhibit::Popup<PopupAngelReward>(EndEvent).After(3),
                                 Exhibit::Popup<PopupLetter>([] { SendLetter("LEVEL_UP_TUTORIAL_READY_3"); }),
                                 Exhibit::Popup<PopupLetter>("jukebox", [] { SendLetter("JUKEBOX_LETTER"); }),
                                 Exhibit::Popup<PopupLetter>("wedding", [] { SendLetter("WEDDING_LETTER"); }),
                                 Exhibit::Popup<PopupWinEvent>(WinPrize),
                                 Exhibit::Popup<PopupGetUserAddress>(WriteAddress),
                                 Exhibit::Popup<PopupGetUserAddress>("check", CheckAddress),
                                 Exhibit::Popup<PopupDeliveryComplete>(),
                             });

}  // namespace

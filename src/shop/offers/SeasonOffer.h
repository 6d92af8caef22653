#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Math.h"
#include "engine/values/OrderedMap.h"
#include "events/EventBase.h"
#include "events/shared/RoundReading.h"

class GameObject;
class PopupSeasonOfferCell;
namespace ServerStatics {
struct SeasonOffer;
}

// How a text of the season's offer is written. Colours are those of web pages, "#57268f".
struct UITextData {
    std::string Value;  // a text key
    int FontSize = 0;
    std::string TextColor, TextShadowColor;
};

namespace EventHelper {

// A sale of a few steps in the look of a season: gifts, and things to buy. Whoever has all of them gets a structure for
// that season's world, where a story brings it. Each season sells its steps anew: what was bought counts for its round,
// and a gift is given once in it. Nothing of the road to the structure is kept: as long as the player has all steps and
// not the structure, it is due.
class SeasonOffer : public EventBaseSingleton<SeasonOffer> {
public:
    static constexpr int EVENT_ID = PermanentEventExtension::SEASON_OFFER;
    static constexpr EventFacts FACTS{.category = E_EventCategory::SeasonOffer,
                                      .bundle = "season_offer",
                                      .onMap = EventFacts::EOnMap::WHILE_IT_RUNS,
                                      .banner = ServerStatics::EWorldBannerId::BANNER_ID_SEASON_OFFER};
    using Step = ServerStatics::SeasonOffer;

    bool IsSoldOut() const;    // the player has all steps of the round that runs
    bool HasGiftLeft() const;  // in the round that was read last
    bool IsTutorialRequired() const;

    // The round that was read last, also when it has ended since. All that belongs to it changes with the answer.
    int RaceId = 0;
    int RelatedSeasonalEventType = 0;  // the event of the season, and the number of its world
    bool HasAllPurchased() const;
    const std::vector<int>& GetSeasonOfferIds() const { return _currentActiveIds; }  // of its rows, in their order
    bool IsPurchasedItem(int id) const;
    void OnPurchased(int offerId);

    // Answers whether the player has the gift now. A tap after a lost answer finds it taken, and pays nothing twice.
    static constexpr const char* GIFT = "season/gift";  // in UnseenRewards
    void TakeGift(const Step& step, std::function<void(bool isTaken)> onDone);

    // The cells of PopupSeasonOffer are made before it opens, since it only opens with all of them.
    void ReadyForPopupOpen(std::function<void(bool isReady)> callback);
    const std::vector<Ref<PopupSeasonOfferCell>>& GetPopupCells() const { return _popupCells; }
    void ReleasePopupCell();

    // The structure, and what the popups show of it.
    struct FinalRewardData {
        std::string popup_skeleton;  // S_SKELETON_NAME of PopupAngelReward
        std::string popup_assetPath, popup_pictureName;
        std::string luaName, rewardName;  // the story, and the structure that it builds
        int img_width = 0, img_height = 0;
    };
    const FinalRewardData& FinalRewardInfo() const { return _finalRewardData; }
    void DisplayFinalRewardPopup(std::function<void()> onClosed) const;
    bool IsFinalRewardPossible() const;                                // the player lacks it
    bool ForceMoveWorldForFinalReward = false;                         // the player rides to the structure's world
    void RequestFinalRewardLuaScript(std::function<void()> callback);  // tells the story, if this is its world

    // The look of the season (SeasonOffer_Document.cpp)
    void ParsePopupData();
    const std::vector<UITextData>& GetPopupDataTitleInfo() const { return _popupTitleData; }  // the title's parts
    const std::optional<UITextData>& GetPopupDataEventTimeInfo() const { return _eventTimeData; }
    Vector2 GetPopupDataUIPosition(std::string_view target) const;  // -1,-1 where the template decides
    Ref<Sprite> GetPopupDataSprite(std::string_view target) const;

    bool HasBanner() const override { return !IsSoldOut(); }
    void Reset() override;
    Routine Co_CheckEvent(FlowStatus reason, std::function<bool()> skipProcess) override;

private:
    Routine Co_ReadRace(int race);
    void EnterRace(int race);
    Routine Co_PrepareCells(std::function<void(bool isReady)> callback);
    bool MakeCells();
    void NoteGifts(bool isAnswered);
    void SettleLastGift(bool isAnswered) const;
    void ParseFinalRewardData(std::string_view text);
    void CreditSeasonalPoints(const Step& step) const;
    int EndedRaceThatOwes() const;  // its structure; 0 for none
    static bool HasStructure(const std::string& id);
    void NoteStructure() const;
    Routine Co_ResumeFinalReward();

    std::vector<int> _currentActiveIds;
    std::vector<int> _purchasedFreeItemIds;  // by offer_id
    FinalRewardData _finalRewardData;
    bool _hasOfferedRide = false;
    RoundReading _reading;

    Ref<GameObject> _cellContainer;
    std::vector<Ref<PopupSeasonOfferCell>> _popupCells;

    std::vector<UITextData> _popupTitleData;
    std::optional<UITextData> _eventTimeData;
    OrderedMap<std::string, std::string> _commonPopupData;  // sprites by what they are for
    OrderedMap<std::string, Vector2> _posData;
};

}  // namespace EventHelper

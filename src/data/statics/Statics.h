#pragma once

#include <optional>
#include <string>

#include "data/statics/QorServerStatic.h"
#include "data/statics/RankingStage.h"
#include "data/statics/StaticStageController.h"
#include "data/statics/Systems.h"

// What the game server gives to every player alike: the stages, the items, the events, the offers, and its settings
// (Setting.h).
//
//   for (const auto& [number, stage] : Statics::Instance().stage) ...
class Statics : public QorServerStatic, public StaticStageController {
public:
    static Statics& Instance();

    std::optional<std::string> GetVersions() const;  // {"stage":12,"item":3}; none before there is a table

    bool IsEnabledRemoteReport() const;  // errors are reported to the maker
    bool IsEnabledParloSdk() const;      // the publishing platform is in use
    bool IsExaminModeParloSdk() const;

    const Table<int, ServerStatics::WaffleRacingReward>& taco_racing_reward() const { return waffle_racing_reward; }

    // The cards among taro_item by their card_id; of two the first. Null while that table is empty. The deck is made
    // once, and tables that come later don't change it.
    using TaroDeck = Table<int, ServerStatics::TaroItem>;
    const TaroDeck* taro_card();

private:
    std::optional<TaroDeck> _taro_card;
};

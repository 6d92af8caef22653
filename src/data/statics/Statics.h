#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "data/statics/RankingStage.h"
#include "data/statics/Stage.h"
#include "data/statics/Systems.h"
#include "engine/OrderedMap.h"

// The tables that the game server gives to every player alike.
class Statics {
public:
    static Statics& Instance() {
        static Statics statics;
        return statics;
    }

    OrderedMap<std::string, std::shared_ptr<ServerStatics::Systems>> systems;
    OrderedMap<int, std::shared_ptr<ServerStatics::Stage>> stage;
    OrderedMap<int, std::shared_ptr<ServerStatics::RankingStage>> ranking_stage;

    std::optional<ServerStatics::StageIntegrated> GetStage(std::string_view id, int episode) const;
};

#pragma once

#include <optional>
#include <string_view>

#include "data/statics/QorServerStatic.h"
#include "data/statics/RankingStage.h"
#include "data/statics/Stage.h"
#include "data/statics/Systems.h"

// What the game server gives to every player alike: the stages, the items, the events, the offers, and its settings.
//
//   for (const auto& [number, stage] : Statics::Instance().stage) ...
//   ExtensionMethod::Get(Statics::Instance().systems, ESystem::HEART_MAX, 5)
class Statics : public QorServerStatic {
public:
    static Statics& Instance();

    std::optional<ServerStatics::StageIntegrated> GetStage(std::string_view id, int episode) const;
};

#include "data/statics/Statics.h"

Statics& Statics::Instance() {
    static Statics statics;
    return statics;
}

std::optional<ServerStatics::StageIntegrated> Statics::GetStage(std::string_view id, int episode) const {
    for (const auto& [number, row] : stage)
        if (row->id == id) return ServerStatics::StageIntegrated{*row, episode};
    return std::nullopt;
}

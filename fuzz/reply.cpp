// What the game server answers, and what the device keeps of it.
// samples: build/content/statics/*
#include "Harness.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "engine/values/FieldsBinary.h"
#include "server/offline/OfflineState.h"

void Read(std::string_view bytes) {
    const std::string text(bytes);
    (void)ServerModel::Instance().ParseServerResponse(text);
    (void)Statics::Instance().Parse(Json::Parse(text));
    if (const auto state = OfflineState::Parse(Json::Parse(text))) (void)state->ToJson();
    QorServerModel kept;
    if (FromBytes(text, kept)) (void)ToBytes(kept);
}

#include "world/hud/StartInGameButtons.h"

#include "core/GameConfig.h"
#include "data/model/ServerModel.h"
#include "data/statics/Statics.h"
#include "engine/interface/Label.h"
#include "engine/motion/Skeleton.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "storage/ELOCAL_DATA_KEY.h"
#include "storage/LocalDataManager.h"

COMPONENT(StartInGameButtons);

void StartInGameButtons::Describe(Fields& field) { FIELDS(field, _spine_gameStart, _stageIdx, _newStageIcon, _hand); }

void StartInGameButtons::Awake() {
    MessageBroker::Subscribe<MessageHand>(*this, [this](const auto& message) { _hand->SetActive(message.isShown); });
}

void StartInGameButtons::UpdateButtons() {
    const bool isPlayable = Statics::HasPlayableStageByEp(GameConfig::PrevWorldMapInfo());
    _spine_gameStart->SetSkin(Text::From(int(isPlayable ? ESkin::NORMAL : ESkin::ALL_CLEAR)));
    if (isPlayable) Idle(*_spine_gameStart);
    else _spine_gameStart->Play("idle1", true);
    _stageIdx->gameObject->SetActive(isPlayable);
    _stageIdx->SetText(Text::From(ServerModel::Instance().currentStage()));

    // Whoever has had to wait for new stages is told when they are there.
    if (LocalDataManager::Instance().GetUserId().empty()) return;
    if (!isPlayable) ELOCAL_DATA_KEY::WAIT_FOR_NEW_STAGE1.Set(true);
    _newStageIcon->SetActive(isPlayable && ELOCAL_DATA_KEY::WAIT_FOR_NEW_STAGE1.Get());
}

void StartInGameButtons::UpdateNewIcon(int, bool inVisible) { _newStageIcon->SetActive(inVisible); }

void StartInGameButtons::ChangeGameStartSkin(ESkin skin) {
    if (GetStartBtSkinName() != ESkin::ALL_CLEAR) _spine_gameStart->SetSkin(Text::From(int(skin)));
}

StartInGameButtons::ESkin StartInGameButtons::GetStartBtSkinName() const {
    return ESkin(Text::ParseInt(_spine_gameStart->Skin()).value_or(0));
}

void StartInGameButtons::Idle(Skeleton& picture, const char* first) {
    picture.Play(first, false, [&picture](const std::string&) {
        Idle(picture, Random::Int(0, 100) < FIDGET_PERCENT ? "idle2" : "idle1");
    });
}

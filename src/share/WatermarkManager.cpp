#include "share/WatermarkManager.h"

#include "core/GameConfig.h"
#include "data/statics/LanguageV3.h"
#include "data/statics/Statics.h"
#include "engine/drawing/Camera.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/objects/MessageBroker.h"
#include "engine/values/Fields.h"
#include "locale/LanguageV3Extension.h"
#include "world/hud/MessageWorldMapUI.h"

COMPONENT(WatermarkManager);

void WatermarkManager::Describe(Fields& field) { FIELDS(field, _RecordingButton, _camera); }

void WatermarkManager::Awake() {
    _instance = this;
    _camera->SetEnabled(false);
}

void WatermarkManager::Show() {
    gameObject->SetActive(true);
    SetBIEnable(true);
    SetRecordingButtonEnable(true);
}

void WatermarkManager::Hide() {
    gameObject->SetActive(false);
    SetBIEnable(false);
}

void WatermarkManager::SetRecordingButtonEnable(bool b) { _RecordingButton->SetActive(b); }

void WatermarkManager::SetBIEnable(bool b) {
    const auto row = LanguageV3Extension::Get(Statics::Instance().language_v3, GameConfig::GetUserLanguageString());
    MessageBroker::Publish(MessageWorldMapUI::MessageRecordBI{b, row ? row->title_bi : ""});
}

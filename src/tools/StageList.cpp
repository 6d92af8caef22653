#include "tools/StageList.h"

#include <utility>

#include "app/LoadingManager.h"
#include "app/StartOptions.h"
#include "data/statics/Statics.h"
#include "engine/interface/Button.h"
#include "engine/interface/Label.h"
#include "engine/objects/ComponentClasses.h"
#include "engine/templates/Template.h"
#include "engine/values/Fields.h"
#include "engine/values/Text.h"
#include "stage/InGameStarter.h"
#include "tools/StageRun.h"
#include "tools/WrittenStages.h"

static const bool knowsStageList = ComponentClasses::Add<StageList>("StageList");

void StageList::Describe(Fields& field) { field("Content", _content); }

// A stage that the command line names begins at once.
void StageList::Start() {
    Statics& statics = Statics::Instance();
    if (statics.stage.IsEmpty()) {
        statics.GetLocalSavedVersions();
        ServerStatics::LocaleUrl::LoadFromLocal(statics.locale ? statics.locale->GetUrl() : "");
        // Not built: the login that brings the stages
        statics.Parse(Json::Object().Set("stage", Json::Object().Set("data", Json::Parse(WrittenStages::Rows()))));
    }
    for (const auto& [number, stage] : statics.stage) AddButton(stage->id);
    LoadingManager::Instance().Hiding();
    const std::string wanted = std::exchange(StartOptions::Given().stage, "");
    if (wanted.empty()) return;
    if (StartOptions::Given().automatic) StageRun::Begin(wanted);
    else InGameStarter::Start(wanted, 1);
}

void StageList::AddButton(const std::string& id) {
    const auto button = Template::Load("Prefabs/UI/StageList/StageButton")->Instantiate(_content.Get());
    button->name = id;
    button->GetComponentInChildren<Label>()->SetText(Text::Split(id, '_').back());
}

void StageList::OnButtonEvent(Button& button) { InGameStarter::Start(button.gameObject->name, 1); }

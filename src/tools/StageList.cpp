#include "tools/StageList.h"

#include <map>
#include <utility>

#include "app/LoadingManager.h"
#include "app/StartOptions.h"
#include "data/statics/Statics.h"
#include "engine/Button.h"
#include "engine/ComponentClasses.h"
#include "engine/Fields.h"
#include "engine/Files.h"
#include "engine/Label.h"
#include "engine/Template.h"
#include "engine/Text.h"
#include "puzzle/stage/StageFileExporter.h"
#include "puzzle/stage/StageText.h"
#include "stage/InGameStarter.h"

static const bool knowsStageList = ComponentClasses::Add<StageList>("StageList");

void StageList::Describe(Fields& field) { field("Content", _content); }

// A stage that the command line names begins at once.
void StageList::Start() {
    if (Statics::Instance().stage.IsEmpty()) FillTable();
    for (const auto& [number, stage] : Statics::Instance().stage) AddButton(stage->id);
    LoadingManager::Instance().Hiding();
    const std::string wanted = std::exchange(StartOptions::Given().stage, "");
    if (!wanted.empty()) InGameStarter::Start(wanted, 1);
}

// What the game server's table will hold.
void StageList::FillTable() {
    std::map<int, std::shared_ptr<ServerStatics::Stage>> rows;
    for (const std::string& path : Files::ListContent("stages")) {
        const auto stage = StageText::Read(Files::ReadContent(path).value_or(""));
        if (!stage) continue;
        const auto row = std::make_shared<ServerStatics::Stage>();
        row->id = stage->stageName;
        row->number = Text::ParseInt(Text::Split(row->id, '_').back()).value_or(0);
        row->data = StageFileExporter::ToText(*stage, true);
        rows[row->number] = row;
    }
    for (auto& [number, row] : rows) Statics::Instance().stage.Set(number, row);
}

void StageList::AddButton(const std::string& id) {
    const auto button = Template::Load("Prefabs/UI/StageList/StageButton")->Instantiate(_content.Get());
    button->name = id;
    button->GetComponentInChildren<Label>()->SetText(Text::Split(id, '_').back());
}

void StageList::OnButtonEvent(Button& button) { InGameStarter::Start(button.gameObject->name, 1); }

#include "world/UserDataManager.h"

#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/StructureStat.h"
#include "engine/Log.h"
#include "engine/Single.h"
#include "engine/objects/IsoTransform.h"
#include "storage/Stored.h"
#include "world/characters/CharacterObject.h"

static constexpr PlayerValue<std::string> SKINS{"SKIN", EOnce::THE_DEVICES};

UserDataManager& UserDataManager::Instance() {
    UserDataManager& manager = Single<UserDataManager>();
    if (!manager._inited) manager.Init();
    return manager;
}

void UserDataManager::Init() {
    *this = {};
    _inited = true;
    LoadSkinData();

    const ServerModel& model = ServerModel::Instance();
    for (const auto& [id, character] : model.character_set) _userCharacterList.push_back({id, {}});
    for (const auto& [id, structure] : model.structure_stat_set)
        if (structure && structure->enable) _userObjectList.push_back({id});
}

void UserDataManager::LoadSkinData() {
    const std::string text = SKINS.Get();
    if (ExtensionMethod::IsNullOrEmpty(text)) return;
    const Json skins = Json::Parse(text);
    if (!skins.IsArray()) return Log::Warning("The stored skins can't be read");

    for (const Json entry : skins.Items()) {
        UserGroupSkin& skin = _userSkinList.emplace_back();
        for (const auto [group, index] : entry.Members()) skin = {std::string(group), index.AsInt()};
    }
}

void UserDataManager::SetCharacterList(const OrderedMap<std::string, Ref<CharacterObject>>& characters) {
    _userCharacterList.clear();
    for (const auto& [id, character] : characters)
        if (character && character->IsEnable())
            _userCharacterList.push_back({id, character->isoTransform()->Position()});
}

void UserDataManager::SetWorldObjectList(const OrderedMap<std::string, Ref<WorldObject>>& objects,
                                         const std::vector<std::optional<std::string>>& tileIds) {
    _userObjectList.clear();
    for (const auto& [id, object] : objects)
        if (object) _userObjectList.push_back({id});
    for (const auto& id : tileIds)
        if (id) _userObjectList.push_back({*id});
}

void UserDataManager::SetSkinData(const std::string& groupId, int skinIdx) {
    bool isKnown = false;
    for (UserGroupSkin& skin : _userSkinList) {
        if (skin.groupId != groupId) continue;
        skin.skinIdx = skinIdx;
        isKnown = true;
    }
    if (!isKnown) _userSkinList.push_back({groupId, skinIdx});

    Json skins = Json::Array();
    for (const UserGroupSkin& skin : _userSkinList) skins.Add(skin.GetNode());
    SKINS.Set(skins.Write());
}

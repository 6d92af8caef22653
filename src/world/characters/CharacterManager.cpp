/*
 * Builds the characters of the world map from saved records and table rows, and holds them in one
 * list by id. Creating looks in that list first: a character found there is stopped and put in its
 * new place, while a missing one is made from its template and added. The record gives the skin
 * and, for a fixed character, the place; the table row gives the template and the fallback skin.
 * Lookups, fading and saving all work on the same list, whose null entries the loops skip.
 */
#include "world/characters/CharacterManager.h"

#include "assets/loaders/BundleAsset.h"
#include "core/ExtensionMethod.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/Character.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Character.h"
#include "engine/Log.h"
#include "engine/motion/Skeleton.h"
#include "engine/templates/Template.h"
#include "engine/values/Random.h"
#include "engine/values/Text.h"
#include "world/TilePlaces.h"
#include "world/UserDataManager.h"
#include "world/characters/CharacterObject.h"

Routine CharacterManager::Init(Ref<GameObject> container) {
    _characterContainer = container;
    for (const UserWorldCharacter& saved : UserDataManager::Instance().UserCharacterList()) {
        const auto record = ServerModel::Instance().character_set.Get(saved.characterId);
        // Nothing is saved here: a save after the first character would hand over a list that
        // lacks those still to come.
        if (record && record->Visible) CreateCharacter({}, saved.characterId, record->Index(), false, false);
    }
    co_return;
}

void CharacterManager::Clear() {
    for (const auto& [id, character] : _characterObjectList)
        if (character) GameObject::Destroy(character->gameObject);
    _characterObjectList.Clear();
}

void CharacterManager::CreateCharacter(const std::function<void(Ref<CharacterObject>)>& callback, const std::string& id,
                                       Vector2 index, bool isSave, bool isScript) {
    const auto record = ServerModel::Instance().character_set.Get(id);
    auto direction = ECharacterDirection::BOTTOM_LEFT;
    std::string animation;
    // A direction name that the enum lacks leaves BOTTOM_LEFT, and an empty animation is filled
    // with a random idle one further down.
    if (record && record->Fixed && !isScript) {
        index = record->Index();
        direction = FindEnum<ECharacterDirection>(record->Direction).value_or(direction);
        if (!ExtensionMethod::IsNullOrEmpty(record->Animation)) animation = record->Animation;
    }

    Ref<CharacterObject> character = GetCharacter(id);
    const bool isNew = !character;
    if (isNew) character = Create(id, record ? record->current_skin : "");
    else character->Stop();

    if (character) {
        character->isoTransform()->SetPosition(ExtensionMethod::ConvertToIsoPosition(index));
        if (animation.empty()) animation = character->GetRandomIdleAnimationName();
        character->PlaySpineAnimationWithDirection(animation, CharacterObject::ENDLESS, direction, {}, true);
        // Starting from 0 makes a character that was only moved fade in afresh at its new place,
        // just like a new one.
        character->SetCurrentAlpha(0);
        character->SetVisible(true);
        // A character that was there before keeps its fixed and active state; only a new one takes
        // them from the record.
        if (isNew && record) {
            character->fixedStatus = record->Fixed;
            character->gameObject->SetActive(record->Visible);
        }
        if (isNew && isSave) SaveCharacterList();
    }
    if (callback) callback(character);
}

// Each failure returns before the list is touched, so an id without a usable row or template
// leaves no entry behind.
Ref<CharacterObject> CharacterManager::Create(const std::string& id, const std::string& skin) {
    const auto& rows = Statics::Instance().character;
    const auto row = rows.Get(id);
    if (!row) {
        Log::Error(Text::Format("character시트에 [{0}] 키가 없습니다.", id));
        return nullptr;
    }
    if (row->resource_id.empty()) {
        Log::Error(Text::Format("{0}  resourceId = null \n static count :  {1}", id, rows.Count()));
        return nullptr;
    }
    const auto original = BundleAsset<Template>(row->resource_id, row->skeleton_data_name);
    if (!original) {
        Log::Error(Text::Format("{0} is Null.", row->skeleton_data_name));
        return nullptr;
    }

    const auto character = original->Instantiate<CharacterObject>(_characterContainer->transform);
    // CreateCharacter sets the position through this component as soon as it has the character, so
    // it must be added by then.
    character->AddComponent<IsoTransform>();
    character->transform->SetLocalScale(SCALE);
    const std::string& worn = ExtensionMethod::IsNullOrEmpty(skin) ? row->skin_name : skin;
    if (!ExtensionMethod::IsNullOrEmpty(worn)) character->CharacterSpine()->SetSkin(worn);
    _characterObjectList.Set(id, character);
    // Init halves the character's basic animation speed, so it must run just once for each
    // instance.
    character->Init(this, row);
    return character;
}

void CharacterManager::RemoveCharacter(std::string_view id) {
    if (const auto character = GetCharacter(id)) GameObject::Destroy(character->gameObject);
    _characterObjectList.Remove(id);
}

std::vector<Ref<CharacterObject>> CharacterManager::PlayerCharacters() const {
    std::vector<Ref<CharacterObject>> found;
    // SUB_PC does not count as a player character here.
    for (const auto& [id, character] : _characterObjectList)
        if (character && character->Type() == CharacterObject::ECharacterType::PC) found.push_back(character);
    return found;
}

Ref<CharacterObject> CharacterManager::GetFirstPC() const {
    const auto all = PlayerCharacters();
    return all.empty() ? nullptr : all.front();
}

Ref<CharacterObject> CharacterManager::GetRandomPC() const {
    const auto all = PlayerCharacters();
    return all.empty() ? nullptr : all[Random::Int(0, int(all.size()))];
}

void CharacterManager::SetVisible(bool visible) {
    for (const auto& [id, character] : _characterObjectList)
        if (character) character->SetVisible(visible);
}

void CharacterManager::SaveCharacterList() { UserDataManager::Instance().SetCharacterList(_characterObjectList); }

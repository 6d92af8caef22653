#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/objects/Object.h"
#include "engine/values/OrderedMap.h"
#include "world/UserWorldData.h"

class CharacterObject;
class WorldObject;

// What this device remembers of the player's map. Characters and objects are taken from the player's state and kept
// in memory; only the chosen skins are stored.
class UserDataManager {
public:
    static UserDataManager& Instance();
    void ResetData() { _inited = false; }  // the next Instance reads everything anew

    const std::vector<UserWorldCharacter>& UserCharacterList() const { return _userCharacterList; }
    const std::vector<UserWorldObject>& UserObjectList() const { return _userObjectList; }
    const std::vector<UserGroupSkin>& UserSkinList() const { return _userSkinList; }

    void SetCharacterList(const OrderedMap<std::string, Ref<CharacterObject>>& characters);  // those switched on
    void SetWorldObjectList(const OrderedMap<std::string, Ref<WorldObject>>& objects,
                            const std::vector<std::optional<std::string>>& tileIds);
    void SetSkinData(const std::string& groupId, int skinIdx);

private:
    void Init();
    void LoadSkinData();

    bool _inited = false;
    std::vector<UserWorldCharacter> _userCharacterList;
    std::vector<UserWorldObject> _userObjectList;
    std::vector<UserGroupSkin> _userSkinList;
};

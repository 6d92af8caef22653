/*
 * Shows balloons over characters and world objects and keeps the open ones by id, in a separate
 * dictionary for each kind. A show method creates the bubble from a template, registers it and
 * hands the ending made by Register to the bubble's own Show. That ending removes the entry,
 * destroys the object and then tells the caller. Showing needs a WorldMapManager instance.
 */
#include "world/characters/BubbleController.h"

#include "data/statics/Statics.h"
#include "engine/Log.h"
#include "engine/templates/Template.h"
#include "engine/values/Text.h"
#include "world/WorldMapManager.h"
#include "world/characters/CharacterManager.h"
#include "world/characters/bubbles/CharacterInteractionbubbleUI.h"
#include "world/characters/bubbles/EmotionBubbleUI.h"
#include "world/characters/bubbles/SpeechBubbleUI.h"
#include "world/characters/bubbles/WorldObjectBubbleUI.h"

// Runs the caller's callback at once when no bubble can be shown, so a sequence waiting for its
// end can go on.
static std::nullptr_t NoBubble(const BubbleController::Callback& callback) {
    if (callback) callback();
    return nullptr;
}

template <class Bubble> Ref<Bubble> BubbleController::Create(std::string_view templateName) {
    const auto original = Template::Load("Prefabs/WorldMap/BalloonUI/" + std::string(templateName));
    return original ? original->Instantiate<Bubble>(WorldMapManager::Instance()->BubbleUITransform().Get()) : nullptr;
}

// The returned ending keeps a reference to the dictionary, so that must be a member of this
// controller; checking self first keeps the reference unused once the controller is gone.
BubbleController::Callback BubbleController::Register(Bubbles& bubbles, const std::string& id, Ref<BaseBubbleUI> bubble,
                                                      Callback callback) {
    const Ref<BaseBubbleUI> overruled = bubbles.Get(id);  // shown by the callback of the one that was just closed
    bubbles.Set(id, bubble);
    // The new bubble is already entered, so the ending of the overruled one finds another under
    // the id and leaves it there.
    if (overruled) overruled->ForceClose();
    return [self = Ref(this), &bubbles, id, bubble, callback] {
        if (self && bubbles.Get(id) == bubble) bubbles.Remove(id);
        GameObject::Destroy(bubble->gameObject);
        // Comes last, when the entry is gone, so the callback can show the next bubble under the
        // same id.
        if (callback) callback();
    };
}

void BubbleController::Clear() {
    _characterbubbleDic.Clear();
    _characterInteractionBubbleDic.Clear();
    _objectBubbleDic.Clear();
}

// Over characters

Ref<CharacterBubbleUI> BubbleController::ShowCharacterBubble(Callback callback, const std::string& characterId,
                                                             ECharacterBubbleType type,
                                                             ECharacterBubbleCountType countType,
                                                             const std::string& text, float duration) {
    // A Unique bubble yields to any open character bubble; here the callback does not run, unlike
    // in the failures below.
    if (countType == ECharacterBubbleCountType::Unique && !_characterbubbleDic.IsEmpty()) return nullptr;
    // Happens before the character is looked up, so the old bubble is closed even if no new one
    // can be shown.
    CloseCharacterBubble(characterId);

    const auto characters = WorldMapManager::Instance()->CharacterManager();
    const auto character = characters ? characters->GetCharacter(characterId) : nullptr;
    if (!character) return NoBubble(callback);

    Ref<CharacterBubbleUI> bubble;
    if (type == ECharacterBubbleType::Emotion) bubble = Create<EmotionBubbleUI>("EmotionBubbleUI");
    else bubble = Create<SpeechBubbleUI>("SpeechBubbleUI");
    if (!bubble) return NoBubble(callback);
    bubble->Show(Register(_characterbubbleDic, characterId, bubble, callback), character, text, duration);
    return bubble;
}

void BubbleController::CloseCharacterBubble(std::string_view characterId) {
    if (const auto bubble = _characterbubbleDic.Get(characterId)) bubble->ForceClose();
}

// Destroys the objects directly instead of closing them, and calls no callbacks itself.
void BubbleController::RemoveAllCharacterBubbles() {
    for (const auto& [id, bubble] : _characterbubbleDic)
        if (bubble) GameObject::Destroy(bubble->gameObject);
    _characterbubbleDic.Clear();
}

// Over objects

Ref<CharacterInteractionbubbleUI> BubbleController::ShowCharacterInteractionBubble(Callback callback,
                                                                                   const std::string& characterId,
                                                                                   const std::string& objectId) {
    // Walks over a copy, because the endings remove entries from the dictionary while the loop
    // runs. The bubbles of all characters are closed, not just this one's.
    for (const Bubbles open = _characterInteractionBubbleDic; const auto& [id, bubble] : open)
        if (bubble) bubble->ForceClose();

    const auto bubble = Create<CharacterInteractionbubbleUI>("CharacterInteractionBubbleUI");
    if (!bubble) return NoBubble(callback);
    bubble->Show(Register(_characterInteractionBubbleDic, characterId, bubble, callback), characterId, objectId);
    return bubble;
}

void BubbleController::CloseCharacterInteractionBubble(std::string_view characterId, bool force) {
    const auto bubble = _characterInteractionBubbleDic.Get(characterId);
    if (!bubble) return;
    if (force) bubble->ForceClose();
    else bubble->Close();
}

Ref<WorldObjectBubbleUI> BubbleController::ShowWorldObjectBubble(Callback callback, const std::string& missionId) {
    // A mission has one bubble at a time. The open one is returned as it is, and the callback
    // passed here is neither stored nor run.
    if (const auto open = _objectBubbleDic.Get(missionId)) return Cast<WorldObjectBubbleUI>(open);
    if (!Statics::Instance().mission.Get(missionId)) {
        Log::Error(Text::Format("[{0}] 미션이 스테틱에 존재하지 않습니다.", missionId));
        return NoBubble(callback);
    }
    const auto bubble = Create<WorldObjectBubbleUI>("WorldObjectBubbleUI");
    if (!bubble) return NoBubble(callback);
    bubble->Show(Register(_objectBubbleDic, missionId, bubble, callback), missionId);
    return bubble;
}

void BubbleController::CloseObjectBubble(std::string_view missionId) {
    if (const auto bubble = _objectBubbleDic.Get(missionId)) bubble->ForceClose();
}

// Hidden bubbles stay registered, so they can still be closed by mission. The setting is not
// remembered for bubbles created later.
void BubbleController::SetObjectBubbleEnable(bool enable) {
    for (const auto& [id, bubble] : _objectBubbleDic)
        if (bubble) bubble->gameObject->SetActive(enable);
}

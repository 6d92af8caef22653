/*
 * Turns the JSON of a tutorial into scenes, whether it comes from a resource, a file or packed
 * text. Whatever is found ends up in Parse, which also keeps the tutorial's id and begin turn as
 * members, so these belong to the tutorial parsed last. The readers in the namespace each fill one
 * part of a scene. Packed text is binary JSON, compressed with BZip2 and written as Base64;
 * Compress makes it and UnpackTutorial undoes it.
 */
#include "stage/tutorials/InGameTutorialSceneImporter.h"

#include <algorithm>

#include "engine/Log.h"
#include "engine/files/Compression.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"
#include "engine/values/Text.h"
#include "puzzle/BoardConfig.h"
#include "puzzle/goals/MissionManager.h"
#include "stage/records/InGameDataManager.h"
#include "stage/tutorials/InGameTutoManager.h"

using Scenes = InGameTutorialSceneImporter::Scenes;

namespace {

// 1 << 20 is 1,048,576. It limits the unpacked size, since a short BZip2 text can unfold into a
// very long one.
constexpr std::size_t LONGEST_TUTORIAL = 1 << 20;  // bytes

// Undoes the layers from the outside in. If Base64 or BZip2 fails, the result is an empty Json,
// which callers can test.
Json UnpackTutorial(std::string_view data) {
    const auto packed = Crypto::FromBase64(data);
    const auto bytes = packed ? Compression::FromBZip2(*packed, LONGEST_TUTORIAL) : std::nullopt;
    return bytes ? Json::FromBinary(*bytes) : Json();
}

int IntOr(const Json& value, int otherwise) { return value ? value.AsInt() : otherwise; }
Vector2 PairOf(const Json& json, const char* x, const char* y) { return {json[x].AsFloat(), json[y].AsFloat()}; }

// Keeps the first of equal numbers and their order: 5, 3, 5 gives 5, 3. The order counts, because
// MoveCells takes the first touchable cell for the finger and the second swapped one for the hint.
std::vector<int> DistinctNumbers(const Json& list) {
    std::vector<int> numbers;
    for (const Json item : list.Items())
        if (std::ranges::count(numbers, item.AsInt()) == 0) numbers.push_back(item.AsInt());
    return numbers;
}

// Without "src" the hint stays as it is by default. With "src" alone it points at a special block;
// with "dst" too it is a swap. The cell swapped to is left out of the match: src 10, dst 11 and
// matched 11, 12, 13 give target 10, swap 11 and match 12, 13.
HintInfo ReadTutorialHint(const Json& json) {
    HintInfo hint;
    if (!json["src"]) return hint;
    hint.targetIndex = json["src"].AsInt();
    hint.isSpecialBlock = !json["dst"];
    if (hint.isSpecialBlock) return hint;
    hint.indexToSwap = json["dst"].AsInt();
    for (const Json cell : json["matched_indice"].Items())
        if (cell.AsInt() != hint.indexToSwap) hint.matchIndice.push_back(cell.AsInt());
    return hint;
}

InGameTutoNormalBubbleData ReadBubble(const Json& json) {
    return {.posType = EInGameTutoBubblePosType(json["pos_type"].AsInt()),
            .pos = PairOf(json, "x", "y"),
            .size = PairOf(json, "width", "height"),
            .textSize = PairOf(json, "text_width", "text_height"),
            .textId = json["text_id"].AsText(),
            .soundId = json["sound_id"].AsText(),
            .delayOpen = json["delay_open"].AsFloat(),
            .showNextIcon = json["show_next_icon"].AsBool(),
            .showTail = json["show_tail"].AsBool(),
            .flipTail = json["flip_tail"].AsBool()};
}

InGameTutoSpecialBubbleData ReadSpecialBubble(const Json& json) {
    // The braces fill the base class first, then the type; the picture ids start empty and are
    // added below.
    InGameTutoSpecialBubbleData bubble{ReadBubble(json), InGameTutoSpecialBubbleType(json["type"].AsInt()), {}};
    for (const Json id : json["image_id"].Items()) bubble.imageIds.push_back(id.AsInt());
    return bubble;
}

// An animation loops unless told otherwise, so a missing "loop" has to be told apart from one that
// is false.
InGameTutoCharacterData ReadCharacter(const Json& json) {
    return {.type = EInGameTutoCharacterType(json["type"].AsInt()),
            .url = json["url"].AsText(),
            .name = json["name"].AsText(),
            .label = json["label"].AsText(),
            .loop = !json["loop"] || json["loop"].AsBool(),
            .flipX = json["flipX"].AsBool(),
            .align = json["align"].AsText(),
            .hidePos = PairOf(json["hide_pos"], "x", "y"),
            .normalPos = PairOf(json["normal_pos"], "x", "y")};
}

InGameTutoImagePopupData ReadPage(const Json& json) {
    return {.type = json["type"].AsInt(),
            .titleId = json["title_id"].AsText(),
            .imagePath = json["image_path"].AsText(),
            .buttonTextId = json["button_text_id"].AsText(),
            .descTextId = json["desc_text_id"].AsText()};
}

InGameTutoSceneData ReadTutorialScene(const Json& json) {
    using GameConfig::BLOCK_HEIGHT, GameConfig::BLOCK_WIDTH;
    InGameTutoSceneData scene;
    scene.dimmedRequired = json["dimmed_required"].AsBool();
    scene.isConnectedDimmed = json["is_connected_dimmed"].AsBool();
    // Two ways to write a hole end in the same list: "punch_indice" names cells and gives each the
    // size of one block, while "punch_info" below may set a size of its own.
    for (const Json index : json["punch_indice"].Items())
        scene.punchInfos.push_back({index.AsInt(), BLOCK_WIDTH, BLOCK_HEIGHT});
    // Width and height are filled in separately, so a hole that names only its width is still one
    // block high.
    for (const Json hole : json["punch_info"].Items())
        scene.punchInfos.push_back(
            {hole["index"].AsInt(), IntOr(hole["width"], BLOCK_WIDTH), IntOr(hole["height"], BLOCK_HEIGHT)});
    for (const Json pulse : json["block_punch_scale"].Items())
        scene.blockPunchScale.push_back({pulse["index"].AsInt(), pulse["scale"].AsFloat()});

    // A part is set only if its key is there. Being set is what counts later: a scene with
    // "image_tuto_popup" is a popup scene, whatever the page holds.
    if (const Json hint = json["hint_info"]) scene.hintInfo = ReadTutorialHint(hint);
    if (const Json bubble = json["normal_bubble"]) scene.normalBubble = ReadBubble(bubble);
    if (const Json bubble = json["special_bubble"]) scene.specialBubble = ReadSpecialBubble(bubble);
    if (const Json page = json["image_tuto_popup"]) scene.imagePopupData = ReadPage(page);
    if (const Json character = json["character_v2"]) scene.characterData = ReadCharacter(character);
    if (const Json finger = json["finger"])
        scene.fingerData = InGameTutoFingerData{finger["index"].AsInt(), finger["label"].AsText()};
    scene.predefinedProcess = DistinctNumbers(json["predefined_process"]);

    scene.touchableIndice = DistinctNumbers(json["touchable_indice"]);
    scene.swappedIndice = DistinctNumbers(json["swapped_index"]);
    scene.sceneTransitionTriggers = DistinctNumbers(json["scene_transition_triggers"]);
    scene.delay = json["delay"].AsFloat();
    scene.transitionLockingTime = json["scene_transition_locking_time"].AsFloat();
    scene.autoClose = json["auto_close"].AsBool();
    return scene;
}

}  // namespace

// Tutorial 12 is ingame_tuto_scene_12 in episode 1 and ingame_tuto_scene_s2_12 in episode 2. The
// cleaner's popup tutorial has one file for all episodes.
std::string InGameTutorialSceneImporter::ResourcePath(int tutorialId, int episode) {
    const bool isOfEpisode = episode != 1 && tutorialId != InGameTutoManager::TUTO_ID_CLEANER_POPUP_TUTO;
    return Text::Format("Json/InGameTutorial/ingame_tuto_scene{0}_{1}",
                        isOfEpisode ? Text::Format("_s{0}", episode) : "", tutorialId);
}

Scenes InGameTutorialSceneImporter::Import(int tutorialId) {
    // 0 stands for the tutorial of the stage at hand, which is numbered like the stage.
    if (tutorialId == 0) tutorialId = MissionManager::it().TrimmedStageId();
    const std::string path = ResourcePath(tutorialId, InGameDataManager::it().CurrentEpId());
    if (const auto text = Files::ReadContent(path, {".json"})) return Parse(Json::Parse(*text));
    Log::Error("There is no tutorial " + path);
    return {};
}

Scenes InGameTutorialSceneImporter::Import(const std::string& path) {
    const std::string text = Files::Read(path).value_or("");
    // The path decides how the text is read: with "Compressed" anywhere in it, folders included,
    // the text is unpacked first.
    return Text::Contains(path, "Compressed") ? ImportByCompressedData(text) : Parse(Json::Parse(text));
}

Scenes InGameTutorialSceneImporter::ImportByCompressedData(std::string_view data) {
    return Parse(UnpackTutorial(data));
}

Scenes InGameTutorialSceneImporter::Parse(const Json& json) {
    // Only logged; reading goes on.
    if (!json.IsObject()) Log::Error("A tutorial can't be read");
    // -1 marks an id or a begin turn that the tutorial doesn't give, so it can be told from a
    // written 0.
    _tutoId = IntOr(json["id"], -1);
    _beginTurn = IntOr(json["begin_turn"], -1);
    Scenes scenes;
    for (const Json scene : json["scene_datas"].Items()) scenes.push_back(ReadTutorialScene(scene));
    return scenes;
}

// The steps mirror UnpackTutorial in reverse, and a change to one needs the same change in the
// other.
std::string InGameTutorialSceneImporter::Compress(const Json& json) {
    return Crypto::ToBase64(Compression::ToBZip2(json.ToBinary()));
}

bool InGameTutorialSceneImporter::SaveFileByCompressedData(std::string_view data, const std::string& path) {
    const Json json = UnpackTutorial(data);
    // When unpacking fails, nothing is written and a file already at the path stays as it was.
    // False can also mean that the writing failed.
    return json && Files::Write(path, json.WriteIndented() + "\n");
}

/*
 * Drives the download view and the way into the world map. The preset set by ChangePreset decides
 * how a failed download is told: the small view during play shows its own retry button, otherwise
 * a popup opens, and both lead to OnTouchToTryAgain, which clears _disConnected. Two routines wait
 * until _isDownloading is false and save the cached data before they go on: one loads a scene, the
 * other opens the stored bundles and boots a map object. CancelMoveToWorldMap stops both.
 */
#include "app/AppManager.h"
#include "app/LoadingManager.h"
#include "assets/AssetbundleManager.h"
#include "assets/WorldMapAssetBundleManager.h"
#include "core/GameConfig.h"
#include "core/ResourceName.h"
#include "core/WorldFiles.h"
#include "core/routines/WaitForAnswer.h"
#include "data/model/ServerModel.h"
#include "data/model/records/world/Character.h"
#include "data/statics/Setting.h"
#include "data/statics/Statics.h"
#include "data/statics/world/Character.h"
#include "engine/interface/Button.h"
#include "engine/interface/Canvas.h"
#include "engine/interface/CanvasScaler.h"
#include "engine/interface/Image.h"
#include "engine/interface/Label.h"
#include "engine/interface/RectTransform.h"
#include "engine/motion/Animator.h"
#include "engine/objects/Scene.h"
#include "engine/templates/Template.h"
#include "locale/ProjectExtensions.h"
#include "stage/InGame.h"
#include "ui/Fading.h"
#include "ui/GaugeBar.h"
#include "ui/popup/PopupManager.h"
#include "ui/popup/SimplePopup.h"
#include "world/WorldMapManager.h"

namespace {

constexpr size_t SMALL_VIEW = size_t(AssetbundleManager::E_PRESET::small);

// An id without a path is logged and passed over, so one gap in the table doesn't keep the other
// bundles from being opened.
void OpenBundleOfId(const std::string& id) {
    const std::string path = AssetbundleUrlExtension::GetPath(id);
    if (path.empty()) Log::Error("The world map needs the bundle \"" + id + "\", which the table lacks");
    else WorldMapAssetBundleManager::LoadAssetBundle(path);
}

// Only visible characters count. One that the table lacks is logged, and the loop goes on with the
// next.
void OpenBundlesOfCharacters() {
    for (const auto& [id, character] : ServerModel::Instance().character_set) {
        if (!character->Visible) continue;
        if (const auto row = Statics::Instance().character.Get(id)) OpenBundleOfId(row->resource_id);
        else Log::Error("The table of characters lacks " + id);
    }
}

}  // namespace

void AssetbundleManager::Describe(Fields& field) {
    FIELDS(field, m_preset, m_gauge, m_texts, m_color, m_DisConnected, BTN_DisConnect, Boat);
}

// The first manager to wake becomes the instance, and a later one doesn't replace it. The call at
// the end only brings the retry parts to rest: button hidden, first colour, flag cleared.
void AssetbundleManager::Awake() {
    if (!_instance) _instance = this;
    gameObject->KeepAcrossScenes();
    for (const auto& view : m_preset) view->SetActive(false);
    OnTouchToTryAgain();
}

// A view belongs to a preset by its index in m_preset, so that list must keep the order of
// E_PRESET. The call also sets the gauge to zero and undoes what ShowBelow did to camera, scale
// and corner.
void AssetbundleManager::ChangePreset(E_PRESET preset) {
    ePreset = preset;
    for (size_t i = 0; i < m_preset.size(); ++i) Fading::Set(*m_preset[i], i == size_t(preset));
    // Popups open above the large view. The small one outlives every camera, and lies over all but stages, films and
    // loading screens.
    GetComponent<Canvas>()->SetCamera(preset == E_PRESET::large ? Camera::Main() : nullptr);
    GetComponent<CanvasScaler>()->match = 1;
    PlaceSmallView({1, 1}, -2);
    Gauge().SetGauge(0, false);
    Boat->Play("rock");
    for (const auto& text : m_texts) text->SetText(ProjectExtensions::Locale("ASSETBUNDLE_DOWNLOADING"));
}

// Has an effect only while the small preset is chosen, and lasts until the next ChangePreset.
void AssetbundleManager::ShowBelow(const Canvas& display) {
    if (!_instance || _instance->ePreset != E_PRESET::small) return;
    _instance->GetComponent<Canvas>()->SetCamera(display.GetCamera());
    _instance->GetComponent<CanvasScaler>()->match = display.GetComponent<CanvasScaler>()->match;
    _instance->PlaceSmallView({1, 0}, 132);  // between the hammer and what events have at the right edge
}

// Pivot and anchors share one corner, so the position is the distance between the view's corner
// and the same corner of the canvas. {1, 1} with -2 leaves a gap of 2 at the right and the top;
// {1, 0} with 132 puts the view 132 above the bottom.
void AssetbundleManager::PlaceSmallView(Vector2 corner, float y) {
    const auto view = m_preset[SMALL_VIEW]->GetComponent<RectTransform>();
    view->SetPivot(corner);
    view->SetAnchors(corner);
    view->SetAnchoredPosition({-2, y});
}

// ePreset keeps its value, so CanRetryInView and ShowBelow still go by the last preset while
// nothing is shown.
void AssetbundleManager::HideView() {
    for (const auto& view : m_preset) Fading::Hide(*view);
}

bool AssetbundleManager::CanRetryInView() const { return InGame::IsGamePlaying && ePreset == E_PRESET::small; }

void AssetbundleManager::SetDisconnected(const std::string& forDevelopers) {
    // The popup serves wherever the small view can't take a touch. Failures may come one after
    // another, so a simple popup that is already open is left alone. Only the popup shows
    // forDevelopers.
    if (!CanRetryInView()) {
        if (PopupManager::Instance().GetPopup<PopupSimple>()) return;
        return SimplePopup::Alert(
            ProjectExtensions::Locale(DOWNLOAD_HAS_FAILED) + forDevelopers, [] { Instance().OnTouchToTryAgain(); }, "",
            true);
    }
    m_DisConnected->gameObject->SetActive(true);
    BTN_DisConnect->gameObject->SetActive(true);
    for (const auto& text : m_texts) text->SetText(ProjectExtensions::Locale("TOUCH_TO_TRY_AGAIN_DOWNLOAD_BUNDLE"));
    // m_color needs two entries: the first is for normal progress, the second for a failure.
    m_texts[SMALL_VIEW]->color = m_color[1];
}

// Reached from the button, from the popup and from Awake, so it must also work when nothing has
// failed.
void AssetbundleManager::OnTouchToTryAgain() {
    m_DisConnected->gameObject->SetActive(false);
    BTN_DisConnect->gameObject->SetActive(false);
    m_texts[SMALL_VIEW]->color = m_color[0];
    _disConnected = false;
}

void AssetbundleManager::OnButtonEvent(Button& button) {
    if (BTN_DisConnect == &button) OnTouchToTryAgain();
}

// The last stage that can be played while the map is downloaded; 0: each
static constexpr Setting SKIP_BUNDLE_CONDITION_LEVEL{"skip_bundle_condition_level", 20};

// With a level of 20, stage 20 still passes and stage 21 doesn't.
bool AssetbundleManager::IsPrePlayableLevel() const {
    const int level = SKIP_BUNDLE_CONDITION_LEVEL();
    return level == 0 || ServerModel::Instance().currentStage() <= level;
}

bool AssetbundleManager::SkipGoToWorldMap() { return IsPrePlayableLevel() && HasToDownloadAssetBundles(); }

void AssetbundleManager::WaitDownloadAndMoveWorldMap(bool showIntroScene) {
    moveToWorldMapRoutine.Start(*this, Co_MoveToWorldMap(showIntroScene));
}

// Both routines only wait for the download and don't run it, so a view that filled the screen
// shrinks to the small one instead of vanishing.
void AssetbundleManager::CancelMoveToWorldMap() {
    moveToWorldMapRoutine.Stop();
    _preloadRoutine.Stop();
    if (IsFullScreenDownloading()) ChangePreset(E_PRESET::small);
}

// Ends without loading a scene when the data files aren't all cached or the cached data can't be
// saved. Only after both steps is it asked whether something is still to be downloaded; if so, the
// way leads back to the title. Nothing is loaded when the world map is already the active scene
// and no intro is wanted.
Routine AssetbundleManager::Co_MoveToWorldMap(bool showIntroScene) {
    using enum LoadingManager::ELoadingType;
    if (_isDownloading) {
        ChangePreset(E_PRESET::large);
        co_await Until([this] { return !_isDownloading; });
        if (!CheckDataUrlAllCached()) co_return;
        co_await NextFrame();
    }
    if (!SaveCachDataToLocal(true)) co_return;
    co_await NextFrame();

    if (HasToDownloadAssetBundles(ALL, true) || HasToDownload_DataUrl()) {
        Log::Error("[ERROR] Have To BundleDownload");
        AppManager::GoToTitle(false);
    } else if (showIntroScene) {
        LoadingManager::Instance().LoadScene(ResourceName::SCENE_INTRO, CENTER_TRANSITION);
    } else if (Scene::Active().Name() != ResourceName::SCENE_WORLDMAP) {
        // The last argument is true while no map object exists, as when LoadWorldMapData hasn't
        // prepared one.
        LoadingManager::Instance().LoadScene(ResourceName::SCENE_WORLDMAP, DAILY_PICTURE, {},
                                             !WorldMapManager::Instance());
    }
}

// With a map already there, onReady runs within this call. Otherwise it runs later, and only if
// the new map boots.
void AssetbundleManager::LoadWorldMapData(Callback onReady) {
    if (!WorldMapManager::Instance()) _preloadRoutine.Start(*this, CO_PRELOAD_WORLDMAP(std::move(onReady)));
    else if (onReady) onReady();
}

// The pauses spread the openings over three frames, the last two bundles sharing the third.
Routine AssetbundleManager::Co_OpenWorldMapBundles() {
    using enum GameConfig::EAssetBundlePath;
    OpenBundlesOfCharacters();
    OpenBundleOfId("world_object");
    co_await NextFrame();
    OpenBundleOfId(GameConfig::GetAssetBundlePath(world_common));
    co_await NextFrame();
    OpenBundleOfId(GameConfig::GetAssetBundlePath(worldmap));
    OpenBundleOfId(GameConfig::GetAssetBundlePath(tile));
}

bool AssetbundleManager::HasMapOf(GameConfig::EWorldInfo world) {
    const auto map = DataUrlExtension::Get(Statics::Instance().data_url, GameConfig::MapGroupOf(world));
    return map && HasDataFile(*map);
}

// The scripts are started only once the map's file is known to be there, and their result is then
// the answer.
bool AssetbundleManager::CheckWorldData() {
    if (HasMapOf(GameConfig::GetWorldInfo())) return StartScripts();
    ShowAlert(DOWNLOAD_HAS_FAILED, "[" + DataUrlExtension::TILED() + "]\n");
    return false;
}

Routine AssetbundleManager::CO_PRELOAD_WORLDMAP(Callback onReady) {
    // A new player's bundles come while they play, and only stored ones can be opened.
    co_await Until([this] { return !_isDownloading; });
    if (!SaveCachDataToLocal(true)) co_return;
    co_await Co_OpenWorldMapBundles();
    // The map is made after its bundles have been opened, since it draws on them.
    const auto map = Template::LoadFor<WorldMapManager>(WorldMapManager::TEMPLATE)->Instantiate<WorldMapManager>();
    const WaitForAnswer hasBooted;
    map->Initialize([tell = hasBooted.Receiver()] { tell(true); }, [tell = hasBooted.Receiver()] { tell(false); });
    // A destroyed map may never answer, so its end must also end the wait. The references in the
    // lambda stay valid, because the locals live as long as the suspended routine.
    co_await Until([&] { return hasBooted.HasCome() || !map; });
    if (!map) co_return;  // the title has destroyed it
    if (hasBooted.IsYes()) {
        if (onReady) onReady();
        co_return;
    }

    // The map has refused and deleted its file. The title fetches it again.
    GameObject::Destroy(Ref(map->gameObject));
    ShowAlert(DOWNLOAD_HAS_FAILED, "[" + DataUrlExtension::TILED() + "]\n");
}

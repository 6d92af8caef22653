#pragma once

#include <memory>
#include <optional>
#include <string>

#include "core/QORBehaviour.h"

class Animator;
class CanvasGroup;
class HvnGifManager;
class Image;
class Label;
namespace ServerStatics {
struct NativeShareData;
}

// Lies over the world map while the player makes an animated picture of it: record, look, share. The map's interface is
// hidden and locked as long as this is on.
//
// A player may share a few times a day; at times an event rewards the day's first picture.
class GIFRecordUI : public QORBehaviour {
public:
    static constexpr const char* EXIT_KEY = "GIFRecordUI_EXIT";  // a text on the MessageBroker that closes it

    // The service that takes pictures from this build and country; null when there is none.
    static std::shared_ptr<ServerStatics::NativeShareData> FindShareService();

    void Show();  // opens it, unless the player has shared enough today or is too young
    void OnClickRecord();
    void OnClickStop();
    void OnClickCancel();
    void OnClickExit();

    static bool CheckUsable();
    void UpdateSharingCount();
    static void CheckReward();

    void OnButtonEvent(Button& button) override;
    void Describe(Fields& field) override;

protected:
    void Awake() override;
    void OnEnable() override;
    void Update() override;
    void OnDisable() override;

private:
    static constexpr float TOAST_OF_HASH_TAG = 3;  // seconds
    static constexpr float LEAST = 0.5f;  // seconds of a recording; the second tap of a double one doesn't end it

    void Open();
    void Enable() { UpdateUI(false); }
    void UpdateUI(bool inBegan);
    static float Length();
    static std::string SharePage();
    void OnRecorded(const std::string& gifPath, const std::string& pngPath, const std::string& page);
    void Upload(const std::string& gifPath, const std::string& pngPath, const std::string& page);
    void OnUploaded(const std::optional<std::string>& link);

    Ref<Button> _btnRecord, _btnStop, _btnExit;
    Ref<GameObject> _edgeON, _edgeOFF;
    Ref<Animator> _recAnimator;
    Ref<CanvasGroup> _controls;
    Ref<Label> _time;    // that is left
    Ref<Image> _length;  // that is done
    Ref<HvnGifManager> _recorder;
    std::shared_ptr<ServerStatics::NativeShareData> _nativeShareData;
};

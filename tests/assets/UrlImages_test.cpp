/*
 * Tests pictures from URLs against a server in the same process, from the download through memory
 * and disk to the images that show them. Ask notes the width of each answer, Fetch also steps five
 * frames and returns the widths, and the width tells which picture came. StartAnew plays a
 * restart: the loader is replaced, while its files stay in the save folder. Going offline or
 * counting the server's requests then shows where a picture came from.
 */
#include <gmock/gmock.h>

#include "Headless.h"
#include "assets/UrlImage.h"
#include "assets/UrlImageLoader.h"
#include "assets/pictures/UrlAssetLoader.h"
#include "assets/pictures/UrlImageDataBase.h"
#include "engine/files/Crypto.h"
#include "engine/files/Disk.h"
#include "engine/files/Files.h"
#include "engine/files/Resources.h"
#include "engine/interface/Image.h"
#include "engine/network/LocalServer.h"
#include "engine/platform/Device.h"
#include "engine/values/Text.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// Pictures are told apart by their widths: 3 for "/BB", else 2. The default one is 128 wide, and none is 0.
class UrlImages : public Headless {
protected:
    UrlImages() {
        Device::SetNetworkStatus("WIFI");
        StartAnew();
    }

    static std::string Png(int width) {
        const auto picture = Texture::Create(width, 2);
        picture->SetPixels(0, 0, width, 2, std::vector<uint32_t>(width * 2, 0xff112233));
        return picture->EncodePng();
    }

    // As the mask is clear, a masked picture ends up with an alpha of 0, which tells it from an
    // unmasked one.
    static Ref<Sprite> Mask() { return Sprite::Create(Texture::Create(4, 4), {1, 1, 2, 2}); }  // clear

    static void StartAnew(int memoryCapacity = 50, int diskCapacity = 300) {
        // The old loader goes first, so the next one knows no more than what is on the disk.
        // Without the check, Instance() would be asked for a loader just to destroy it.
        if (UrlImageLoader::hasInstance()) GameObject::Destroy(Ref<GameObject>(Loader().gameObject));
        Loader().Init("", Mask(), Resources::Load<Sprite>("photo_default"), 100'000, 2'000, memoryCapacity,
                      diskCapacity);
    }

    static UrlImageLoader& Loader() { return UrlImageLoader::Instance(); }

    // A null picture is noted as width 0, which differs from no answer at all. The Ref in last
    // doesn't keep the texture alive, so tests can see when it is freed.
    void Ask(const std::string& path, bool defaultFirst = false, int limit = 0, bool isMasked = false) {
        const auto note = [this](const std::string&, Ref<Texture> picture) {
            widths.push_back(picture ? picture->Width() : 0);
            last = picture;
        };
        Loader().GetImage(server.Address(path), asker, note, defaultFirst, limit, isMasked);
    }

    // An empty result means that no answer came within the five frames.
    std::vector<int> Fetch(const std::string& path) {
        widths.clear();
        Ask(path);
        Frames(5);
        return widths;
    }

    // These stand before the server because its answers read them: members are built in this order
    // and destroyed in reverse.
    const std::string narrow = Png(2), wide = Png(3);
    LocalServer server{[this](const std::string& request) -> std::string {
        // The body is a good picture, so the status alone has to make this fail.
        if (request.starts_with("GET /lost")) return "HTTP/1.1 404 Not Found\r\n\r\n" + narrow;
        if (request.starts_with("GET /text")) return "HTTP/1.1 200 OK\r\n\r\nhello";
        return "HTTP/1.1 200 OK\r\n\r\n" + (request.starts_with("GET /BB") ? wide : narrow);
    }};
    Ref<GameObject> asker = GameObject::Create("Asker");
    std::vector<int> widths;
    Ref<Texture> last;
};

TEST_F(UrlImages, APictureIsDownloadedOnceAndIsThereOfflineAfterARestart) {
    // With defaultFirst the callback runs twice, first with the default picture of 128 and then
    // with the downloaded one.
    Ask("/a", true, 0, true);
    Frames(5);
    EXPECT_THAT(widths, ElementsAre(128, 2));
    EXPECT_EQ(last->Pixels()[0] >> 24, 0u);
    EXPECT_THAT(Fetch("/a"), ElementsAre(2));

    StartAnew();
    Device::SetNetworkStatus("NOT_CONNECTED");
    EXPECT_THAT(Fetch("/a"), ElementsAre(2));
    // Offline, a picture that isn't on the disk is answered with null. The single request in the
    // end is the first one for "/a".
    EXPECT_THAT(Fetch("/b"), ElementsAre(0));
    EXPECT_EQ(server.Requests().size(), 1u);
}

TEST_F(UrlImages, AHugePictureIsNeverUnpackedAlsoFromTheDisk) {
    Fetch("/a");
    const std::string file = Text::From(Text::Hash(server.Address("/a"))) + ".bytes";
    // The stored file is swapped for a picture 2049 wide, under the name that the loader makes
    // from the hash of the address. Offline the answer has to come from this file, and 0 shows
    // that it was refused.
    ASSERT_TRUE(Files::Write(Files::SaveFolder() + "/" + file, Png(2049)));
    Loader().OnApplicationQuit();
    StartAnew();
    Device::SetNetworkStatus("NOT_CONNECTED");
    EXPECT_THAT(Fetch("/a"), ElementsAre(0));
}

TEST_F(UrlImages, AnotherPlayersPictureCallsNothingElseOnThisMachine) {
    for (const char* fair : {"https://people.example/a.png", "pictures/people.nell", ""})
        EXPECT_TRUE(ExtensionMethod::MayShowAnothers(fair)) << fair;
    for (const std::string& foul :
         {server.Address("/shutdown"), std::string("HTTP://127.0.0.1/"), std::string("file:///etc")})
        EXPECT_FALSE(ExtensionMethod::MayShowAnothers(foul)) << foul;
}

TEST_F(UrlImages, OnANearlyFullDiskAPictureIsShownAndNotKept) {
    // The free space is set before the download. The picture still reaches the callback, but
    // offline after a restart there is no file to read.
    Disk::PretendFreeSpace(1'000'000);
    EXPECT_THAT(Fetch("/a"), ElementsAre(2));
    StartAnew();
    Device::SetNetworkStatus("NOT_CONNECTED");
    EXPECT_THAT(Fetch("/a"), ElementsAre(0));
}

TEST_F(UrlImages, AddressesWithTheSameHashNeverGetEachOthersPicture) {
    // File names come from this hash, so both addresses share one file. In a hash that multiplies
    // by 31 and adds the next letter, "Aa" gives 65*31+97 and "BB" gives 66*31+66, both 2112.
    ASSERT_EQ(Text::Hash(server.Address("/Aa")), Text::Hash(server.Address("/BB")));
    EXPECT_THAT(Fetch("/Aa"), ElementsAre(2));
    EXPECT_THAT(Fetch("/BB"), ElementsAre(3));
    EXPECT_THAT(Fetch("/Aa"), ElementsAre(2));  // from memory, while the file is the other's
    Loader().OnApplicationQuit();
    StartAnew();
    // The file holds the picture of "/BB" at this point, so "/Aa" has to be fetched again and not
    // read from it.
    EXPECT_THAT(Fetch("/Aa"), ElementsAre(2));
    EXPECT_THAT(Fetch("/BB"), ElementsAre(3));
}

TEST_F(UrlImages, AFailedAddressRestsForAWhile) {
    for (const char* path : {"/lost", "/text"}) {
        // The first request fails without an answer in these frames. The second is answered with
        // null and doesn't reach the server, so two addresses make two requests.
        EXPECT_THAT(Fetch(path), IsEmpty());
        EXPECT_THAT(Fetch(path), ElementsAre(0));
    }
    EXPECT_EQ(server.Requests().size(), 2u);
    // After this wait the address may be asked again, which makes the third request.
    Wait(4.5);
    Fetch("/lost");
    EXPECT_EQ(server.Requests().size(), 3u);
}

TEST_F(UrlImages, ALimitDropsTheOldestThatWaitAndReleasedPicturesAreFreed) {
    StartAnew(1);
    for (const char* path : {"/running", "/BB", "/b", "/c"}) Ask(path, false, 1);
    Frames(10);
    // Only "/BB" would give 3, so three answers of 2 mean that it was dropped: it had waited
    // longest behind "/running". A dropped request gets no answer.
    EXPECT_THAT(widths, ElementsAre(2, 2, 2));

    // "/c" has now been handed out twice, so it takes two returns to free it.
    Fetch("/c");
    Loader().ReturnToPool(server.Address("/c"));
    EXPECT_TRUE(last);
    Loader().ReturnToPool(server.Address("/c"));
    EXPECT_FALSE(last);
}

TEST_F(UrlImages, TheDataBaseGivesUpWhatIsOldOrTooMuchAndOutlivesDamage) {
    const std::string folder = Files::SaveFolder();
    UrlImageDataBase written(folder, 500, 2);
    for (const auto& [url, time] : {std::pair{"expired", 1000}, {"unused", 1600}, {"used", 1500}, {"new", 1700}})
        written.RegistResource(url, "file", time);
    // Asking for the name counts as a use and moves "used" from 1500 to 1800, which puts "unused"
    // before it in age.
    EXPECT_EQ(written.GetResourceFileName("used", 1800), "file");
    written.Save();
    // Four entries with room for two: the two longest unused go, "expired" (1000) and "unused"
    // (1600). At 1900 "expired" is also more than 500 old and is listed again, so an address can
    // appear twice.
    EXPECT_THAT(UrlImageDataBase(folder, 500, 2).GetWillDestroyList(1900), ElementsAre("expired", "unused", "expired"));

    Fetch("/a");
    StartAnew(50, 0);
    EXPECT_FALSE(Files::Exists(folder + "/" + Text::From(Text::Hash(server.Address("/a"))) + ".bytes"));

    // An empty file in place of the data base is logged as an error, and the loader starts without
    // its entries.
    Files::Write(folder + "/" + Crypto::Md5Hex("URL_ASSET_DATAS"), "");
    StartAnew();
    ExpectLog(ELog::ERROR, "Error deserializing JSON");
    ExpectLog(ELog::ERROR, "[UrlImage Error]");
    EXPECT_THAT(Fetch("/a"), ElementsAre(2));
}

TEST_F(UrlImages, AnImageShowsThePictureThatWasAskedForLast) {
    const auto image = asker->AddComponent<Image>();
    const auto before = image->sprite = Mask();
    const auto urlImage = asker->AddComponent<UrlImage>();
    int finished = 0;
    urlImage->SetImage(server.Address("/BB"), [&](bool hasPicture) { finished += hasPicture; });
    Frames(5);
    urlImage->SetImage(server.Address("/slow"));
    // While a new picture loads, the image shows its sprite from before the first SetImage, not
    // the previous picture.
    EXPECT_EQ(image->sprite, before);
    urlImage->SetImage(server.Address("/BB"), [&](bool hasPicture) { finished += hasPicture; });
    Frames(5);
    // The answer for "/slow" would be 2 wide. It must not replace the picture that was asked for
    // after it.
    EXPECT_EQ(image->sprite->pixels.width, 3);
    EXPECT_EQ(finished, 2);
}

TEST_F(UrlImages, AnImageKeepsItsPictureInMemoryOnlyWhileItShowsIt) {
    // With no room in memory, a picture stays loaded just as long as somebody holds it.
    StartAnew(0);
    const auto cell = GameObject::Create("Cell")->AddComponent<Image>();
    const auto other = GameObject::Create("Other cell")->AddComponent<Image>();
    for (const auto& image : {cell, other}) ExtensionMethod::SetUrlImage(image, server.Address("/BB"));
    EXPECT_EQ(cell->sprite->pixels.width, 128);
    Frames(5);
    const Ref<Sprite> first = cell->sprite;
    EXPECT_EQ(first->pixels.width, 3);
    Fetch("/BB");
    // Gives back the hold that Fetch took, so from here the two cells alone keep the texture,
    // which last still watches.
    Loader().ReturnToPool(server.Address("/BB"));

    ExtensionMethod::SetUrlImage(cell, server.Address("/next"));
    Frames(5);
    EXPECT_EQ(cell->sprite->pixels.width, 2);
    // The cell's own sprite is gone, but the texture under it stays for the other cell until that
    // is destroyed too.
    EXPECT_FALSE(first);
    EXPECT_TRUE(last);
    GameObject::Destroy(Ref<GameObject>(other->gameObject));
    Frames(1);
    EXPECT_FALSE(last);
}

TEST_F(UrlImages, AnAddressCanOnlyNameAFileInTheLoadersOwnFolder) {
    std::vector<std::string> paths;
    UrlAssetLoader files(Files::SaveFolder(), &Loader(), [&](auto, auto path) { paths.push_back(path.value_or("")); });
    for (const char* path : {"/a.png?from=x/save", "/a/..", "/a/", "/lost.png"}) {
        files.RegistDownloadUrl(server.Address(path));
        files.StartDownload();
        Frames(3);
    }
    // With nothing registered the callback still runs, without a path. That is the fifth entry
    // below; the three before it are two addresses without a usable file name and one answered
    // with 404.
    files.StartDownload();
    EXPECT_THAT(paths, ElementsAre(Files::SaveFolder() + "/url_assets/a.png", "", "", "", ""));
    EXPECT_THAT(Files::List(Files::SaveFolder() + "/url_assets"), ElementsAre("a.png"));
}

}  // namespace

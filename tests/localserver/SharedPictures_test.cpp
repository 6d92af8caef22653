#include "localserver/SharedPictures.h"

#include <future>
#include <set>

#include "Headless.h"
#include "engine/files/Crypto.h"
#include "engine/files/Files.h"
#include "engine/values/Json.h"

using SharedPictures = Headless;

TEST_F(SharedPictures, WindowsThatShareAtTheSameMomentKeepTheirOwn) {
    constexpr int WINDOWS = 16;
    const std::string folder = Files::SaveFolder() + "/pictures";
    const auto share = [&folder](int window) {
        const std::string gif = Crypto::ToBase64("GIF89a" + std::to_string(window));
        const std::string post = Json::Object().Set("gif", gif).WriteCompact();
        return Local::SharedPictures(folder).Keep(post).status;
    };
    std::vector<std::future<int>> answers;
    for (int window = 0; window < WINDOWS; ++window) answers.push_back(std::async(std::launch::async, share, window));
    for (auto& answer : answers) EXPECT_EQ(answer.get(), 200);

    std::set<std::string> pictures;
    for (const std::string& name : Files::List(folder)) pictures.insert(*Files::Read(folder + "/" + name));
    EXPECT_EQ(pictures.size(), size_t(WINDOWS));
}

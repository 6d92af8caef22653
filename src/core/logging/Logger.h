#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Log.h"
#include "engine/values/Text.h"

namespace QorLog {

// For hunting a fault on a device without a console: after Init the whole log goes to a file in the save folder, and
// exceptions can go to the developers' chat. The game doesn't call Init by itself; until then lines go the usual way.
class Logger {
public:
    using InitCallback = std::function<void(bool isSuccess)>;

    // Holds until the engine is reset. Throws when the file can't be made, and changes nothing then.
    static void Init(const InitCallback& callback, bool remoteReport, const std::vector<ELog>& logTypes);
    static bool IsInitialized();
    static std::string GetLogFilePath(std::string_view fileName);
    static void SetupAddtionalData(std::string title, std::string contents);  // for every later report; after Init

    template <class... Values> static void Log(std::string_view format, const Values&... values) {
        ::Log::Info(Text::Format(format, values...));
    }
    template <class... Values> static void Warning(std::string_view format, const Values&... values) {
        ::Log::Warning(Text::Format(format, values...));
    }
    template <class... Values> static void Error(std::string_view format, const Values&... values) {
        ::Log::Error(Text::Format(format, values...));
    }

    static constexpr const char* PRODUCT_NAME = "Sweet Kitchen";  // and that of the file
};

}  // namespace QorLog

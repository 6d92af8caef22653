#pragma once

#include <string>
#include <vector>

class Fields;

// Where a build takes its data from, and for which country and language it starts. A build that says otherwise has
// content/settings/LocalDataConfig.json with some of these fields.
class LocalDataConfig {
public:
    static const LocalDataConfig& Instance();

    // Data that lies on the device instead of the server, by group.
    class Data {
    public:
        const std::string& group() const { return _group; }
        const std::string& LocalDataPath() const { return _localDataPath; }
        bool Enabled() const { return _enabled; }
        void Describe(Fields& field);

    private:
        std::string _group, _localDataPath;
        bool _enabled = false;
    };
    const std::vector<Data>& LocalDataList() const { return _localDataList; }

    bool DownLoadAssetBundleFromCDN() const { return _downloadAssetBundleFromCDN; }
    bool DownLoadAssetBundleCompletely() const { return _downloadAssetBundleFromCDN_Completely; }
    bool LuaLogEnable() const { return _luaLogEnable; }
    int GMT() const { return _gmt; }    // hours
    std::string VXCountryISO() const;   // of the game server
    std::string CDNCountryISO() const;  // of downloads
    std::string Language() const;

    void Describe(Fields& field);

private:
    std::vector<Data> _localDataList;
    bool _downloadAssetBundleFromCDN = false, _downloadAssetBundleFromCDN_Completely = false;
    bool _luaLogEnable = true;
    int _gmt = 0;
    std::string _vxCountryIso, _cdnCountryIso, _language;
};

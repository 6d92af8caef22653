#pragma once

#include <string>

// Content of the build as if the game had downloaded it: a row in Statics, and the file in the test's save folder.
// Call these after anything that replaces the tables.
//
//   const std::string path = InstallBundle("world1");
//   WorldMapAssetBundleManager::GetObject<Template>(path, "Bakery");

std::string InstallBundle(const std::string& id);  // gives its path
void InstallDataFile(const std::string& group);
void InstallAllDownloads();  // as links: the game replaces its downloads, and never writes into them

// The same with bytes of the test's own.
std::string InstallBundle(const std::string& id, const std::string& bytes);
void InstallDataFile(const std::string& group, const std::string& text);

// Only the rows: the files are missing.
std::string ListBundle(const std::string& id, int order = 10, int version = 1);
void ListDataFile(const std::string& group, const std::string& url);

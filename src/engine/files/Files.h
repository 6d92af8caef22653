#pragma once

#include <cstdint>
#include <initializer_list>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Files of the player and of the game. Folders are given without a "/" at the end; a failure is an answer and is
// left to the caller to report.
namespace Files {

// The player's progress and downloads. Made when first asked for.
const std::string& SaveFolder();
// For what may be gone at the next start.
const std::string& TemporaryFolder();
// The game's own content. Art that the build makes stands in a second folder; FindContent knows both.
const std::string& ContentFolder();

std::optional<std::string> Read(const std::string& path);

// Replaces the file in one step: after a kill at any moment it holds either the old bytes or the new ones. Makes
// missing folders. FOR_GOOD returns only when the bytes would survive a power cut too, which takes milliseconds.
enum class EWrite { FAST, FOR_GOOD };
bool Write(const std::string& path, std::string_view bytes, EWrite how = EWrite::FAST);

bool Append(const std::string& path, std::string_view bytes);
bool Copy(const std::string& from, const std::string& to);
bool Move(const std::string& from, const std::string& to);  // replaces `to`
bool Remove(const std::string& path);                       // true when it is gone, also when it never was there
bool RemoveFolder(const std::string& path);                 // with all that is in it
bool MakeFolder(const std::string& path);

bool Exists(const std::string& path);  // a file; a folder is none
bool FolderExists(const std::string& path);
std::optional<std::uint64_t> Size(const std::string& path);
std::vector<std::string> List(const std::string& folder);  // names of its files, in alphabetic order

// A file name for a text from outside. Different texts give different names, the same text always the same, and a
// plain name such as "icon_2.png" stays as it is.
std::string SafeName(std::string_view text);

// Built-in content by its path below the content folder, in any letter case: the full path of the file, or none. The
// folders in events/NAME/ count like those beside events/.
//   FindContent("statics/en.json")        FindContent("Image/Loading/bg_day", {".png", ".jpg"})
std::optional<std::string> FindContent(std::string_view path,
                                       std::initializer_list<std::string_view> extensions = {""});
std::optional<std::string> ReadContent(std::string_view path,
                                       std::initializer_list<std::string_view> extensions = {""});
// Paths below the content folder of all files in a folder (not in folders below it), in alphabetic order.
std::vector<std::string> ListContent(std::string_view folder);

// Tests work in folders of their own. The content folders are searched in the order given.
void UseSaveFolder(std::string folder);
void UseTemporaryFolder(std::string folder);
void UseContentFolders(std::vector<std::string> folders);

}  // namespace Files

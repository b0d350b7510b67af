#pragma once
// Saves records under a name: settings, login data and cached server data. Most records belong to the current account;
// a few are shared by all accounts or by all accounts on one server (see RMS.cpp). A missing record reads as empty.
// Main thread.
#include <optional>
#include <string>
#include <string_view>

#include "platform/myReader.h"

namespace RMS {
void saveRecord(std::string_view name, const Bytes& bytes);
// Saves a picture that a server has sent. It is written to disk together with the next record that isn't a picture,
// or at quit. If all saved pictures together would exceed 32 MB, all earlier ones are deleted first.
void savePicture(std::string_view name, const Bytes& bytes);
Bytes loadRecord(std::string_view name);
void saveInt8(std::string_view name, int value);                // saves only the low 8 bits
int loadInt8(std::string_view name);                            // -128..127; -1 when absent
void saveString(std::string_view name, std::string_view text);  // at most 65535 bytes, else the old record stays
std::optional<std::string> loadString(std::string_view name);
bool saveProtectedString(std::string_view name, std::string_view secret);  // encrypted; false if it wasn't saved
std::optional<std::string> loadProtectedString(std::string_view name);
void deleteRecord(std::string_view name);
void clearDataCache();  // deletes the cached data of the server, and the account's settings in the older format
void clearProfile();
std::string storageKey(std::string_view name);

// Usually each change is written to disk at once. Between beginBatch() and endBatch(), changes are collected and then
// written together. Batches can be nested.
void beginBatch();
void endBatch();
void flushAll();  // at quit: closes every open batch and writes
// Call in each frame. After a failed write, tries again about once a second, because another program may have locked
// the file only for a moment. Returns true when the first of these attempts has failed, too, so that the caller can
// tell the player.
bool retryFailedWrite();
}  // namespace RMS

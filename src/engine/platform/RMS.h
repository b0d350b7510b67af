#pragma once
// The named records that outlive the program: settings, logins, cached server data. A few names are shared by the whole
// device, every other name belongs to the TAB the calling thread works for. An absent record reads as empty. Any
// thread.
#include <optional>
#include <string>
#include <string_view>

#include "platform/myReader.h"

namespace RMS {
void saveRecord(std::string_view name, const Bytes& bytes);
// A server's picture reaches the disk with the next other write. When all of them are too much they begin anew.
void savePicture(std::string_view name, const Bytes& bytes);
Bytes loadRecord(std::string_view name);
void saveInt8(std::string_view name, int value);                // the low 8 bits
int loadInt8(std::string_view name);                            // -128..127; -1 when absent
void saveString(std::string_view name, std::string_view text);  // at most 65535 bytes, else the old record stays
std::optional<std::string> loadString(std::string_view name);
bool saveProtectedString(std::string_view name, std::string_view secret);  // never on disk in the clear
std::optional<std::string> loadProtectedString(std::string_view name);
void deleteRecord(std::string_view name);
void clearDataCache();  // the cached server data
void clearProfile();
std::string storageKey(std::string_view name);

// Writes come to disk one by one, or all at once at the end of the outermost batch.
void beginBatch();
void endBatch();
void flushAll();     // at quit: closes every open batch and writes
bool takeFailure();  // whether a save has failed that nobody was told of
}  // namespace RMS

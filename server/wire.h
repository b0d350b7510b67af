#pragma once
// The bytes of a message: everything is big-endian, a text is a 16-bit length and UTF-8. The names of the commands are
// those of the client, see requests/commands.def.
// Reader throws BadMessage where the body is too short; a server never trusts a length.

#include <cstdint>
#include <stdexcept>
#include <string>
#include <string_view>

#include "requests/commands.h"

namespace practice {

struct BadMessage : std::runtime_error {
  using std::runtime_error::runtime_error;
};

class Reader {
 public:
  explicit Reader(std::string_view body) : rest_(body) {}

  int u8() { return std::uint8_t(nextBytes(1)[0]); }
  int s8() { return std::int8_t(nextBytes(1)[0]); }
  int u16() { return std::uint16_t(number(2)); }
  int s16() { return std::int16_t(number(2)); }
  int s32() { return std::int32_t(number(4)); }
  std::int64_t s64() { return std::int64_t(number(8)); }
  bool flag() { return s8() > 0; }
  std::string text() { return std::string(nextBytes(std::size_t(u16()))); }
  std::string name();  // a text; throws BadMessage if it has a line break or another control character
  std::string bytes(int length);
  std::size_t left() const { return rest_.size(); }

 private:
  std::string_view nextBytes(std::size_t count);
  std::uint64_t number(int bytes);

  std::string_view rest_;
};

// The command of a message that begins with this byte. Where several commands share it, reads the next byte, too.
Cmd commandOf(int firstByte, Reader& in);

// Writes a message: Out(Cmd::MobHp).u8(mob).s32(hp). Without a command, writes only bytes for a part of a message.
class Out {
 public:
  Out() = default;
  explicit Out(Cmd command) : command_(firstByte(command)) {
    if (isInFamily(command)) s8(secondByte(command));
  }

  Out& u8(int v) { return number(std::uint64_t(v), 1); }
  Out& s8(int v) { return number(std::uint64_t(v), 1); }
  Out& u16(int v) { return number(std::uint64_t(v), 2); }
  Out& s16(int v) { return number(std::uint64_t(v), 2); }
  Out& s32(std::int64_t v) { return number(std::uint64_t(v), 4); }
  Out& s64(std::int64_t v) { return number(std::uint64_t(v), 8); }
  Out& flag(bool v) { return u8(v ? 1 : 0); }
  Out& text(std::string_view v);
  Out& raw(std::string_view v);
  Out& block(std::string_view v) { return s32(std::int64_t(v.size())).raw(v); }
  Out& times(int count, int v) {  // writes the same 16-bit number several times
    for (int i = 0; i < count; i++) s16(v);
    return *this;
  }

  int command() const { return command_; }  // only the first byte; several commands can share it
  const std::string& body() const { return body_; }

 private:
  Out& number(std::uint64_t v, int bytes);

  int command_ = 0;
  std::string body_;
};

// Encrypts and decrypts bytes with the session key. Each direction needs its own KeyStream, which remembers its
// position in the key.
class KeyStream {
 public:
  void set(std::string key) { key_ = std::move(key), position_ = 0; }
  bool ready() const { return !key_.empty(); }
  void apply(char* bytes, std::size_t count);

 private:
  std::string key_;
  std::size_t position_ = 0;
};

}  // namespace practice

#pragma once
// A JSON value. Reading never throws: if a member is missing or has another type, the fallback is returned. parse()
// returns nothing for damaged text. Members keep their order.
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <variant>
#include <vector>

class Json {
 public:
  using List = std::vector<Json>;
  using Members = std::vector<std::pair<std::string, Json>>;

  Json() = default;
  Json(bool v) : v_(v) {}
  Json(int v) : v_(std::int64_t(v)) {}
  Json(std::int64_t v) : v_(v) {}
  Json(double v) : v_(v) {}
  Json(const char* v) : v_(std::string(v)) {}
  Json(std::string v) : v_(std::move(v)) {}
  Json(List v) : v_(std::move(v)) {}
  Json(Members v) : v_(std::move(v)) {}

  static std::optional<Json> parse(std::string_view text);
  std::string dump() const;

  bool isNull() const { return v_.index() == 0; }
  bool isObject() const { return std::holds_alternative<Members>(v_); }
  bool isList() const { return std::holds_alternative<List>(v_); }
  bool isString() const { return std::holds_alternative<std::string>(v_); }
  bool isNumber() const { return std::holds_alternative<std::int64_t>(v_) || std::holds_alternative<double>(v_); }
  bool isBool() const { return std::holds_alternative<bool>(v_); }

  bool boolean(bool fallback = false) const;
  std::int64_t integer(std::int64_t fallback = 0) const;
  double real(double fallback = 0) const;
  std::string string(std::string fallback = "") const;
  const List& list() const;                               // empty if this isn't a list
  const Members& members() const;                         // empty if this isn't an object
  const Json& operator[](std::string_view member) const;  // null if there is no such member
  void set(std::string name, Json value);                 // replaces a member or adds it

 private:
  std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Members> v_;
};

/*
 * Converts between text and Json by way of an nlohmann tree, which keeps that library out of the
 * header. parse() builds the tree and copies it into a Json; dump() goes the opposite way. The
 * readers check which type v_ holds and otherwise return the fallback or a shared empty value, so
 * a chain such as j["a"]["b"] works even if "a" is missing.
 */
#include "base/json.h"

#include <nlohmann/json.hpp>

namespace {
using Nlohmann = nlohmann::ordered_json;

Json fromNlohmann(const Nlohmann& f) {
  switch (f.type()) {
    case Nlohmann::value_t::boolean: return f.get<bool>();
    case Nlohmann::value_t::number_integer:
    case Nlohmann::value_t::number_unsigned: return f.get<std::int64_t>();
    case Nlohmann::value_t::number_float: return f.get<double>();
    case Nlohmann::value_t::string: return f.get<std::string>();
    case Nlohmann::value_t::array: {
      Json::List list;
      for (auto& e : f) list.push_back(fromNlohmann(e));
      return list;
    }
    case Nlohmann::value_t::object: {
      Json::Members members;
      for (auto& [name, value] : f.items()) members.emplace_back(name, fromNlohmann(value));
      return members;
    }
    default: return {};
  }
}

Nlohmann toNlohmann(const Json& j) {
  if (j.isBool()) return j.boolean();
  if (j.isString()) return j.string();
  // A real with a whole value is written as an integer: 3.0 gives 3, while 2.5 stays. For 1e19,
  // integer() returns its fallback 0, which differs, so the real is written.
  if (j.isNumber()) return j.real() == double(j.integer()) ? Nlohmann(j.integer()) : Nlohmann(j.real());
  if (j.isList()) {
    Nlohmann list = Nlohmann::array();
    for (auto& e : j.list()) list.push_back(toNlohmann(e));
    return list;
  }
  if (j.isObject()) {
    Nlohmann object = Nlohmann::object();
    // If Members holds a name twice, the later value replaces the earlier one.
    for (auto& [name, value] : j.members()) object[name] = toNlohmann(value);
    return object;
  }
  return nullptr;
}
}  // namespace

std::optional<Json> Json::parse(std::string_view text) {
  // fromNlohmann() calls itself for each level of nesting. Leave out deeper values; otherwise they could overflow the
  // stack.
  constexpr int maxDepth = 100;
  auto isShallow = [](int level, Nlohmann::parse_event_t, Nlohmann&) { return level < maxDepth; };
  // With false as the last argument, damaged text gives a discarded value instead of an exception.
  auto parsed = Nlohmann::parse(text, isShallow, false);
  if (parsed.is_discarded()) return std::nullopt;
  return fromNlohmann(parsed);
}

std::string Json::dump() const { return toNlohmann(*this).dump(-1, ' ', false, Nlohmann::error_handler_t::replace); }

bool Json::boolean(bool fallback) const {
  auto* v = std::get_if<bool>(&v_);
  return v ? *v : fallback;
}
std::int64_t Json::integer(std::int64_t fallback) const {
  if (auto* v = std::get_if<std::int64_t>(&v_)) return *v;
  auto* v = std::get_if<double>(&v_);
  // Casting a double outside the range of int64 is undefined, so the limits lie just inside it.
  // NaN fails both comparisons and gives the fallback; 2.9 gives 2.
  return v && *v > -9e18 && *v < 9e18 ? std::int64_t(*v) : fallback;
}
double Json::real(double fallback) const {
  if (auto* v = std::get_if<std::int64_t>(&v_)) return double(*v);
  auto* v = std::get_if<double>(&v_);
  return v ? *v : fallback;
}
std::string Json::string(std::string fallback) const {
  auto* v = std::get_if<std::string>(&v_);
  return v ? *v : fallback;
}
const Json::List& Json::list() const {
  // Static, because the caller gets a reference that must outlive this call.
  static const List none;
  auto* v = std::get_if<List>(&v_);
  return v ? *v : none;
}
const Json::Members& Json::members() const {
  static const Members none;
  auto* v = std::get_if<Members>(&v_);
  return v ? *v : none;
}
const Json& Json::operator[](std::string_view member) const {
  static const Json none;
  // Searches from the front, so the first of two equal names wins. The reference points into this
  // Json and may dangle after a set().
  for (auto& [name, value] : members())
    if (name == member) return value;
  return none;
}
void Json::set(std::string name, Json value) {
  // Any other value, even a filled list, is dropped here and replaced by an empty object.
  if (!isObject()) v_ = Members();
  auto& all = std::get<Members>(v_);
  for (auto& [n, v] : all)
    if (n == name) {
      // Assigned in place, so the member keeps its position.
      v = std::move(value);
      return;
    }
  all.emplace_back(std::move(name), std::move(value));
}

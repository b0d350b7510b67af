#include "base/json.h"

#include <nlohmann/json.hpp>

namespace {
using Foreign = nlohmann::ordered_json;

Json fromForeign(const Foreign& f) {
  switch (f.type()) {
    case Foreign::value_t::boolean: return f.get<bool>();
    case Foreign::value_t::number_integer:
    case Foreign::value_t::number_unsigned: return f.get<std::int64_t>();
    case Foreign::value_t::number_float: return f.get<double>();
    case Foreign::value_t::string: return f.get<std::string>();
    case Foreign::value_t::array: {
      Json::List list;
      for (auto& e : f) list.push_back(fromForeign(e));
      return list;
    }
    case Foreign::value_t::object: {
      Json::Members members;
      for (auto& [name, value] : f.items()) members.emplace_back(name, fromForeign(value));
      return members;
    }
    default: return {};
  }
}

Foreign toForeign(const Json& j) {
  if (j.isBool()) return j.boolean();
  if (j.isString()) return j.string();
  if (j.isNumber()) return j.real() == double(j.integer()) ? Foreign(j.integer()) : Foreign(j.real());
  if (j.isList()) {
    Foreign list = Foreign::array();
    for (auto& e : j.list()) list.push_back(toForeign(e));
    return list;
  }
  if (j.isObject()) {
    Foreign object = Foreign::object();
    for (auto& [name, value] : j.members()) object[name] = toForeign(value);
    return object;
  }
  return nullptr;
}
}  // namespace

std::optional<Json> Json::parse(std::string_view text) {
  // Levels of nesting. Deeper values are left out, because fromForeign() calls itself for each level and could overflow
  // the stack.
  constexpr int deepest = 100;
  auto isShallow = [](int level, Foreign::parse_event_t, Foreign&) { return level < deepest; };
  auto parsed = Foreign::parse(text, isShallow, false);
  if (parsed.is_discarded()) return std::nullopt;
  return fromForeign(parsed);
}

std::string Json::dump() const { return toForeign(*this).dump(-1, ' ', false, Foreign::error_handler_t::replace); }

bool Json::boolean(bool fallback) const {
  auto* v = std::get_if<bool>(&v_);
  return v ? *v : fallback;
}
std::int64_t Json::integer(std::int64_t fallback) const {
  if (auto* v = std::get_if<std::int64_t>(&v_)) return *v;
  auto* v = std::get_if<double>(&v_);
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
  for (auto& [name, value] : members())
    if (name == member) return value;
  return none;
}
void Json::set(std::string name, Json value) {
  if (!isObject()) v_ = Members();
  auto& all = std::get<Members>(v_);
  for (auto& [n, v] : all)
    if (n == name) {
      v = std::move(value);
      return;
    }
  all.emplace_back(std::move(name), std::move(value));
}

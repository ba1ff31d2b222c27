#include "engine/records/Members.h"

#include <mutex>
#include <unordered_map>

namespace engine {
namespace {

bool SameName(std::string_view a, std::string_view b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](char x, char y) {
    return std::tolower(static_cast<unsigned char>(x)) == std::tolower(static_cast<unsigned char>(y));
  });
}

// The exact name before others; what a class lists itself stands behind what it has from its base.
template <class List>
auto FindNamed(const List& list, std::string_view name) -> decltype(&list.front()) {
  auto found = std::find_if(list.rbegin(), list.rend(), [&](const auto& item) { return item.name == name; });
  if (found == list.rend()) {
    found = std::find_if(list.rbegin(), list.rend(), [&](const auto& item) { return SameName(item.name, name); });
  }
  return found == list.rend() ? nullptr : &*found;
}

void Empty(const MemberInfo& member, void* record) { member.type->Copy(member.at(record), member.type->Make().get()); }

struct Known {
  std::mutex guard;
  std::unordered_map<std::type_index, const TypeInfo*> types;
};

Known& AllKnown() {
  static auto* known = new Known;
  return *known;
}

}  // namespace

const MemberInfo* TypeInfo::FindMember(std::string_view memberName) const { return FindNamed(members, memberName); }
const OperationInfo* TypeInfo::FindOperation(std::string_view operation) const {
  return FindNamed(operations, operation);
}

MemberInfo& TypeInfo::AddMember(std::string memberName) {
  const auto same = std::find_if(members.begin(), members.end(), [&](const auto& m) { return m.name == memberName; });
  MemberInfo& added = same != members.end() ? *same : members.emplace_back();
  added = MemberInfo();
  added.name = std::move(memberName);
  return added;
}

void TypeInfo::Write(const void* record, Json& to, const WriteRules& rules) const {
  Json::Members written;
  written.reserve(members.size());
  for (const MemberInfo& member : members) {
    Json value;
    if (member.at) {
      const void* from = member.at(const_cast<void*>(record));
      if (member.when == WhenWritten::NotDefault && member.type->IsZero(from)) continue;
      member.type->Write(from, value, rules);
    } else {
      member.compute(record, value, rules);
    }
    if (value.IsNull() && (!rules.nulls || member.when == WhenWritten::NotNull)) continue;
    written.emplace_back(member.name, std::move(value));
  }
  to = std::move(written);
}

void TypeInfo::Read(void* record, const Json& from, ReadScope& scope) const {
  for (const MemberInfo& member : members) {
    if (member.when == WhenWritten::NotDefault && member.at && !scope.IsStrict()) Empty(member, record);
  }
  for (const auto& [member, value] : from.Entries()) ReadMember(record, member, value, scope);
}

void TypeInfo::ReadMember(void* record, const std::string& memberName, const Json& from, ReadScope& scope) const {
  const MemberInfo* member = FindMember(memberName);
  if (!member) {
    if (scope.IsStrict()) throw ReadError("there is no field \"" + memberName + "\"");
    return;
  }
  if (!member->at) return;
  ReadInside(memberName, [&] {
    if (member->replaced) Empty(*member, record);
    member->type->Read(member->at(record), from, scope);
  });
}

void TypeInfo::Copy(void* to, const void* from) const {
  for (const MemberInfo& member : members) {
    if (member.at) member.type->Copy(member.at(to), member.at(const_cast<void*>(from)));
  }
}

namespace {
thread_local const BeingWritten* innermost = nullptr;
}

BeingWritten::BeingWritten(const void* record) : record(record), outer(innermost) {
  for (const BeingWritten* other = outer; other; other = other->outer) {
    if (other->record == record) throw JsonError("a record holds itself");
  }
  innermost = this;
}

BeingWritten::~BeingWritten() { innermost = outer; }

void TypeInfo::Remember(std::type_index type, const TypeInfo& info) {
  const std::lock_guard lock(AllKnown().guard);
  AllKnown().types[type] = &info;
}

const TypeInfo* TypeInfo::Find(std::type_index type) {
  const std::lock_guard lock(AllKnown().guard);
  const auto found = AllKnown().types.find(type);
  return found == AllKnown().types.end() ? nullptr : found->second;
}

}  // namespace engine

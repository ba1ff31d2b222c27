/*
 * Keeps a table of members and operations for each described type and drives the writing, reading
 * and copying of records from it. The Add functions and Inherit fill the table with closures that
 * turn an untyped record pointer into one to a member; Write, Read and Copy then walk them.
 * Finished tables go into a map shared by all threads, where shared records look up their dynamic
 * type.
 */
#include "engine/records/Members.h"

#include <mutex>
#include <unordered_map>

namespace engine {
namespace {

// The casts matter because tolower is undefined for negative char values, such as bytes of UTF-8.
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

// Made on first use and never deleted, so static constructors and destructors can use it too.
Known& AllKnown() {
  static auto* known = new Known;
  return *known;
}

}  // namespace

const MemberInfo* TypeInfo::FindMember(std::string_view memberName) const { return FindNamed(members, memberName); }
const OperationInfo* TypeInfo::FindOperation(std::string_view operation) const {
  return FindNamed(operations, operation);
}

std::shared_ptr<void> Own(void* made, void (*destroy)(void*)) { return {made, destroy}; }

// A member listed again is reset in place: it keeps its position but loses its old rule. The next
// addition may invalidate the returned reference.
MemberInfo& TypeInfo::Add(std::string_view memberName) {
  const auto same = std::find_if(members.begin(), members.end(), [&](const auto& m) { return m.name == memberName; });
  MemberInfo& added = same != members.end() ? *same : members.emplace_back();
  added = MemberInfo();
  added.name = memberName;
  return added;
}

MemberInfo& TypeInfo::AddMember(std::string_view memberName, const ValueType& type, AnyMember member,
                                void* (*locate)(void*, AnyMember)) {
  MemberInfo& added = Add(memberName);
  added.type = &type;
  added.at = [=](void* record) { return locate(record, member); };
  return added;
}

MemberInfo& TypeInfo::AddComputed(std::string_view memberName, AnyOperation getter,
                                  void (*write)(const void*, AnyOperation, Json&, const WriteRules&)) {
  MemberInfo& added = Add(memberName);
  added.compute = [=](const void* record, Json& to, const WriteRules& rules) { write(record, getter, to, rules); };
  return added;
}

void TypeInfo::AddOperation(std::string_view operationName, const ValueType* argument, AnyOperation operation,
                            void (*call)(void*, AnyOperation, const void*)) {
  operations.push_back(
      {std::string(operationName), argument, [=](void* object, const void* value) { call(object, operation, value); }});
}

// Each closure first converts the derived pointer to the base, which may lie at an offset: with
// the base at byte 8 and a member at byte 4 of it, the result is byte 12. Entries are copied, so
// the base's own table stays unchanged.
void TypeInfo::Inherit(const TypeInfo& base, void* (*toBase)(void*)) {
  for (MemberInfo inherited : base.members) {
    if (inherited.at) {
      inherited.at = [toBase, at = inherited.at](void* record) { return at(toBase(record)); };
    } else {
      inherited.compute = [toBase, compute = inherited.compute](const void* record, Json& to, const WriteRules& rules) {
        compute(toBase(const_cast<void*>(record)), to, rules);
      };
    }
    members.push_back(std::move(inherited));
  }
  for (OperationInfo inherited : base.operations) {
    inherited.call = [toBase, call = inherited.call](void* object, const void* argument) {
      call(toBase(object), argument);
    };
    operations.push_back(std::move(inherited));
  }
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
  // A NotDefault member that is missing from the text was zero when written. Without this reset, a
  // count that starts at 3 and was saved as 0 would come back as 3. An error further on leaves the
  // record partly changed, so Records::Fill tries the text on a new value first.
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
  // Computed members have nowhere to store a value, so they are passed over even in a strict
  // scope.
  if (!member->at) return;
  ReadInside(memberName, [&] { member->type->Read(member->at(record), from, scope); });
}

void TypeInfo::Copy(void* to, const void* from) const {
  for (const MemberInfo& member : members) {
    if (member.at) member.type->Copy(member.at(to), member.at(const_cast<void*>(from)));
  }
}

namespace {
thread_local const BeingWritten* innermost = nullptr;
}

// Only enclosing records of the same thread count: a record that stands twice in a list is fine,
// as its first guard is gone by then. The throw comes before innermost changes, so nothing has to
// be undone.
BeingWritten::BeingWritten(const void* record) : record(record), outer(innermost) {
  for (const BeingWritten* other = outer; other; other = other->outer) {
    if (other->record == record) throw JsonError("a record holds itself");
  }
  innermost = this;
}

BeingWritten::~BeingWritten() { innermost = outer; }

// Only the pointer is kept, so the table must outlive every lookup; TypeOf never deletes those it
// makes.
void TypeInfo::Remember(std::type_index type, const TypeInfo& info) {
  const std::lock_guard lock(AllKnown().guard);
  AllKnown().types[type] = &info;
}

// Gives null for a type that was not remembered yet; SharedCodec then falls back to the declared
// type.
const TypeInfo* TypeInfo::Find(std::type_index type) {
  const std::lock_guard lock(AllKnown().guard);
  const auto found = AllKnown().types.find(type);
  return found == AllKnown().types.end() ? nullptr : found->second;
}

}  // namespace engine

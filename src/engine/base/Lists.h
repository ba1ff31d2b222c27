#pragma once

#include <algorithm>
#include <memory>
#include <stdexcept>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Object.h"

// A vector whose index is checked: one outside the list throws std::out_of_range.
template <class T>
class List : public std::vector<T> {
 public:
  using std::vector<T>::vector;

  decltype(auto) operator[](size_t index) { return this->at(index); }
  decltype(auto) operator[](size_t index) const { return this->at(index); }

  int Count() const { return static_cast<int>(this->size()); }
  int IndexOf(const T& value) const {
    const auto found = std::find(this->begin(), this->end(), value);
    return found == this->end() ? -1 : static_cast<int>(found - this->begin());
  }
  bool Contains(const T& value) const { return IndexOf(value) >= 0; }
  bool Remove(const T& value) {
    const auto found = std::find(this->begin(), this->end(), value);
    if (found == this->end()) return false;
    this->erase(found);
    return true;
  }
  void RemoveAt(size_t index) {
    static_cast<void>(this->at(index));
    this->erase(this->begin() + static_cast<ptrdiff_t>(index));
  }
};

// A shared record. None is a value; the use of a record that is none throws.
template <class T>
class Shared : public std::shared_ptr<T> {
 public:
  using std::shared_ptr<T>::shared_ptr;
  Shared(std::shared_ptr<T> other) : std::shared_ptr<T>(std::move(other)) {}

  T* operator->() const { return &**this; }
  T& operator*() const {
    if (!this->get()) throw MissingReference(typeid(T));
    return *this->get();
  }
};

namespace engine {
class TypeInfo;
}
template <class T>
const engine::TypeInfo& TypeOf();

template <class T, class... Args>
Shared<T> MakeShared(Args&&... args) {
  // A derived record has to be known before it is written as one of its base.
  if constexpr (std::is_polymorphic_v<T> && requires { &T::Describe; }) TypeOf<T>();
  return std::make_shared<T>(std::forward<Args>(args)...);
}

template <class T>
struct std::hash<Shared<T>> : std::hash<std::shared_ptr<T>> {};

// A map that keeps the order in which its keys came, as stored records do. Reading a key that is not there throws.
template <class Key, class Value>
class Dictionary {
 public:
  using Entry = std::pair<Key, Value>;

  Dictionary() = default;
  Dictionary(std::initializer_list<Entry> list) {
    for (const Entry& entry : list) Set(entry.first, entry.second);
  }

  bool Contains(const Key& key) const { return places.contains(key); }
  Value& operator[](const Key& key) { return entries[places.at(key)].second; }
  const Value& operator[](const Key& key) const { return entries[places.at(key)].second; }
  // None when the key is not there.
  Value* Find(const Key& key) {
    const auto place = places.find(key);
    return place == places.end() ? nullptr : &entries[place->second].second;
  }
  const Value* Find(const Key& key) const { return const_cast<Dictionary*>(this)->Find(key); }
  // Its place in the order, or -1.
  int IndexOf(const Key& key) const {
    const auto place = places.find(key);
    return place == places.end() ? -1 : static_cast<int>(place->second);
  }
  Value Get(const Key& key, Value otherwise = {}) const {
    const Value* found = Find(key);
    return found ? *found : otherwise;
  }
  Value& Set(const Key& key, Value value) {
    const auto [place, isNew] = places.try_emplace(key, entries.size());
    if (isNew) {
      entries.emplace_back(key, std::move(value));
    } else {
      entries[place->second].second = std::move(value);
    }
    return entries[place->second].second;
  }
  bool Remove(const Key& key) {
    const auto place = places.find(key);
    if (place == places.end()) return false;
    const size_t gone = place->second;
    places.erase(place);
    entries.erase(entries.begin() + static_cast<ptrdiff_t>(gone));
    for (size_t i = gone; i < entries.size(); i++) places[entries[i].first] = i;
    return true;
  }
  void Clear() {
    entries.clear();
    places.clear();
  }
  int Count() const { return static_cast<int>(entries.size()); }
  bool IsEmpty() const { return entries.empty(); }

  // Entries in order; keys are not to be changed.
  auto begin() { return entries.begin(); }
  auto end() { return entries.end(); }
  auto begin() const { return entries.begin(); }
  auto end() const { return entries.end(); }

 private:
  std::vector<Entry> entries;
  std::unordered_map<Key, size_t> places;
};

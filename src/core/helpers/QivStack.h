#pragma once

#include "engine/base/Lists.h"

// A stack from whose middle things can be taken too: a canvas that closes goes wherever it stands.
template <class T>
class QivStack {
 public:
  void Push(T item) { items.push_back(std::move(item)); }
  // An empty stack gives none or zero.
  T Pop() {
    T top = Peek();
    if (!IsEmpty()) items.pop_back();
    return top;
  }
  T Peek() const { return IsEmpty() ? T{} : items.back(); }
  // Of equal items the lowest goes.
  void Remove(const T& item) { items.Remove(item); }

  bool IsEmpty() const { return items.empty(); }
  int Size() const { return items.Count(); }
  bool Contains(const T& item) const { return items.Contains(item); }

 private:
  List<T> items;  // from the bottom up
};

#pragma once

#include <string_view>

#include "core/storage/QivJsonConvert.h"

// The record of a feature, or none, with the key under which the preferences keep it:
//   StoredRecord<WagerEventData> EventData{"WagerEventManager.EventData"};
//   EventData.Load();
//   if (EventData) EventData->Attempts++;
//   EventData.Save();
template <class T>
class StoredRecord : public Shared<T> {
 public:
  explicit StoredRecord(std::string_view key) : key(key) {}

  StoredRecord& operator=(Shared<T> record) {
    Shared<T>::operator=(std::move(record));
    return *this;
  }

  // What is missing or can't be read is no record.
  void Load() { *this = QivJsonConvert::DeserializeObscuredPrefs<Shared<T>>(key); }
  void Save() const { QivJsonConvert::SerializeObscuredPrefs<Shared<T>>(key, *this); }

 private:
  std::string_view key;
};

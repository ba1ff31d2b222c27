#pragma once

#include <string>
#include <string_view>

#include "core/storage/QivJsonConvert.h"
#include "engine/base/Utf16.h"

// Records as binary JSON, and a second door to the JSON texts.
class QivSerializer {
 public:
  // No bytes on failure.
  template <class T>
  static std::string Serialize(const T& obj) {
    try {
      return Records::ToBson(obj);
    } catch (const std::exception& error) {
      QivLog::Exception(error);
      return {};
    }
  }
  template <class T>
  static T Deserialize(std::string_view bytes) {
    try {
      return Records::FromBson<T>(bytes);
    } catch (const std::exception& error) {
      QivLog::Exception(error);
      return {};
    }
  }

  template <class T>
  static T DeserializeJson(std::string_view json) {
    return QivJsonConvert::Deserialize<T>(json);
  }

  // Nothing in the game calls this yet.
  template <class T>
  static std::string SerializeJson(const T& obj) {
    return QivJsonConvert::SerializeObject(obj);
  }
};

// Records as XML texts. Failures reach the caller.
class QivXmlSerializer {
 public:
  template <Described T>
  static std::string Serialize(const T& obj) {
    const std::string text = Records::ToXml(obj);
    QivLog::Dbg("[success] Xml Serializing object " + engine::TypeName(typeid(T)) +
                " size: " + std::to_string(Utf16::Length(text)));
    return text;
  }
  template <Described T>
  static T Deserialize(std::string_view objString) {
    QivLog::Dbg("Xml De Serializing object of " + engine::TypeName(typeid(T)));
    return Records::FromXml<T>(objString);
  }
};

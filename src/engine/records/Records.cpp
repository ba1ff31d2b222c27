/*
 * Turns Json into XML and back, and reads JSON texts that may be empty. Writing is one recursion
 * over the value. For reading, expat calls Reader, which keeps a stack of open elements and, as
 * each one closes, hands its value to its parent. XML does not tell kinds apart, so an element
 * without children comes back as text.
 */
#include "engine/records/Records.h"

#include <expat.h>

#include <algorithm>
#include <memory>

#include "engine/base/Strings.h"

namespace {

constexpr char itemName[] = "item";

std::string Escaped(std::string_view text) {
  std::string escaped;
  for (const char sign : text) {
    switch (sign) {
      case '&':
        escaped += "&amp;";
        break;
      case '<':
        escaped += "&lt;";
        break;
      case '>':
        escaped += "&gt;";
        break;
      // XML parsers turn a raw carriage return into a line feed, so it is written as a reference.
      case '\r':
        escaped += "&#xD;";
        break;
      default:
        escaped += sign;
    }
  }
  return escaped;
}

void AppendElement(std::string& to, const std::string& name, const Json& value) {
  // Bytes from 0x80 on pass, so names may hold UTF-8 letters. Level_2 is accepted, 2nd and a-b are
  // not.
  const auto fits = [](unsigned char sign) { return std::isalnum(sign) || sign == '_' || sign >= 0x80; };
  if (name.empty() || std::isdigit(static_cast<unsigned char>(name[0])) ||
      !std::all_of(name.begin(), name.end(), fits)) {
    throw JsonError("\"" + name + "\" cannot be the name of an XML element");
  }
  std::string content;
  if (value.IsArray()) {
    for (const Json& item : value.Items()) AppendElement(content, itemName, item);
  } else if (value.IsObject()) {
    for (const auto& [memberName, member] : value.Entries()) {
      // An element without content is an empty text.
      if (!(member.IsArray() && member.Items().empty()) && !(member.IsObject() && member.Entries().empty())) {
        AppendElement(content, memberName, member);
      }
    }
  } else if (!value.IsNull()) {
    content = Escaped(value.IsText() ? value.AsText() : value.ToText());
  }
  to += content.empty() ? "<" + name + " />" : "<" + name + ">" + content + "</" + name + ">";
}

struct Element {
  std::string name;
  std::string text;
  Json::Members members;

  // Children that are all named "item" make a list, even a single one; otherwise they become
  // members. Text beside children is dropped. The children are moved out, so call this only once.
  Json Value() {
    if (members.empty()) return text;
    const auto isItem = [](const auto& member) { return member.first == itemName; };
    if (!std::all_of(members.begin(), members.end(), isItem)) return std::move(members);
    Json::Array items;
    for (auto& [name, item] : members) items.push_back(std::move(item));
    return items;
  }
};

struct Reader {
  std::vector<Element> open{1};  // the first one holds the root
  XML_Parser parser;

  static void Start(void* self, const char* name, const char**) {
    auto& reader = *static_cast<Reader*>(self);
    reader.open.push_back({name, "", {}});
    // The bottom entry counts too, so the 500th nested level stops the parser and XML_Parse fails.
    // This bounds the recursion when nested Json is destroyed.
    if (reader.open.size() > 500) XML_StopParser(reader.parser, false);
  }
  static void End(void* self, const char*) {
    auto& open = static_cast<Reader*>(self)->open;
    Element ended = std::move(open.back());
    open.pop_back();
    open.back().members.emplace_back(ended.name, ended.Value());
  }
  static void Text(void* self, const char* text, int length) {
    static_cast<Reader*>(self)->open.back().text.append(text, static_cast<size_t>(length));
  }
};

}  // namespace

Json engine::ParseRecord(std::string_view text) { return Trimmed(text).empty() ? Json() : Json::Parse(text); }

std::string engine::ToXml(const Json& json, const std::string& typeName) {
  std::string text;
  // engine::Wallet becomes Wallet. Without a colon rfind gives npos, and npos + 1 is 0, so the
  // whole name stays.
  AppendElement(text, typeName.substr(typeName.rfind(':') + 1), json);
  return text;
}

Json engine::ParseXml(std::string_view text) {
  const std::unique_ptr<XML_ParserStruct, void (*)(XML_Parser)> parser(XML_ParserCreate("UTF-8"), XML_ParserFree);
  Reader reader;
  reader.parser = parser.get();
  XML_SetUserData(parser.get(), &reader);
  XML_SetElementHandler(parser.get(), Reader::Start, Reader::End);
  XML_SetCharacterDataHandler(parser.get(), Reader::Text);
  if (XML_Parse(parser.get(), text.data(), static_cast<int>(text.size()), true) != XML_STATUS_OK) {
    throw JsonError(XML_ErrorString(XML_GetErrorCode(parser.get())) + std::string(" in line ") +
                    std::to_string(XML_GetCurrentLineNumber(parser.get())));
  }
  // Success means that a root element was closed, so the first member exists. A root without
  // content reads as empty text, which has no entries to read, hence the empty object.
  Json& root = reader.open.front().members.front().second;
  return root == Json("") ? Json::EmptyObject() : std::move(root);
}

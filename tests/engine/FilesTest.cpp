/*
 * Checks file access on a real temporary folder, the making of safe file names, and the splitting
 * and escaping of addresses. Failures are provoked on purpose, since callers rely on the path
 * being named in the error.
 */
#include "engine/storage/Files.h"

#include <gtest/gtest.h>

#include <set>

#include "TestFolder.h"
#include "engine/net/Url.h"

namespace {

TEST(FilesTest, WritesReplaceWholeFilesAndFailuresNameThePath) {
  const TestFolder folder;
  const std::string path = folder.Path() + "/a/b/file";
  Files::Write(path, "old");
  // The length is given because the literal would otherwise end at its zero byte.
  Files::Write(path, std::string("n\0w", 3));
  EXPECT_EQ(Files::Read(path), std::string("n\0w", 3));
  EXPECT_LT((DateTime::UtcNow() - Files::LastWriteUtc(path)).TotalSeconds(), 60);
  // Only the file itself may remain, with no helper file of the write beside it.
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path() + "/a/b"), {}), 1);
  Files::Delete(folder.Path() + "/a");
  EXPECT_FALSE(Files::Exists(path));
  // Deleting what is already gone must not throw.
  Files::Delete(path);
  Files::MakeFolder(path);  // neither read nor replaced
  for (const bool write : {false, true}) {
    try {
      // The cast makes both branches void, as the conditional operator needs.
      write ? Files::Write(path, "x") : static_cast<void>(Files::Read(path));
      ADD_FAILURE();
    } catch (const std::runtime_error& error) {
      EXPECT_NE(std::string(error.what()).find(path), std::string::npos) << error.what();
    }
  }
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder.Path() + "/a/b"), {}), 1);
}

TEST(FilesTest, SafeNamesDifferAndStayInTheirFolder) {
  const std::string longText(5000, '/');
  std::set<std::string> names;
  for (const std::string& text :
       {std::string(), std::string("."), std::string(".."), std::string("../a"), std::string("a/b"),
        std::string("a%2Fb"), std::string("a\0b", 3), longText, longText + "b"}) {
    const std::string name = Files::SafeName(text);
    EXPECT_EQ(name.find('/'), std::string::npos);
    EXPECT_TRUE(name != "" && name != "." && name != ".." && name.size() < 256) << name;
    names.insert(name);
  }
  // All nine names differ: "a/b" must not meet "a%2Fb", nor the two long texts each other, though
  // names stay below 256 bytes.
  EXPECT_EQ(names.size(), 9u);
}

TEST(FilesTest, AddressesFallIntoTheirParts) {
  const Url url("https://host:81/a/b?c=d?e#f?g");
  EXPECT_EQ(url.scheme + "|" + url.authority + "|" + url.path + "|" + url.query + "|" + url.fragment,
            "https|host:81|/a/b|c=d?e|f?g");
  EXPECT_EQ(Url("http://host?a").query, "a");
  for (const char* bad : {"", "host/path", "://host", "https:///path"}) EXPECT_THROW(Url{bad}, std::invalid_argument);
  // The letter is two bytes in UTF-8 and each is escaped.
  EXPECT_EQ(Url::Escape("a b&\u00e4~"), "a%20b%26%C3%A4~");
}

}  // namespace

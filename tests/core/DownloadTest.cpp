/*
 * Checks the downloads of pictures and texts, and how long their results are kept in files, in
 * memory or in the web cache. A LocalServer provides the answers and counts the requests, which
 * shows whether a result came from the network. Much of the code builds picture files byte by
 * byte, so that tests can offer forms an ordinary encoder wouldn't write. Nothing arrives until
 * the Driver runs, and ages are made by moving the clock rather than by waiting.
 */
#include <SDL_image.h>
#include <gtest/gtest.h>
#include <zlib.h>

#include <random>

#include "Driver.h"
#include "core/net/DownloadImage.h"
#include "core/net/DownloadText.h"
#include "core/net/WebCacher.h"
#include "engine/picture/Picture.h"
#include "engine/storage/Files.h"
#include "services/web/LocalServer.h"

using namespace std::string_literals;

namespace {

std::string Png(int width) {
  return Texture(width, 16, std::vector<uint8_t>(static_cast<size_t>(width) * 16 * 4, 200)).EncodePng();
}

std::string Packed(const std::string& bytes) {
  // The result's size isn't known beforehand, so the buffer takes zlib's upper bound. compress()
  // then puts the real size into the same variable, and the rest is cut off.
  uLongf size = compressBound(bytes.size());
  std::string packed(size, '\0');
  compress(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(bytes.data()), bytes.size());
  return packed.substr(0, size);
}

// A part of a PNG file.
std::string Chunk(const std::string& name, const std::string& bytes = "") {
  // PNG stores numbers as four bytes with the highest first: 300 becomes 0, 0, 1, 44. The checksum
  // below covers the name and the bytes, but not the length.
  const auto number = [](uLong value) {
    std::string text;
    for (const int shift : {24, 16, 8, 0}) text += static_cast<char>(value >> shift);
    return text;
  };
  const std::string named = name + bytes;
  return number(bytes.size()) + named +
         number(crc32(0, reinterpret_cast<const Bytef*>(named.data()), static_cast<uInt>(named.size())));
}

// One grey square. Before its tables may stand what belongs there, or doesn't.
std::string Jpeg(int side, const std::string& before = "") {
  // JPEG stores the side as two bytes, high one first: 5000 is 0x1388, so 0x13 and 0x88.
  const std::string length = {static_cast<char>(side >> 8), static_cast<char>(side)};
  // A Huffman table with a single code of one bit: 16 counts, of which the first is 1, and then
  // the symbol 0. With the length field and the table's number that makes the 0x14 = 20 bytes
  // given below.
  const std::string code = "\1" + std::string(16, '\0');
  // The s suffixes are needed, since without them a text would end at its first zero byte.
  return "\xff\xd8" + before + "\xff\xdb\0\x43\0"s + std::string(64, '\1') + "\xff\xc0\0\x0b\x08"s + length + length +
         "\1\1\x11\0\xff\xc4\0\x14\0"s + code + "\xff\xc4\0\x14\x10"s + code +
         "\xff\xda\0\x08\1\1\0\0\x3f\0\0\xff\xd9"s;
}

class DownloadTest : public testing::Test {
 protected:
  // The widths of the pictures that came; 0 for none.
  void Download(const std::string& path, bool memory) {
    // An empty path is passed on as it is, because server.Url() would turn it into a real address.
    DownloadImage::Instance()->Download(
        path.empty() ? path : server.Url(path),
        [this](const Ref<Texture>& picture) { widths.push_back(picture ? picture->Width() : 0); }, memory);
  }
  std::vector<int> Widths() {
    // Runs the game long enough for local answers, then empties the list, so each call returns
    // only what came since the last one.
    game.Run(0.2);
    return std::exchange(widths, {});
  }
  void LetFileGrowOld(const std::string& path, double hours) {
    // The file keeps its time and the game's clock is set to that time plus the wanted age. The
    // file must therefore exist already.
    game.SetDate(
        Files::LastWriteUtc(DownloadImage::Instance()->GetPersistentFilePath(server.Url(path))).AddHours(hours));
  }
  size_t Asked() const { return server.Requests().size(); }

  Driver game{{.content = "tests/engine/data"}};
  LocalServer server;
  std::vector<int> widths;
};

TEST_F(DownloadTest, PicturesAreKeptAsFiles) {
  DownloadImage::Instance();
  game.Step();
  server.Serve("/a/photo", {.body = Png(16)});
  Download("/a/photo?size=1", false);
  // The query isn't part of the file's name, so both addresses share one file.
  Download("/a/photo?size=2", false);
  EXPECT_EQ(Widths(), (std::vector{16, 16}));
  EXPECT_EQ(Asked(), 1u);  // the second one waited and found the file

  game.Restart();
  server.Serve("/a/photo", {.body = Png(20)});
  LetFileGrowOld("/a/photo", 10);
  Download("/a/photo", false);
  EXPECT_EQ(Widths(), std::vector{16});
  EXPECT_EQ(Asked(), 1u);
  // At 10 hours the file was enough; at 130 it is still handed over, but the new picture is
  // fetched as well and follows it. One Download() can therefore call back several times, here
  // with 16, 16 and 20.
  LetFileGrowOld("/a/photo", 130);
  Download("/a/photo", false);
  EXPECT_EQ(Widths(), (std::vector{16, 16, 20}));

  // The file is old again, yet no third request is made: both answers have the width 20 already
  // fetched.
  LetFileGrowOld("/a/photo", 130);
  Download("/a/photo", true);
  EXPECT_EQ(Widths(), (std::vector{20, 20}));
  EXPECT_EQ(Asked(), 2u);
  // Clear() leaves the picture that the call with true put into memory, and the next call finds it
  // there even with false.
  DownloadImage::Instance()->Clear();
  Download("/a/photo", false);
  EXPECT_EQ(Widths(), std::vector{20});  // from memory
}

TEST_F(DownloadTest, ADetailedPhotoIsFetchedOnce) {
  constexpr int side = 1300;
  std::vector<uint32_t> noise(side * side);
  // Noise hardly compresses, which makes the file large for its size. The generator has its
  // default seed, so each run gets the same pixels.
  std::ranges::generate(noise, std::mt19937());
  // SDL uses the pixels where they are and doesn't copy them, so noise must live until the surface
  // is freed. A row takes 4 * side = 5200 bytes.
  SDL_Surface* photo =
      SDL_CreateRGBSurfaceWithFormatFrom(noise.data(), side, side, 32, 4 * side, SDL_PIXELFORMAT_XRGB8888);
  const std::string file = Files::PersistentFolder() + "/photo.jpg";
  ASSERT_EQ(IMG_SaveJPG(photo, file.c_str(), 90), 0);
  SDL_FreeSurface(photo);
  server.Serve("/photo", {.body = Files::Read(file)});
  for (int i = 0; i < 2; i++) {
    Download("/photo", false);
    EXPECT_EQ(Widths(), std::vector{side});
  }
  EXPECT_EQ(Asked(), 1u);
}

TEST_F(DownloadTest, WhatIsNoPicture) {
  DownloadImage::Instance();
  // Even without an address the callback runs, with an empty picture, so a caller doesn't wait in
  // vain.
  Download("", false);
  EXPECT_EQ(Widths(), std::vector{0});
  // A width of 15 is just too small, as 16 is accepted in the tests above. Such a picture is
  // treated like one that can't be read, and no file is kept.
  server.Serve("/dot", {.body = Png(15)});
  server.Serve("/text", {.body = "<html>"});
  for (const char* path : {"/dot", "/text", "/missing"}) {
    Download(path, true);
    EXPECT_EQ(Widths(), std::vector{0}) << path;
    EXPECT_FALSE(Files::Exists(DownloadImage::Instance()->GetPersistentFilePath(server.Url(path))));
  }
  server.Serve("/wide", {.body = Png(30)});
  // DownloadValid() leaves out the callback when there is no picture, so just the last of the
  // three counts.
  int valid = 0;
  for (const char* path : {"/dot", "/missing", "/wide"}) {
    DownloadImage::Instance()->DownloadValid(
        server.Url(path), [&](const Ref<Texture>&) { valid++; }, false);
  }
  game.Run(0.5);
  EXPECT_EQ(valid, 1);
}

TEST_F(DownloadTest, StrangersSendOnlyPhotosThatAreQuicklyUnpacked) {
  std::string scans;
  for (int i = 0; i < 60; i++) scans += "\xff\xda\0\x08\1\1\0\0\x3f\0\0"s;
  // The first 33 bytes of a PNG are its 8-byte signature and the 25-byte header chunk, so size and
  // format are known but no pixels follow.
  const std::string jpeg = Jpeg(30), begunPng = Png(30).substr(0, 33), endOfJpeg = "\xff\xd9";
  const std::string drawing = R"(<svg xmlns="http://www.w3.org/2000/svg" width="40" height="20"/>)";
  // A width of 0 means refused. The preview's 0x8f = 143 is 2 bytes of length plus a 141-byte
  // JPEG, whose side of 16 must not be mistaken for the picture's 30. Extra scans matter before
  // the end mark but not behind it. The marks put before a large picture must not hide its size.
  // The packed 100,000 bytes far exceed the 16 * (1 + 30 * 4) = 1936 that 30 by 16 pixels need at
  // four bytes each.
  const struct {
    std::string name, bytes;
    int width;
  } cases[] = {
      {"png", Png(30), 30},
      {"jpeg", jpeg, 30},
      {"with-a-preview", Jpeg(30, "\xff\xe1\0\x8f"s + Jpeg(16)), 30},
      {"with-a-film-behind-it", jpeg + scans, 30},
      {"with-many-scans", jpeg.substr(0, jpeg.size() - endOfJpeg.size()) + scans + endOfJpeg, 0},
      {"of-a-slow-kind", std::string(jpeg).replace(jpeg.find("\xff\xc0"), 2, "\xff\xc9"), 0},
      {"large", Jpeg(5000), 0},
      {"large-after-a-filling-byte", Jpeg(5000, "\xff"), 0},
      {"large-after-a-mark-without-length", Jpeg(5000, "\xff\xd0"), 0},
      {"large-png", Png(5000), 0},
      {"png-that-breaks-off", begunPng + "\0\0\0\0tEXt1234"s, 0},
      {"png-of-more-than-its-pixels", begunPng + Chunk("IDAT", Packed(std::string(100'000, '\0'))) + Chunk("IEND"), 0},
      {"drawing", drawing, 0},
      {"drawing-like-a-jpeg", "\xff\xd8" + drawing, 0},
      {"old-format", "P5 16 1 255 " + std::string(16, 'x'), 0},
  };
  for (const auto& [name, bytes, width] : cases) {
    server.Serve("/" + name, {.body = bytes});
    Download("/" + name, false);
    EXPECT_EQ(Widths(), std::vector{width}) << name;
  }
}

TEST_F(DownloadTest, NoAddressLeavesTheFolder) {
  const std::string folder = Files::PersistentFolder() + "/img/";
  for (const char* url : {"../../preferences.db", "..", "http://host/../../x", "/etc/passwd"}) {
    const std::string path = DownloadImage::Instance()->GetPersistentFilePath(url);
    ASSERT_TRUE(path.starts_with(folder)) << path;
    const std::string name = path.substr(folder.size());
    // The folder's prefix alone proves little, since a path ending in "/.." has it too. The rest
    // must be a single name.
    EXPECT_TRUE(name.find('/') == std::string::npos && name != "..") << path;
  }
}

TEST_F(DownloadTest, FilesGoAfterTwoWeeks) {
  const std::string file = Files::PersistentFolder() + "/img/old";
  DownloadImage::Instance()->Clear();
  // The moves add up: the file is still there after 14 days and gone after 16, although it was
  // written again in between.
  for (const int days : {14, 2}) {
    Files::Write(file, "x");
    game.MoveDate(TimeSpan::FromDays(days));
    game.Restart();
    DownloadImage::Instance();
    // Old files go in the first step after the instance is made, not in the call that makes it.
    game.Step();
    EXPECT_EQ(Files::Exists(file), days == 14);
  }
}

TEST_F(DownloadTest, Texts) {
  std::vector<std::string> texts;
  const auto take = [&](const std::string& text) { texts.push_back(text); };
  server.Serve("/table.csv", {.body = "version,14"});
  DownloadText::Instance()->Download(server.Url("/table.csv?a=1"), take, true);
  // The failure must show in the log by its path, but without the query, which may hold a token.
  // Unlike pictures, a text that fails doesn't reach its callback.
  DownloadText::Instance()->Download(server.Url("/missing?token=secret"), take);
  DownloadText::Instance()->Download("", take);
  game.ReadLog();
  game.Run(0.2);
  EXPECT_EQ(texts, std::vector<std::string>{"version,14"});
  EXPECT_EQ(server.Requests().size(), 2u);
  for (const LocalRequest& request : server.Requests()) {
    // Passing true adds the dtDay parameter to the request; without it the address goes out as
    // given.
    EXPECT_EQ(request.Parameter("dtDay").empty(), request.path != "/table.csv");
  }
  const std::string log = game.ReadLog();
  EXPECT_NE(log.find("/missing Failed to download text: "), std::string::npos) << log;
  EXPECT_EQ(log.find("secret"), std::string::npos);
}

TEST_F(DownloadTest, AnswersAreRememberedForHours) {
  const auto cache = WebCacher::Instance();
  cache->AddToCache("friends", "[]", 2);
  game.MoveDate(TimeSpan::FromHours(1));
  EXPECT_EQ(cache->GetCache("friends"), "[]");
  // The two hours are now full, and an entry is gone as soon as they are, not some time after.
  game.MoveDate(TimeSpan::FromHours(1));
  EXPECT_FALSE(cache->HasCache("friends"));
  EXPECT_EQ(cache->GetCache("friends"), "");
}

}  // namespace

/*
 * Delivers pictures by address, looking in memory first, then in the file cache, then on the web.
 * Download asks TryReadFromCache and starts the Fetch task unless that returns true. Fetch lets a
 * running download finish, looks in the cache again and only then sends its request. Textures are
 * passed on only if they are wide enough; others are destroyed here. A callback may run more than
 * once for one request, because an old file is handed out even though it does not count as fresh.
 */
#include "core/net/DownloadImage.h"

#include "core/helpers/QivStringLib.h"
#include "core/storage/QivPlayerPrefs.h"
#include "engine/net/Url.h"
#include "engine/net/WebRequest.h"
#include "engine/picture/Picture.h"
#include "engine/storage/Files.h"
#include "engine/world/Time.h"
#include "services/Services.h"
#include "services/web/WebServers.h"

namespace {

void DestroyTexture(const Ref<Texture>& texture) {
  if (texture) texture->DestroyNow();
}

// Addresses that differ in their query alone share one file.
std::string FileName(const std::string& url) {
  try {
    const Url parts(url);
    return Files::SafeName(parts.authority + parts.path);
  } catch (const std::invalid_argument& error) {
    QivLog::Error(std::string("Invalid Url: ") + error.what());
    // An address that cannot be parsed is used whole, so here the query does become part of the
    // file name.
    return Files::SafeName(url);
  }
}

// The added slash ends the site's name, so a longer host that merely begins the same way counts as
// Web.
Texture::From Sender(const std::string& url) {
  const bool isOwnSite = url.starts_with(Service<WebServers>::Get()->DataSite() + "/");
  return isOwnSite ? Texture::From::Game : Texture::From::Web;
}

// As it came: packed anew, a detailed photo would be larger than those that are read.
void WriteToCache(const std::string& file, const std::string& picture) {
  // A failed write costs only the cached copy; the picture in hand is still delivered.
  try {
    Files::Write(file, picture);
  } catch (const std::exception& error) {
    QivLog::Warn(std::string("Error when image caching: ") + error.what());
  }
}

}  // namespace

bool DownloadImage::IsValidTex2D(const Ref<Texture>& texture) { return texture && texture->Width() > 15; }

std::string DownloadImage::GetPersistentFilePath(const std::string& url) const {
  return Files::PersistentFolder() + "/" + FOLDER_NAME + "/" + FileName(url);
}

void DownloadImage::OnStarted() {
  const DateTime now = DateTime::Now();
  if (now - QivPlayerPrefs::GetDate(LAST_CLEAN, now) > TimeSpan::FromDays(MAX_DAYS)) Clear();
  // Must follow Clear, which deletes the folder itself and not just its contents.
  Files::MakeFolder(Files::PersistentFolder() + "/" + FOLDER_NAME);
}

// Pictures in memory stay and are still handed out.
void DownloadImage::Clear() {
  const std::string folder = Files::PersistentFolder() + "/" + FOLDER_NAME;
  if (Files::Exists(folder)) {
    QivLog::Warn("Deleting: " + folder);
    Files::Delete(folder);
  }
  // Set even if there was no folder, so the count of days starts again either way.
  QivPlayerPrefs::SetDate(LAST_CLEAN, DateTime::Now());
}

void DownloadImage::Download(const std::string& url, Downloaded downloaded, bool memory) {
  if (url.empty() || !downloaded) return downloaded(nullptr);
  if (!TryReadFromCache(url, downloaded, memory)) StartTask(Fetch(url, std::move(downloaded), memory));
}

void DownloadImage::DownloadValid(const std::string& url, Downloaded downloaded, bool memory) {
  // Captures copies, since it may be called long after DownloadValid has returned, and more than
  // once.
  const auto passOn = [url, downloaded](const Ref<Texture>& texture) {
    if (!texture) return;
    if (IsValidTex2D(texture)) return downloaded(texture);
    texture->DestroyNow();
    QivLog::Warn("Invalid photo downloaded: " + QivStringLib::RemoveParams(url));
  };
  Download(url, passOn, memory);
}

void DownloadImage::AddToMemory(const std::string& url, Ref<Texture> texture) {
  // The former texture is destroyed, not just forgotten, so nobody may go on using it once a new
  // one arrives for this address.
  DestroyTexture(memCache.Get(url));
  // Keyed by the whole address: two addresses that differ in their query have two entries here but
  // one file.
  memCache.Set(url, texture);
}

// True when nothing needs to be fetched.
bool DownloadImage::TryReadFromCache(const std::string& url, const Downloaded& downloaded, bool memory) {
  // A picture in memory counts as fresh whatever its age.
  if (const Ref<Texture> known = memCache.Get(url); IsValidTex2D(known)) {
    downloaded(known);
    return true;
  }
  Ref<Texture> texture;
  bool isFresh = false;
  try {
    const std::string file = GetPersistentFilePath(url);
    // A missing file is the normal case for a new address, so it returns without a warning.
    if (!Files::Exists(file)) return false;
    texture = Texture::Decode(Files::Read(file), file, Sender(url));
    isFresh = DateTime::UtcNow() - Files::LastWriteUtc(file) < TimeSpan::FromHours(MAX_CACHE_HOURS);
  } catch (const std::exception& error) {
    QivLog::Warn(std::string("Error when image caching: ") + error.what());
  }
  // Also reached after an exception, with the texture still none.
  if (!IsValidTex2D(texture)) {
    DestroyTexture(texture);
    return false;
  }
  if (memory) AddToMemory(url, texture);
  downloaded(texture);
  // A file written 100 hours ago gives true. One of 121 hours was handed out just the same but
  // gives false, so the caller goes on to the web.
  return isFresh;
}

Task<> DownloadImage::Fetch(std::string url, Downloaded downloaded, bool memory) {
  QivLog::Dbg("Downloading image file  at: " + QivStringLib::RemoveParams(url));
  // Waits for the download in progress, but no more than 10 seconds of game time; after that this
  // one starts alongside it.
  const double start = Time::Game();
  while (isDownloading && Time::Game() - start < MAX_WAIT_SEC) co_await NextFrame();
  // The download waited for may have been for the same picture.
  if (TryReadFromCache(url, downloaded, memory)) co_return;

  const WebRequest request({.url = url});
  isDownloading = true;
  co_await request;
  isDownloading = false;
  if (!request.IsSuccess()) {
    // Only error answers from a server are logged. Other failures stay quiet, but the callback
    // gets none in both cases.
    if (request.Result() == WebResult::HttpError) {
      QivLog::Error(QivStringLib::RemoveParams(url) + " Failed to download image: " + request.Error());
    }
    downloaded(nullptr);
    co_return;
  }
  const Ref<Texture> texture = Texture::Decode(request.Body(), QivStringLib::RemoveParams(url), Sender(url));
  // Checked before anything is stored, so an unusable answer reaches neither memory nor the file
  // cache.
  if (!IsValidTex2D(texture)) {
    DestroyTexture(texture);
    downloaded(nullptr);
    co_return;
  }
  if (memory) AddToMemory(url, texture);
  WriteToCache(GetPersistentFilePath(url), request.Body());
  downloaded(texture);
}

/*
 * Decides by the scheme alone whether an address opens, and starts the browser only in a window.
 */
#include "services/links/LocalLinks.h"

#include <stdexcept>

#include "engine/app/App.h"
#include "engine/app/Browser.h"

STAND_IN(Links, LocalLinks);

void LocalLinks::OpenUrl(const std::string& url) {
  Record("OpenUrl", url);
  // "mailto:someone" gives "mailto"; without a colon the whole text counts as the scheme.
  const std::string scheme = url.substr(0, url.find(':'));
  if (!schemes.contains(scheme)) throw std::runtime_error("No app opens " + scheme + " addresses.");
  if (App::HasWindow()) Browser::Open(url);
}

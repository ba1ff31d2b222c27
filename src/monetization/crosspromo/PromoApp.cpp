/*
 * Turns a listed app into one with complete picture addresses, and derives the short picture names
 * used in reports.
 */
#include "monetization/crosspromo/PromoApp.h"

#include "core/storage/QivJsonConvert.h"

PromoApp::PromoApp(const PromoApp& listed, const std::string& baseUrl) : PromoApp(listed) {
  // Plain joining without a separator: "b/" and "icon/1.png" give "b/icon/1.png". Applying this to
  // an already completed app would add the base twice.
  for (std::string& url : iconUrls) url = baseUrl + url;
  for (std::string& url : interstitialUrls) url = baseUrl + url;
  status = Status::NONE;
}

std::string PromoApp::ToString() const { return QivJsonConvert::Serialize(*this); }

std::string PromoApp::PictureName(const std::string& url, const std::string& folder) {
  const size_t found = url.rfind(folder);
  // The extra 1 skips the slash: for "x/portrait/a.png" the folder is found at 2, and 2 + 8 + 1 =
  // 11 leaves "a.png". The min keeps an address that ends with the folder from throwing; it yields
  // an empty name.
  return found == std::string::npos ? url : url.substr(std::min(found + folder.size() + 1, url.size()));
}

void PromoApp::Describe(Members<PromoApp>& members) {
  members("name", &PromoApp::name);
  members("description", &PromoApp::description);
  members("package", &PromoApp::package);
  members("iosId", &PromoApp::iosId);
  members("appsflyerIosId", &PromoApp::appsflyerIosId);
  members("amazonPackage", &PromoApp::amazonPackage);
  members("iosUrl", &PromoApp::iosUrl);
  members("codeName", &PromoApp::codeName);
  members("iconUrls", &PromoApp::iconUrls);
  members("interstitialUrls", &PromoApp::interstitialUrls);
  members("rankOrder", &PromoApp::rankOrder);
  members("weightage", &PromoApp::weightage);
  members("status", &PromoApp::status);
}

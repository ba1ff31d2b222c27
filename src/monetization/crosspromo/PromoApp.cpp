#include "monetization/crosspromo/PromoApp.h"

PromoApp::PromoApp(const PromoApp& listed, const std::string& baseUrl) : PromoApp(listed) {
  for (std::string& url : iconUrls) url = baseUrl + url;
  for (std::string& url : interstitialUrls) url = baseUrl + url;
  status = Status::NONE;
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

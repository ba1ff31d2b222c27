#pragma once

// Another app of the maker that the game may advertise.
struct PromoApp {
  enum class Status { NONE = 0, NOT_INSTALLED = 1, INSTALLED = 2 };

  PromoApp() = default;
  // With whole addresses: `baseUrl` before the path of each picture.
  PromoApp(const PromoApp& listed, const std::string& baseUrl);

  std::string name;
  std::string description;
  std::string package;
  std::string iosId;
  std::string appsflyerIosId;
  std::string amazonPackage;
  std::string iosUrl;
  std::string codeName;
  List<std::string> iconUrls;
  List<std::string> interstitialUrls;
  int rankOrder = 0;
  int weightage = 0;
  Status status = Status::NONE;

  std::string getAppName() const { return codeName.empty() ? name : codeName; }
  std::string ToString() const;
  // What reports call a picture: the rest of its address behind that folder, or all of it.
  static std::string PictureName(const std::string& url, const std::string& folder);

  static void Describe(Members<PromoApp>& members);
};

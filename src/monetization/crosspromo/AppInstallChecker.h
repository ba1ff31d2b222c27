#pragma once

#include "core/QivSingleton.h"
#include "monetization/crosspromo/PromoApp.h"

class Texture;

// Chooses which of the maker's other apps is advertised, among those that the device lacks, and which of its pictures.
class AppInstallChecker : public QivSingleton<AppInstallChecker> {
 public:
  using App = Shared<PromoApp>;
  static constexpr const char* PP_KEY = "AppInstallChecker.ViewCount";

  List<App> canPromote;  // with whole addresses of their pictures
  bool AllChecked = false;

  void Init() override;
  void Save() override;
  void AppIsQuiting() override;

  // The same one until a picture was seen; none when there is nothing to advertise.
  App GetAppToPromote();
  // The first of those that were seen least; empty for an empty list.
  std::string GetLowestViewed(const List<std::string>& urls) const;
  void Viewed(const std::string& url);
  int32_t GetViewCount(const std::string& url) const { return viewCount.Get(url); }
  // Puts a picture on the device, so that it shows at once when it is needed.
  static void CacheOnFile(const std::string& url);

  static List<App> toPromote();
  static bool IsValidApp(const App& app) { return app && !GetPackage(*app).empty(); }
  // In the store that the game came from.
  static const std::string& GetPackage(const PromoApp& app);
  static void Check(PromoApp& app);
  void UpdatePromoApps();

 private:
  void OnStarted() override;
  void OnFrame() override;
  bool CanPromoteContains(const PromoApp& app) const;
  void AddtoCanPromote(const PromoApp& app);
  App CalculateNextAppToPromote() const;
  App CacheApp(const App& app) const;
  static void CacheOnly(Ref<Texture> picture);

  Dictionary<std::string, int32_t> viewCount;  // by address
  App toPromoteNext;
};

// An iPhone tells nothing about a bundle; apps are found there by their schemes. Nothing in the game asks it yet.
class iOSPackageChecker {
 public:
  static bool CheckIfAppInstalled(const std::string& /*bundleId*/) { return false; }
};

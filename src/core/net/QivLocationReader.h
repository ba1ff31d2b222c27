#pragma once

#include "core/QivSingleton.h"

struct ViewerData;

// Keeps the player's country as the backend has last seen it.
class QivLocationReader : public QivSingleton<QivLocationReader> {
 public:
  static inline Static<Event<>> OnCountryUpdate;

  std::string CountryCodeISO2() const;
  std::string CountryName() const;

  void Init() override;
  void LocationFetched(Shared<ViewerData> data);

 private:
  static constexpr const char* PP_LOCATION_DATA = "QivLocationReader.PP_LOCATION_DATA";

  Shared<ViewerData> viewerData;
};

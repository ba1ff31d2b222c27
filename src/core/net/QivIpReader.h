#pragma once

#include "core/QivSingleton.h"

// Asks a public service for the country and region of the device's address, at most once in 15 days. Nothing in the
// game asks it yet.
class QivIpReader : public QivSingleton<QivIpReader> {
 public:
  struct Response {
    std::string country_name;
    std::string country_code;  // two letters
    std::string region_name;
    static void Describe(Members<Response>& members);
    bool IsSuccess() const { return !country_code.empty(); }
    std::string ToString() const { return country_name + " : " + country_code + " : " + region_name; }
  };

  static inline Static<Event<>> OnCountryUpdate;

  // All three are empty until the country is known.
  std::string CountryCodeISO2() const { return Known().country_code; }
  std::string CountryName() const { return Known().country_name; }
  std::string RegionName() const { return Known().region_name; }

  void Init() override;
  void RefreshPause() override;
  // After so many seconds, when it is time to ask again.
  void StartFetching(float delay);

 private:
  Response Known() const { return result && result->IsSuccess() ? *result : Response(); }
  Task<> Fetch(float delay);

  static constexpr const char* URL = "/json?fields=country_name,country_code,region_name";
  static constexpr int CLIENT_TIMEOUT = 15;
  static constexpr const char* EVENT_FETCH_IP = "QivIpReader.EVENT_FETCH_IP";
  static constexpr const char* PP_RESULT_KEY = "QivIpReader.PP_RESULT_KEY";

  Shared<Response> result;
  TaskHandle cor;
};

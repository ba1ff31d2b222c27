/*
 * Holds one viewer record, read back from the preferences at start and replaced when
 * LocationFetched brings newer data; either way OnCountryUpdate tells the listeners, and without a
 * record both getters return empty texts.
 */
#include "core/net/QivLocationReader.h"

#include "core/ViewerData.h"
#include "core/storage/QivJsonConvert.h"

void ViewerData::Describe(Members<ViewerData>& members) {
  members("Country", &ViewerData::Country);
  members("CountryName", &ViewerData::CountryName);
  members("IsDesktop", &ViewerData::IsDesktop);
}

std::string QivLocationReader::CountryCodeISO2() const { return viewerData ? viewerData->Country : std::string(); }
std::string QivLocationReader::CountryName() const { return viewerData ? viewerData->CountryName : std::string(); }

void QivLocationReader::Init() {
  QivSingleton::Init();
  viewerData = QivJsonConvert::DeserializeObscuredPrefs<Shared<ViewerData>>(PP_LOCATION_DATA);
  if (viewerData) OnCountryUpdate->Raise();
}

void QivLocationReader::LocationFetched(Shared<ViewerData> data) {
  // A missing answer leaves the earlier record in force and raises nothing.
  if (!data) return;
  viewerData = std::move(data);
  QivJsonConvert::SerializeObscuredPrefs(PP_LOCATION_DATA, viewerData);
  OnCountryUpdate->Raise();
}

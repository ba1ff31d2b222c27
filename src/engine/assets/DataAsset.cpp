/*
 * Turns .data.json files into records of the class they name. Registrations fill the list in
 * Types(), and LoadData picks from it by "type", then reads the other entries into a new object.
 * AssetScope resolves the references met on the way.
 */
#include "engine/assets/DataAsset.h"

#include "engine/assets/AssetStore.h"

namespace engine {
namespace {

std::vector<DataAssetType>& Types() {
  // Being inside the function, the list exists as soon as the first registration asks for it,
  // whichever file's statics start first.
  static std::vector<DataAssetType> types;
  return types;
}

Object* LoadData(const AssetFile& file) {
  const Json record = file.AsJson();
  const Json* named = record.Find("type");
  if (!named) throw ReadError("the record's \"type\" is missing");
  const DataAssetType* type = DataAssetType::Find(named->AsText());
  if (!type) throw ReadError("there is no record class \"" + named->AsText() + "\"");
  // Frees the half-read record when a member or OnRead throws.
  std::unique_ptr<DataAsset> asset(type->make());
  AssetScope scope;
  for (const auto& [member, value] : record.Entries()) {
    if (&value != named) type->info().ReadMember(dynamic_cast<void*>(asset.get()), member, value, scope);
  }
  asset->OnRead();
  return asset.release();
}

const struct Data {
  Data() { AssetKind::Register({&typeid(DataAsset), {".data.json"}, LoadData, true}); }
} data;

}  // namespace

Object* AssetScope::Find(const std::string& reference, bool (*fits)(Object*), const std::type_info& wanted) {
  if (reference.starts_with('@')) {
    if (Object* asset = AssetStore::Get().FindNamed(reference.substr(1), {wanted, fits})) return asset;
  }
  throw ReadError("there is no " + TypeName(wanted) + " \"" + reference + "\"");
}

void DataAssetType::Register(DataAssetType type) { Types().push_back(std::move(type)); }

const DataAssetType* DataAssetType::Find(const std::string& name) {
  const auto found = std::ranges::find(Types(), name, &DataAssetType::name);
  // The pointer holds only until the next Register, which may move the list's items.
  return found == Types().end() ? nullptr : &*found;
}

}  // namespace engine

#pragma once

#include "engine/assets/Asset.h"
#include "engine/records/Members.h"

// A record that content brings and that everyone shares:
//   class GiftTable : public DataAsset {
//    public:
//     static void Describe(Members<GiftTable>& members);
//     List<Gift> gifts;
//   };
//   DATA_ASSET(GiftTable) { members("gifts", &GiftTable::gifts); }
// Its file ends in .data.json and names the class first: {"type": "GiftTable", "gifts": [...]}.
class DataAsset : public Asset {
 public:
  // Once all its members are there; throws ReadError when they don't fit together.
  virtual void OnRead() {}
};

namespace engine {

// Records refer to other assets only.
class AssetScope : public ReadScope {
 public:
  bool IsStrict() const override { return true; }
  Object* Find(const std::string& reference, bool (*fits)(Object*), const std::type_info& wanted) override;
};

struct DataAssetType {
  std::string name;
  const TypeInfo& (*info)();
  DataAsset* (*make)();

  static void Register(DataAssetType type);
  static const DataAssetType* Find(const std::string& name);
};

template <class T>
struct DataAssetRegistration {
  DataAssetRegistration() {
    DataAssetType::Register(
        {TypeName(typeid(T)), []() -> const TypeInfo& { return TypeOf<T>(); }, []() -> DataAsset* { return new T; }});
  }
};

}  // namespace engine

#define DATA_ASSET(Type)                                                                            \
  static const engine::DataAssetRegistration<Type> ENGINE_JOIN(dataAssetRegistration, __COUNTER__); \
  void Type::Describe([[maybe_unused]] Members<Type>& members)

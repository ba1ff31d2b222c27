/*
 * Unpacks the receipt of a delivered product into an order id and, for Google's store, the signed
 * text with its signature. The constructor parses the outer record and then either takes the id
 * straight from it or lets ReadPayload open the two further layers of JSON text inside.
 */
#include "monetization/store/TransactionHolder.h"

#include <stdexcept>

#include "devtools/QivTesterTool.h"
#include "engine/base/Crypto.h"
#include "engine/records/Json.h"
#include "monetization/store/QivBillingSettings.h"

namespace {

const Json& Part(const Json& receipt, const char* name) {
  const Json* part = receipt.Find(name);
  if (!part) throw std::runtime_error(std::string("The store's receipt lacks ") + name + ".");
  return *part;
}

}  // namespace

// ProductId is read through the member, as the parameter has been moved from by then. This needs
// Product to be declared before ProductId.
TransactionHolder::TransactionHolder(Shared<StoreProduct> product, PurchaseProcessingResult result, bool isAmazon)
    : Product(std::move(product)), Result(result), ProductId(Product->storeSpecificId) {
  const Json receipt = Json::Parse(Product->receipt);
  if (!receipt.IsObject()) throw std::runtime_error("The store's receipt is no record.");
  // The receipt itself holds the token and the signature, which no log may show.
  if (QivTesterTool::IsDebugOnForTester()) QivLog::Warn(std::string(BoolText(isAmazon)) + "---" + ProductId);
  if (isAmazon) {
    const Json* id = receipt.Find("TransactionID");
    if (id && !id->IsNull()) OrderId = id->AsText();
  } else {
    ReadPayload(receipt);
  }
}

void TransactionHolder::ReadPayload(const Json& receipt) {
  Part(receipt, "Store");
  const Json payload = Json::Parse(Part(receipt, "Payload").AsText());
  json = Part(payload, "json").AsText();
  signature = Part(payload, "signature").AsText();
  const std::string& publicKey = QivBillingSettings::Instance()->googlePublicKey;
  // The signature belongs to the exact text, so it is checked against json before that is parsed.
  if (!publicKey.empty() && !Crypto::IsSigned(json, signature, publicKey)) {
    throw std::runtime_error("The store has not signed this receipt.");
  }
  const Json purchase = Json::Parse(json);
  Part(purchase, "purchaseToken");
  // The key must be there, but its value may be null, which leaves OrderId empty.
  const Json& id = Part(purchase, "orderId");
  if (!id.IsNull()) OrderId = id.AsText();
}

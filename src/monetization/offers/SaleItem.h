#pragma once

#include <optional>

#include "core/QivUpdateManager.h"
#include "economy/shop/DailySale.h"
#include "ui/texts/QivText.h"

// The badge with the percents that a product has on top. It is there only while a sale runs.
class SaleItem : public Component {
 public:
  static void Describe(Members<SaleItem>& members);

  Ref<QivText> text;  // none is the one below

  void SetSale(int percent);
  static bool CheckVisibility(int percent);

 private:
  void SetTextVal(float value);
  void RefreshCounter(int start, int end);
  static float GetTime(int start, int end);

  int oldValue = 0;
  std::optional<int> tweenId;
};

// The line below the shop that names the running sale and the time that is left.
class SaleFooter : public QivUpdater {
 public:
  static void Describe(Members<SaleFooter>& members);
  SaleFooter() { SetUpdateConfig(1, false); }

  static std::string GetInAppSaleMessage(const DailySale::Sale& sale);

 protected:
  void OnCreated() override;
  void QivUpdate() override;

 private:
  Ref<QivText> saleFooterText;
};

// The time that is left of the running sale, or nothing.
class SaleRemainingTimeText : public QivText {
 public:
  static void Describe(Members<SaleRemainingTimeText>& members);

 private:
  void OnFrame() override;
};

#pragma once

#include "core/QivSingleton.h"
#include "core/helpers/QivStack.h"

class Canvas;

// Where a canvas stands among all others.
struct SortOrder {
  std::string sortingLayer;
  int sortingOrder = 0;
};

class IBlockableCanvas {
 public:
  virtual ~IBlockableCanvas() = default;
  virtual void DeActive() = 0;
  virtual void Active() = 0;
  virtual SortOrder GetOrder() const = 0;
  virtual void SetOrder(const SortOrder& val) = 0;
  virtual bool IsBlockable() const = 0;
};

// A screen that takes all touches while it is the topmost one.
class QivBlockableCanvas : public Component, public IBlockableCanvas {
 public:
  static void Describe(Members<QivBlockableCanvas>& members);

  virtual void Show();
  virtual void Hide();

  void DeActive() override;
  void Active() override;
  SortOrder GetOrder() const override;
  void SetOrder(const SortOrder& val) override;
  bool IsBlockable() const override { return true; }

 private:
  void OnCreated() override;

  Ref<Canvas> myCanvas;
};

// Lifts each canvas that is shown above all others, and puts it back when it hides.
class QivBlockableCanvasManager : public QivSingleton<QivBlockableCanvasManager> {
 public:
  static constexpr const char* LAYER_NAME = "QivBlockableCanvas";

  void Add(const Ref<IBlockableCanvas>& obj);
  void Remove(const Ref<IBlockableCanvas>& obj);

 private:
  struct Lifted {
    Ref<IBlockableCanvas> canvas;
    SortOrder before;
  };
  List<Lifted>::iterator FindLifted(const Ref<IBlockableCanvas>& obj);

  QivStack<Ref<IBlockableCanvas>> canvasList;
  List<Lifted> prevOrder;
  int index = 0;  // only grows
};

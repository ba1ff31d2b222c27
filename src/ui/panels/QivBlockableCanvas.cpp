/*
 * Keeps a stack of shown canvases in which the topmost takes the touches. Show hands the canvas to
 * the shared manager, which switches off the one on top, remembers the newcomer's own sort order
 * and gives it a higher number in a common layer. Hide goes the other way: the old order comes
 * back and the canvas now on top gets its touches again.
 */
#include "ui/panels/QivBlockableCanvas.h"

#include "engine/ui/Canvas.h"

COMPONENT(QivBlockableCanvas, Component) { OPERATIONS(Show, Hide); }

void QivBlockableCanvas::OnCreated() { myCanvas = gameObject->Get<Canvas>(); }

void QivBlockableCanvas::Show() { QivBlockableCanvasManager::Instance()->Add(this); }

void QivBlockableCanvas::Hide() {
  if (QivBlockableCanvasManager::HasInstance()) QivBlockableCanvasManager::Instance()->Remove(this);
}

void QivBlockableCanvas::Active() { myCanvas->catchesTouches = true; }
void QivBlockableCanvas::DeActive() { myCanvas->catchesTouches = false; }
SortOrder QivBlockableCanvas::GetOrder() const { return {myCanvas->sortingLayer, myCanvas->order}; }

void QivBlockableCanvas::SetOrder(const SortOrder& val) {
  myCanvas->sortingLayer = val.sortingLayer;
  myCanvas->order = val.sortingOrder;
}

List<QivBlockableCanvasManager::Lifted>::iterator QivBlockableCanvasManager::FindLifted(
    const Ref<IBlockableCanvas>& obj) {
  return std::find_if(prevOrder.begin(), prevOrder.end(), [&](const Lifted& one) { return one.canvas == obj; });
}

void QivBlockableCanvasManager::Add(const Ref<IBlockableCanvas>& obj) {
  if (const auto top = canvasList.Peek(); top && obj->IsBlockable()) top->DeActive();
  // Showing a canvas twice moves it to the top instead of stacking it twice.
  canvasList.Remove(obj);
  // Saved only at the first lift; a second Show would otherwise record the lifted order as the
  // original one.
  if (FindLifted(obj) == prevOrder.end()) prevOrder.push_back({obj, obj->GetOrder()});
  obj->SetOrder({LAYER_NAME, ++index});
  canvasList.Push(obj);
  obj->Active();
}

void QivBlockableCanvasManager::Remove(const Ref<IBlockableCanvas>& obj) {
  obj->DeActive();
  if (const auto lifted = FindLifted(obj); lifted != prevOrder.end()) {
    obj->SetOrder(lifted->before);
    prevOrder.erase(lifted);
  }
  canvasList.Remove(obj);
  // Must follow the removal, or a canvas hidden from the top would find itself here and take
  // touches again.
  if (const auto top = canvasList.Peek(); top && obj->IsBlockable()) top->Active();
}

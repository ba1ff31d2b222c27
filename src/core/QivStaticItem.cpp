#include "core/QivStaticItem.h"

void QivStaticManager::Register(IQivStatic& item) {
  arr->push_back(&item);
  item.Init();
}

// By index, because an item may make another one, which then hears of it too.
void QivStaticManager::TellAll(void (IQivStatic::*operation)()) {
  for (size_t i = 0; i < arr->size(); i++) ((*arr)[i]->*operation)();
}

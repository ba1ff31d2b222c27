#pragma once

#include "core/QivSingleton.h"

// Starts the suite of outside services, one service every half second, and then removes itself.
class QivFireInitializer : public QivSingleton<QivFireInitializer> {
 public:
  Event<> onQivFireInitialized;

  void Init() override;

 private:
  Task<> CheckDependencies();
  static Task<> StartServices(Ref<QivFireInitializer> self);

  static constexpr double DELAY = 0.5;
};

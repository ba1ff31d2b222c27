#pragma once

#include "ui/buttons/QivButtonBase.h"

// The button beside the picture of a recording.
class QivIosRecordingImage : public QivButtonInteractable {
 public:
  static void Describe(Members<QivIosRecordingImage>& members);
};

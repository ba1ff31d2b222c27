/*
 * Registers a button type that adds no fields or behaviour of its own.
 */
#include "ui/images/QivIosRecordingImage.h"

COMPONENT(QivIosRecordingImage, QivButtonInteractable) {}

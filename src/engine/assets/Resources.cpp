#include "engine/assets/Resources.h"

#include "engine/assets/Template.h"

void Resources::FreeUnused() { engine::ForgetParsedFiles(); }

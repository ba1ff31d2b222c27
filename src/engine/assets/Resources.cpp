/*
 * Clears the parsed templates and has Texture forget its copies.
 */
#include "engine/assets/Resources.h"

#include "engine/assets/Template.h"
#include "engine/picture/Picture.h"

void Resources::FreeUnused() {
  engine::ForgetParsedFiles();
  Texture::ForgetCopies();
}

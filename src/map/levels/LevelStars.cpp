/*
 * Turns on the first stars in the list; it turns none off.
 */
#include "map/levels/LevelStars.h"

#include "engine/world/GameObject.h"

COMPONENT(LevelStars, Component) { FIELDS(stars); }

void LevelStars::SetStars(int star) {
  for (int i = 0; i < std::min(star, stars.Count()); i++) stars[i]->SetActive(true);
}

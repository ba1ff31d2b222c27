/*
 * Moves the same sprites in two benchmarks, once through game objects, a camera and the screen
 * picture, once through direct SDL calls on a software renderer. Both take their pixels from Ball
 * and their positions from PlaceOf, so a difference in time comes from the way of drawing.
 * Argument 1 turns the sprites as well.
 */
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <cmath>

#include "engine/app/App.h"
#include "engine/picture/Camera.h"
#include "engine/picture/ScreenPicture.h"
#include "engine/picture/SpriteRenderer.h"

// The same 1,500 pictures from 20 textures, all of them moving, drawn by the game's painter and by plain calls.
namespace {

constexpr int width = 720, height = 1280, side = 128, textures = 20, sprites = 1500;

// Alpha comes from the distance to a circle of radius 64: the centre has edge 64 and is opaque,
// the corner (0, 0) has about -26.5 and is clear, and the last pixel before the rim fades. Red is
// number * 12, at most 228 for 20 textures, so it fits a byte.
std::vector<uint8_t> Ball(int number) {
  std::vector<uint8_t> pixels;
  for (int y = 0; y < side; y++) {
    for (int x = 0; x < side; x++) {
      const float edge = side / 2.0f - std::hypot(x - side / 2.0f, y - side / 2.0f);
      const auto color = static_cast<uint8_t>(number * 12);
      pixels.insert(pixels.end(), {color, 128, static_cast<uint8_t>(255 - color),
                                   static_cast<uint8_t>(std::clamp(edge, 0.0f, 1.0f) * 255)});
    }
  }
  return pixels;
}

struct Place {
  float x, y, turn;
};

// Gives the centre in pixels from the top left. The moduli are the screen less 64, the drawn size,
// so an unturned sprite stays inside. Sprite 100 at frame 5 gets x = 3705 % 656 + 32 = 457 and y =
// 9100 % 1216 + 32 = 620.
Place PlaceOf(int sprite, int frame, bool turned) {
  return {static_cast<float>((sprite * 37 + frame) % 656) + 32, static_cast<float>(sprite * 91 % 1216) + 32,
          turned ? static_cast<float>(sprite * 7 % 360) : 0};
}

void Painter(benchmark::State& state) {
  App::Start({.width = width, .height = height});
  GameObject* camera = GameObject::Create("Camera");
  camera->Add<Camera>()->orthographicSize = height / 200.0f;
  std::vector<Sprite*> pictures;
  for (int i = 0; i < textures; i++) pictures.push_back(Sprite::Whole(new Texture(side, side, Ball(i))));
  std::vector<GameObject*> objects;
  for (int i = 0; i < sprites; i++) {
    objects.push_back(GameObject::Create("Ball"));
    objects.back()->Add<SpriteRenderer>()->sprite = pictures[i % textures];
    objects.back()->SetLocalScale(0.5f);
  }
  int frame = 0;
  for (auto _ : state) {
    frame++;
    for (int i = 0; i < sprites; i++) {
      const Place place = PlaceOf(i, frame, state.range(0));
      // From pixels with y down to units of 100 pixels with y up around the centre: (32, 32)
      // becomes (-3.28, 6.08).
      objects[i]->SetLocalPosition({(place.x - width / 2.0f) / 100, (height / 2.0f - place.y) / 100, 0});
      // SDL turns clockwise for positive angles, hence the minus here.
      objects[i]->SetLocalEuler({0, 0, -place.turn});
    }
    engine::ScreenPicture::Get().Refresh();
  }
  App::Quit();
}

void PlainCalls(benchmark::State& state) {
  SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "1");
  SDL_Surface* picture = SDL_CreateRGBSurfaceWithFormat(0, width, height, 32, SDL_PIXELFORMAT_ARGB8888);
  SDL_Renderer* renderer = SDL_CreateSoftwareRenderer(picture);
  std::vector<SDL_Texture*> pictures;
  for (int i = 0; i < textures; i++) {
    pictures.push_back(SDL_CreateTexture(renderer, SDL_PIXELFORMAT_ABGR8888, SDL_TEXTUREACCESS_STATIC, side, side));
    SDL_UpdateTexture(pictures.back(), nullptr, Ball(i).data(), side * 4);
    SDL_SetTextureBlendMode(pictures.back(), SDL_BLENDMODE_BLEND);
  }
  int frame = 0;
  for (auto _ : state) {
    frame++;
    SDL_SetRenderDrawColor(renderer, 0, 0, 0, 255);
    SDL_RenderClear(renderer);
    for (int i = 0; i < sprites; i++) {
      const Place place = PlaceOf(i, frame, state.range(0));
      const SDL_FRect to{place.x - side / 4.0f, place.y - side / 4.0f, side / 2.0f, side / 2.0f};
      if (state.range(0)) {
        SDL_RenderCopyExF(renderer, pictures[i % textures], nullptr, &to, place.turn, nullptr, SDL_FLIP_NONE);
      } else {
        SDL_RenderCopyF(renderer, pictures[i % textures], nullptr, &to);
      }
    }
    SDL_RenderPresent(renderer);
  }
  // This also frees the renderer's textures. The surface goes last because the renderer draws into
  // it.
  SDL_DestroyRenderer(renderer);
  SDL_FreeSurface(picture);
}

BENCHMARK(Painter)->ArgName("turned")->Arg(0)->Arg(1)->MeasureProcessCPUTime()->UseRealTime()->Unit(
    benchmark::kMillisecond);
BENCHMARK(PlainCalls)->ArgName("turned")->Arg(0)->Arg(1)->Unit(benchmark::kMillisecond);

}  // namespace

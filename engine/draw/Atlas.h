#pragma once

#include <SDL.h>

#include <cstddef>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Picture.h"

namespace Engine {

// The graphics driver keeps memory until the process ends, and takes some of it while it draws. Stands around whatever
// may reach it, so that the leak checker looks away.
class DriverCall {
 public:
  DriverCall();
  ~DriverCall();
  DriverCall(const DriverCall&) = delete;
  DriverCall& operator=(const DriverCall&) = delete;
};

// Null, and a line in the log, when the graphics processor can't hold it.
SDL_Texture* NewTexture(SDL_Renderer* renderer, int width, int height);
void Upload(SDL_Texture* texture, int x, int y, Picture picture);

// A picture in the graphics memory, alone or among others.
struct Painted {
  SDL_Texture* texture = nullptr;
  Rectangle texels;  // where it lies, from 0 to 1
  float width = 0;   // in texels
  float height = 0;
  bool hasRim = false;  // of empty texels
};

// Many small pictures on few large textures, so that a whole screen is drawn at one go.
class Atlas {
 public:
  explicit Atlas(SDL_Renderer* renderer) : _renderer(renderer) {}

  Painted Add(const Picture& picture);
  bool Overfull() const { return _pages.size() > _enough; }
  // Forgets all pictures. From now on as many textures are enough as there are, or only as many as were before.
  void Clear(bool needsAll);

  static constexpr int PageSize = 2048;
  static constexpr int LargestPicture = 1000;

 private:
  struct Shelf {
    int top;
    int height;
    int right;
  };
  struct Page {
    SDL_Texture* texture;
    std::vector<Shelf> shelves;
  };
  bool Place(Page& page, int width, int height, SDL_Point& place) const;

  SDL_Renderer* _renderer;
  std::vector<Page> _pages;
  std::size_t _enough = 4;
};

}  // namespace Engine

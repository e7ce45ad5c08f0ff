#pragma once

struct SDL_Renderer;

/// The graphics device, for engine/draw only. Nothing before Renderer::start and after Renderer::stop.
namespace Device {
SDL_Renderer* renderer();
int generation();  // another number after every start: textures go with their device
}

#pragma once
#include <string>

typedef struct _cairo cairo_t;

namespace art {

/// Signs of our own, for what the icon set lacks: each fills a box from 0 to 100 on an empty ground.
using Sign = void (*)(cairo_t*);
Sign ownSign(const std::string& name);  // none when the icon set has to know it

}  // namespace art

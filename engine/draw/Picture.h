#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/base/Scope.h"

class Texture;  // pixels on the graphics side; known to engine/draw only

struct Caps {
    float left = 0, top = 0, right = 0, bottom = 0;
    bool any() const { return left || top || right || bottom; }
};

/// A picture as code knows it: a place in a sheet or a file of its own. Its size is known at once; its pixels may
/// still be on their way, until then nothing of it is drawn. Whoever shows it keeps its texture alive.
class Picture {
public:
    Size size;  // points, as painted, before trimming
    Caps caps;  // nine-slice borders, from its sheet
    std::shared_ptr<Texture> texture;
    Rect pixels;        // visible part in the texture, y down
    Vec2 offset;        // of that part in the whole picture, from the upper left, y down
    float density = 1;  // pixels per point
};
using PicturePtr = std::shared_ptr<const Picture>;

/// "#sheet/frame.png" is a frame of a sheet, everything else a file (which may be packed into a sheet of its folder).
/// A missing picture is a null pointer. Sheets come with the first picture that somebody asks for and go with the last
/// one that somebody shows.
namespace Pictures {
PicturePtr find(std::string_view path);
bool exists(std::string_view path);

/// "allPlist/<name>.plist" or just the name. Keeps a sheet that is needed again and again, until it is removed; who shows
/// a picture of it then keeps it all the same. False when there is no such sheet. Adding twice is harmless.
bool addSheet(std::string_view path);
void removeSheet(std::string_view path);
bool hasSheet(std::string_view path);  // it is loaded

/// Pixels of a whole texture file, decoded on a worker; `done(ok)` on the game thread.
void load(Scope& scope, std::string path, std::function<void(bool ok)> done);
/// Starts its pixels off before it is first drawn.
void prefetch(const Picture& picture);
bool isReady(const Picture& picture);
/// Calls `done` of what has arrived; the frame loop does it.
void deliver();
/// How often a texture file is in use beyond the cache itself; 0 when only cached or unknown.
int users(std::string_view path);
void forget(std::string_view path);
/// The files have changed: what is asked for from now on is read anew.
void forgetAll();
double cachedMegabytes();

/// Every picture asked for and not found since the last call, sorted, and broken lines of sheets as "file:line"; the
/// tests over all windows read it.
std::vector<std::string> takeMissing();
}  // namespace Pictures

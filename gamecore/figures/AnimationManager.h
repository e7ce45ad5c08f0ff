#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/draw/Picture.h"
#include "engine/node/Node.h"
#include "gamecore/figures/FigureDef.h"

class AnimationView;

/// The one place where the sheets of animations are loaded, shared and freed, and the one-call ways to play them.
namespace AnimationManager {

inline constexpr std::string_view TYPE_EFFECT = "effect/", TYPE_PLAYER = "scene/player/",
                                  TYPE_MONSTER = "scene/monster/", TYPE_NPC = "scene/npc/",
                                  TYPE_OTHERS = "scene/othersEle/", TYPE_COLLECT = "scene/collect/";
inline constexpr std::string_view ACTION_STAND = "stand", ACTION_WALK = "walk", ACTION_RUN = "run",
                                  ACTION_ATTACK = "attack", ACTION_MAGIC = "magic", ACTION_HURT = "hurt",
                                  ACTION_DEAD = "dead";

void init();

/// The sheets of one figure while somebody shows them. Loading goes on in the background.
struct Sheets {
    std::vector<PicturePtr> pictures;  // by sheet number; empty until all of them are there
    bool ready() const { return !pictures.empty(); }
};
using SheetsPtr = std::shared_ptr<const Sheets>;
/// Keep the result as long as the figure is shown; the last user's leaving makes it a candidate for freeing.
SheetsPtr use(const std::string& key, const FigureDef& def);
/// Loads ahead of time: the player's own look, the people near the start.
void preload(std::string_view folder, std::string_view id);
bool hasResource(std::string_view folder, std::string_view id);
void freeResource();  // one tick of freeing
/// Megabytes of pictures at which freeing begins, and at which it ends.
void setMemoryLimits(double begin, double end);
double shownMegabytes();  // of all figures and effects that somebody shows, also while they are on their way

struct Effect {
    std::string id, action;  // no action: the id again
    Vec2 at{};
    bool loop = true;  // once: the view goes when it has played
    int direction = 4;
    int z = 0;
    bool blend = false;  // adds its light to what lies behind
    bool soft = false;   // covers a little, too: it keeps its colour on bright ground, and whoever stands in it is seen
    float speed = 1;
    std::function<void()> onEnd;
};
/// An effect that is not on the device yet plays "skillreplace" instead. Nothing without a parent.
AnimationView* showEffect(Node* parent, Effect effect);
/// Flies from one point to another, turned towards its target.
AnimationView* showBullet(Node* parent, std::string_view id, Vec2 from, Vec2 to, float seconds,
                          std::function<void()> onArrive);

/// Words and numbers over a fight.
struct Hurt {
    enum class Kind { Dealt, Taken, Heal, Miss, Companion };  // the last one: what she deals or takes
    Kind kind = Kind::Dealt;
    int64_t value = 0;
    int multiple = 1;       // of a critical hit
    int direction = 0;      // it flies that way
    int count = 1;          // hits of the same blow: they spread
    bool isRising = false;  // straight up, whatever the blow
    float way = 1;          // part of the full flight
    float size = 1;
};
void showHurtEffect(Node* parent, Vec2 at, const Hurt& hurt);
void showSkillWordEffect(Node* parent, std::string_view name, Vec2 at);

}  // namespace AnimationManager

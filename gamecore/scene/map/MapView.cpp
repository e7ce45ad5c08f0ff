#include "gamecore/scene/map/MapView.h"

#include <algorithm>
#include <array>
#include <map>
#include <sstream>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/draw/Painter.h"
#include "engine/files/Files.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Impact.h"
#include "gamecore/scene/map/Border.h"
#include "gamecore/scene/map/Smoke.h"
#include "gamecore/scene/map/Weather.h"

static constexpr float kSliceWidth = MapRecord::MAP_SLICE_WIDTH, kSliceHeight = MapRecord::MAP_SLICE_HEIGHT;

/// So far the view goes beyond the edges of the map, in points of the screen, but for the upper one: who stands there is
/// not under the panels.
static constexpr Vec2 kBeyond{300, 80};

/// A hero takes about the same part of every screen, large enough to be read at arm's length. Tiles and slices keep
/// whole pixels at this measure.
float MapView::nearness() {
    constexpr float kSmall = 680, kNear = 1.2f;
    return Screen::size().height > kSmall ? kNear : 1;
}
static Size seenSize() {
    const float near = MapView::nearness();
    return {Screen::size().width / near, Screen::size().height / near};
}

/// Draws elements and tall things in one order: whoever stands lower on the screen is in front. What covers
/// somebody turns to glass as a whole, so that he is seen on the ground behind it: buildings for the own hero and his
/// target alone, trees for all who fight.
class Depth : public Node {
public:
    explicit Depth(MapView& map) : map_(map) {}
    void visit(Painter& painter) override {
        const Painter::State outside = painter.enter(toParent(), 255, false, false);
        order_.clear();
        isFight_ = ElementsManager::isBesieged();
        for (auto& child : getChildren()) order_.push_back({footOf(*child), child.get()});
        for (auto& thing : map_.things_)
            for (const auto& strip : thing.strips)
                if (painter.isInSight(boxOf(strip))) order_.push_back({strip.foot, nullptr, &strip, &thing});
        std::sort(order_.begin(), order_.end(),
                  [](const Item& a, const Item& b) { return a.foot != b.foot ? a.foot > b.foot : a.node < b.node; });
        constexpr float kGlass = 0.2f;  // seconds until it is clear, or solid again
        const double now = Clock::seconds();
        glide_ = float(now - std::exchange(drawnAt_, now)) / kGlass;
        const Element* target = ElementsManager::getLockTarget();
        const Element* me = ElementsManager::getMyPlayer();
        const bool isFighting = isFight_ || (target && target->eletype == ElementsManager::TYPE_MONSTER);
        glide(shaded_, isFighting && me && isByATree(me->getPosition() + kBody));
        bodies_.clear();
        if (me) bodies_.push_back(bodyOf(*me, true));
        if (target) bodies_.push_back(bodyOf(*target, true));
        lookAround(me);
        isBehindLeaves_ = false;
        for (auto& thing : map_.things_) turnToGlass(thing);
        for (const Item& item : order_) {
            if (item.thing) {
                drawStrip(painter, *item.thing, *item.strip);
                continue;
            }
            const Vec2 at = item.node->getPosition();
            if (item.node == me && shaded_ > 0 && shade_) {
                shade_->setPosition(at + kBody);
                shade_->setOpacity(int(kShade * shaded_));
                shade_->visit(painter);
            }
            if (painter.isInSight({at.x - 330, at.y - 130, 660, 560})) item.node->visit(painter);  // also a giant
        }
        showOwnInTheCrowd(painter);
        painter.leave(outside);
    }

private:
    static constexpr Vec2 kBody{0, 45};  // from the feet
    /// So much of somebody has to be hidden, and stays so: who stands at an edge does not make it flicker.
    static constexpr float kBegins = 0.3f, kEnds = 0.1f;

    /// Of somebody whom trees must not hide.
    struct Body {
        Rect box;
        float foot;
        bool isSought;  // nor roofs
    };
    struct Item {
        float foot;
        Node* node;
        const MapView::Strip* strip = nullptr;
        MapView::Thing* thing = nullptr;
    };
    static Rect boxOf(const MapView::Strip& strip) {
        return {strip.corner.x, strip.corner.y, strip.picture->size.width, strip.picture->size.height};
    }
    /// The lower, the nearer.
    float footOf(const Node& node) const {
        constexpr float kStep = 45;  // so much nearer what lies higher is taken to be
        return node.getPosition().y - kStep * float(node.getZ());
    }
    void glide(float& strength, bool isWanted) const {
        strength = std::clamp(strength + (isWanted ? glide_ : -glide_), 0.f, 1.f);
    }

    Body bodyOf(const Node& node, bool isSought) const {
        constexpr float kHalf = 22, kHigh = 80, kBody = 0.45f;  // of his reach: no tail, no blade
        const auto* element = dynamic_cast<const Element*>(&node);
        const float half = element ? std::max(kHalf, kBody * element->getReach()) : kHalf,
                    high = element ? std::max(kHigh, element->getHeight()) : kHigh;
        const Vec2 feet = element ? element->getStand() : node.getPosition();
        return {{feet.x - half, feet.y, 2 * half, high}, footOf(node), isSought};
    }

    /// How much of a body is behind it, from 0 to 1.
    static float covered(const Body& body, const MapView::Strip& strip) {
        const Rect box = boxOf(strip), &whole = body.box;
        if (strip.foot >= body.foot || !box.intersects(whole)) return 0;
        constexpr float kAcross[] = {0.15f, 0.5f, 0.85f}, kUp[] = {0.1f, 0.35f, 0.6f, 0.85f};
        int hidden = 0;
        for (const float across : kAcross)
            for (const float up : kUp)
                hidden += strip.outline->isFull(
                    {whole.x + whole.width * across - box.x, box.top() - whole.y - whole.height * up});
        return float(hidden) / float(std::size(kAcross) * std::size(kUp));
    }

    void turnToGlass(MapView::Thing& thing) {
        const float enough = thing.isGlass ? kEnds : kBegins;
        const auto hides = [&](const Body& body) {
            if (!thing.isTree && !body.isSought) return false;
            float hidden = 0;
            for (const auto& strip : thing.strips) hidden += covered(body, strip);
            constexpr float kLegs = 0.6f;  // whose legs alone are hidden is plainly behind a house
            return hidden * (thing.isTree ? 1 : kLegs) > enough;
        };
        thing.isGlass = std::ranges::any_of(bodies_, hides);
        isBehindLeaves_ |= thing.isGlass && thing.isTree && ElementsManager::getMyPlayer() && hides(bodies_[0]);
        glide(thing.glass, thing.isGlass);
    }

    /// A wall goes on as glass into the pieces beside it, and is solid again where they end.
    void drawStrip(Painter& painter, const MapView::Thing& thing, const MapView::Strip& strip) const {
        constexpr float kTree = 0.32f, kHouse = 0.35f, kStep = 12;
        const auto ink = [&thing](float glass) {
            return Color{255, 255, 255, uint8_t(255 * (1 - glass * (1 - (thing.isTree ? kTree : kHouse))))};
        };
        const auto glassOf = [this](int beside) { return beside < 0 ? 0 : map_.things_[size_t(beside)].glass; };
        const float left = glassOf(thing.left), right = glassOf(thing.right);
        const Rect box = boxOf(strip);
        if (std::max(left, right) <= thing.glass) return painter.picture(*strip.picture, box, ink(thing.glass));
        for (float x = 0; x < box.width; x += kStep) {
            const float wide = std::min(kStep, box.width - x),
                        along = std::clamp((box.x + x + wide / 2 - thing.box.x) / thing.box.width, 0.f, 1.f);
            const auto reaches = [](float far) { return 1 - far * far * (3 - 2 * far); };
            const float glass = std::max({thing.glass, left * reaches(along), right * reaches(1 - along)});
            painter.part(*strip.picture, {x, 0, wide, box.height}, {box.x + x, box.y, wide, box.height}, ink(glass));
        }
    }

    /// Whose leaves would blur his outline in a fight.
    bool isByATree(Vec2 at) const {
        constexpr float kArm = 60;
        const Rect body{at.x - kArm, at.y - kArm, 2 * kArm, 2 * kArm};
        return std::ranges::any_of(order_,
                                   [&](const Item& item) { return item.strip && boxOf(*item.strip).intersects(body); });
    }

    /// Also at the beasts that he may have to do with: those that can bite him, and whoever bleeds or falls.
    void lookAround(const Element* me) {
        constexpr float kSight = 900, kBites = 160;
        for (auto& child : getChildren()) {
            const auto* beast = dynamic_cast<const Monster*>(child.get());
            if (!me || !beast || !beast->isRealMonster) continue;
            const float near = beast->mdata.hp < beast->mdata.max_hp ? kSight : isFight_ ? kBites : 0;
            if ((beast->getStand() - me->getPosition()).length() < near) bodies_.push_back(bodyOf(*child, false));
        }
    }

    /// He shines through beasts, people and leaves before him.
    void showOwnInTheCrowd(Painter& painter) {
        const MyPlayer* me = ElementsManager::getMyPlayer();
        if (!me) return;
        const Vec2 at = me->getPosition();
        const auto isHidden = [at](const auto& crowd) {
            return std::ranges::any_of(crowd, [at](auto& entry) { return entry.second->hides(at); });
        };
        glide(shining_, isBehindLeaves_ || isHidden(ElementsManager::getAllMonsterCache()) ||
                            isHidden(ElementsManager::getAllPlayers()));
        if (shining_ <= 0) return;
        // a giant hides him from head to foot
        const bool isInGiant = std::ranges::any_of(ElementsManager::getAllMonsterCache(), [at](auto& entry) {
            return entry.second->getGirth() && entry.second->hides(at);
        });
        const float strength = isInGiant ? 240 : 150;
        const Painter::State outside = painter.enter(me->toParent(), int(strength * shining_), false, false);
        me->mc->visit(painter);
        painter.leave(outside);
    }

    MapView& map_;
    float shining_ = 0, shaded_ = 0;
    static constexpr float kShade = 150;
    Owned<Node> shade_ = Impact::newGlow({190, 200}, {0, 0, 0, 255});  // behind the own figure
    double drawnAt_ = 0;
    float glide_ = 0;  // of full strength, in this frame
    bool isFight_ = false, isBehindLeaves_ = false;
    // kept: a frame allocates nothing
    std::vector<Item> order_;
    std::vector<Body> bodies_;  // the own figure, its target, and beasts
};

namespace {
/// Where nobody can go it gets dark: soon where what lies there is but the land in a mirror, slowly in woods.
struct Gloom : Node {
    explicit Gloom(bool isWooded) : isWooded_(isWooded) {}
    void draw(Painter& painter) override {
        using Rings = std::array<std::pair<float, uint8_t>, 4>;
        constexpr Rings kBare{{{0, 0}, {60, 190}, {150, 255}, {900, 255}}},
            kWooded{{{0, 0}, {100, 60}, {280, 150}, {900, 255}}};
        const Rings& kRings = isWooded_ ? kWooded : kBare;
        const Size land = getParent()->getContentSize();
        std::array<Painter::Vertex, 4 * std::tuple_size_v<Rings>> corners;
        std::array<uint16_t, 24 * (std::tuple_size_v<Rings> - 1)> sides;
        size_t corner = 0, index = 0;
        for (const auto& [out, dark] : kRings)
            for (const Vec2 at : {Vec2{-out, -out}, Vec2{land.width + out, -out},
                                  Vec2{land.width + out, land.height + out}, Vec2{-out, land.height + out}})
                corners[corner++] = {at, {6, 10, 12, dark}, {}};
        for (size_t ring = 0; ring + 1 < std::size(kRings); ++ring)
            for (size_t side = 0; side < 4; ++side) {
                const size_t a = 4 * ring + side, b = 4 * ring + (side + 1) % 4;
                for (const size_t point : {a, b, a + 4, b, a + 4, b + 4}) sides[index++] = uint16_t(point);
            }
        painter.triangles(nullptr, corners, sides);
    }

private:
    const bool isWooded_;
};
struct Names : Node {
    void draw(Painter& painter) override { HeadPlate::showWaiting(painter); }
};
}  // namespace

bool MapView::Outline::isFull(Vec2 at) const {
    constexpr float kSide = 20;
    const int x = int(std::floor(at.x / kSide)), y = int(std::floor(at.y / kSide));
    const size_t square = size_t(y) * columns + x;
    return x >= 0 && x < columns && y >= 0 && square < squares.size() && squares[square] == '#';
}

/// The same thing, to stand elsewhere.
std::vector<Border::Piece> MapView::growthOf(const Thing& thing) {
    const float foot = std::ranges::min(thing.strips, {}, &Strip::foot).foot;
    std::vector<Border::Piece> pieces;
    for (const Strip& s : thing.strips) pieces.push_back({s.picture, s.corner - Vec2{thing.box.center().x, foot}});
    return pieces;
}

static bool isOfWall(std::string_view frame) {
    constexpr std::string_view kParts[] = {"wall", "postern", "bastion", "palisade", "parapet", "railing"};
    return std::ranges::any_of(kParts, [frame](std::string_view word) { return frame.find(word) != frame.npos; });
}

/// Pieces of walls that stand in a row, and where one ends the next begins.
void MapView::joinWalls() {
    constexpr float kOver = 0.65f, kGap = 12, kAskew = 110;  // they overlap where the wall stands aslant
    const auto foot = [](const Thing& thing, bool isRight) {
        const auto [first, last] = std::ranges::minmax(thing.strips, {}, [](const Strip& s) { return s.corner.x; });
        return (isRight ? last : first).foot;
    };
    for (Thing& one : things_) {
        float nearest = kAskew;
        for (size_t i = 0; one.isWall && i < things_.size(); ++i) {
            const Thing& next = things_[i];
            const float gap = next.box.x - one.box.right(), over = kOver * std::min(one.box.width, next.box.width);
            if (!next.isWall || &next == &one || gap > kGap || gap < -over) continue;
            if (const float askew = std::abs(foot(one, true) - foot(next, false)); askew < nearest)
                nearest = askew, one.right = int(i);
        }
        if (one.right >= 0) things_[size_t(one.right)].left = int(&one - things_.data());
    }
}

MapView::MapView(const vuzivu::VuzivuMcm& map)
    : folder_("map/image/" + map.mapUrl + "/"),
      width_(float(map.width)),
      height_(float(map.height)),
      columns_(int(std::ceil(width_ / kSliceWidth))),
      rows_(int(std::ceil(height_ / kSliceHeight))),
      thumbnail_(Pictures::find(folder_ + "map.jpg")) {
    setName("map");
    setContentSize({width_, height_});
    setScale(nearness());
    std::istringstream outlines(Files::readText(folder_ + "outlines.txt"));
    Outline outline;
    for (std::string frame; outlines >> frame >> outline.strips >> outline.from >> outline.columns >> outline.squares;)
        outlines_[frame] = outline;
    constexpr float kWidestTree = 340;
    std::map<std::pair<int, int>, size_t> known;  // by the upper left of the whole thing
    std::map<std::string, size_t> wild;           // one of each look
    for (const auto& t : map.things) {
        const Outline& shape = outlines_[t.frame];
        const PicturePtr picture = Pictures::find(folder_ + t.frame);
        if (!picture) continue;
        const auto [place, isNew] = known.try_emplace({t.x - shape.from, t.y}, things_.size());
        if (isNew) {
            const bool isWall = isOfWall(t.frame);
            things_.push_back(
                {.isTree = !isWall && shape.strips == 1 && picture->size.width <= kWidestTree, .isWall = isWall});
        }
        if (isNew && Border::grows(t.frame)) wild.try_emplace(t.frame, place->second);
        const Vec2 corner{float(t.x), height_ - float(t.y) - picture->size.height};
        const Rect box{corner.x, corner.y, picture->size.width, picture->size.height};
        Thing& thing = things_[place->second];
        thing.strips.push_back(
            {.picture = picture, .outline = &shape, .corner = corner, .foot = height_ - float(t.footY)});
        thing.box = isNew ? box : thing.box.joined(box);
    }
    joinWalls();
    std::vector<Border::Growth> kinds;
    constexpr size_t kEnough = 24;
    for (const auto& [frame, thing] : wild)
        if (kinds.size() < kEnough) kinds.push_back(growthOf(things_[thing]));
    const bool isWooded = !kinds.empty();
    addChild(std::make_unique<Border>(getContentSize(), std::move(kinds)));
    ground_ = addChild(std::make_unique<Node>());
    elements_ = addChild(std::make_unique<Depth>(*this));
    addChild(std::make_unique<Gloom>(isWooded));
    air_ = addChild(std::make_unique<Node>());
    weather_ = addChild(std::make_unique<Node>());
    weather_->setScale(1 / nearness());
    weather_->addChild(Weather::over(map.mapUrl, *this));
    addChild(std::make_unique<Names>());
    high_ = addChild(std::make_unique<Node>());

    // fires and lamps move and glimmer; each line: place on the map, height over it, what burns
    std::istringstream fires(Files::readText(folder_ + "fires.txt"));
    float x = 0, y = 0, height = 0;
    for (std::string kind; fires >> x >> y >> height >> kind;) {
        Node* foot = elements_->addChild(std::make_unique<Node>(), {x, height_ - y});
        if (kind == "smoke") foot->addChild(std::make_unique<Smoke>(), {0, height});
        else AnimationManager::showEffect(foot, {.id = "map" + kind, .at = {0, height}, .blend = true});
    }
}

void MapView::shake(Vec2 by) { shaken_ = by, shakenAt_ = Clock::seconds(); }

Vec2 MapView::within(Vec2 look) const {
    const Size seen = seenSize();
    const auto clamped = [](float v, float half, float all, float before, float after) {
        return all < 2 * half ? all / 2 : std::clamp(v, half - before, all - half + after);
    };
    const Vec2 beyond = kBeyond * (1 / nearness());
    return {clamped(look.x, seen.width / 2, width_, beyond.x, beyond.x),
            clamped(look.y, seen.height / 2, height_, beyond.y, 0)};
}

void MapView::look(Vec2 at) {
    constexpr float kShaking = 0.22f, kSwings = 55;
    if (const float since = float(Clock::seconds() - shakenAt_); shakenAt_ >= 0 && since < kShaking)
        at += shaken_ * (std::cos(since * kSwings) * (1 - since / kShaking));
    const Size screen = Screen::size();
    look_ = within(at);
    // whole pixels: the ground does not shimmer while it scrolls
    const float scale = Screen::pixelsPerPoint(), near = nearness();
    setPosition(std::round((screen.width / 2 - look_.x * near) * scale) / scale,
                std::round((screen.height / 2 - look_.y * near) * scale) / scale);
    weather_->setPosition(getPosition() * (-1 / near));
    keepSlices();
}

Vec2 MapView::centreOf(int tx, int ty) const {
    return {(float(tx) + 0.5f) * MapRecord::TILE_WIDTH, height_ - (float(ty) + 0.5f) * MapRecord::TILE_HEIGHT};
}

void MapView::expectAt(int tx, int ty) {
    look(centreOf(tx, ty));
    if (thumbnail_) Pictures::prefetch(*thumbnail_);
    const Size seen = seenSize();
    const Rect sight{look_.x - seen.width / 2, look_.y - seen.height / 2, seen.width, seen.height};
    for (const Thing& thing : things_)
        for (const Strip& s : thing.strips)
            if (sight.intersects({s.corner.x, s.corner.y, s.picture->size.width, s.picture->size.height}))
                Pictures::prefetch(*s.picture);
}

void MapView::keepSlices() {
    const Size screen = seenSize();
    const float x = look_.x - screen.width / 2, top = height_ - look_.y - screen.height / 2;
    // one slice beyond the screen is fetched ahead, two beyond are let go
    const auto range = [&](int margin, auto fn) {
        for (int sy = std::max(0, int(top / kSliceHeight) - margin);
             sy <= std::min(rows_ - 1, int((top + screen.height) / kSliceHeight) + margin); ++sy)
            for (int sx = std::max(0, int(x / kSliceWidth) - margin);
                 sx <= std::min(columns_ - 1, int((x + screen.width) / kSliceWidth) + margin); ++sx)
                fn(sx, sy);
    };
    std::erase_if(slices_, [&](const Slice& s) {
        bool near = false;
        range(2, [&](int sx, int sy) { near |= s.x == sx && s.y == sy; });
        return !near;
    });
    range(1, [&](int sx, int sy) {
        if (std::any_of(slices_.begin(), slices_.end(), [&](auto& s) { return s.x == sx && s.y == sy; })) return;
        slices_.push_back({sx, sy, Pictures::find(folder_ + std::to_string(sx) + "_" + std::to_string(sy) + ".webp")});
        if (slices_.back().picture) Pictures::prefetch(*slices_.back().picture);
    });
}

/// A piece of the ground. What lies near the edge of the map is seen beyond it once more, as in a mirror.
void MapView::drawGround(Painter& painter, const Picture& picture, Rect box) const {
    const float lefts[] = {box.x, -box.right(), 2 * width_ - box.right()},
                lows[] = {box.y, -box.top(), 2 * height_ - box.top()};
    for (const float& x : lefts)
        for (const float& y : lows)
            if (const Rect place{x, y, box.width, box.height}; painter.isInSight(place))
                painter.picture(picture, place, {}, &x != lefts, &y != lows);
}

void MapView::draw(Painter& painter) {
    // the blurred whole shows where a slice is still on its way
    const bool complete = std::all_of(slices_.begin(), slices_.end(),
                                      [](auto& s) { return !s.picture || Pictures::isReady(*s.picture); });
    if (thumbnail_ && !complete) drawGround(painter, *thumbnail_, getBox());
    for (const Slice& s : slices_) {
        if (!s.picture) continue;
        const Size size = s.picture->size;
        const float top = height_ - float(s.y) * kSliceHeight;
        drawGround(painter, *s.picture, {float(s.x) * kSliceWidth, top - size.height, size.width, size.height});
    }
}

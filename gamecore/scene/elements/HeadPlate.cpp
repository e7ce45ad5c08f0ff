/*
 * Draws names, life bars, titles and signs over the figures so that they make room for each other
 * and for what covers the map. Visiting a plate draws nothing: it only queues the plate in one
 * shared Crowd, and showWaiting must follow in the same frame to sort, arrange and draw the whole
 * queue. Opacities and offsets live in the plates and move a little each frame towards what the
 * arrangement asks for, so most changes are gradual. The same pass also fades out bearers who are
 * mere passers-by.
 */
#include "gamecore/scene/elements/HeadPlate.h"

#include <limits>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Painter.h"
#include "gamecore/common/TitlePicture.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/scene/map/MapView.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {
constexpr float kGreatest = 420, kPortrait = 50, kTip = 9;         // a giant's bar, the face before it, its ends
constexpr float kNames = 46;                                       // how high it is with the name
constexpr float kTitle = 42, kTitleScale = 0.68f;                  // an honour over the names
// The order matters twice: show sorts by it from the highest down, and comparisons such as rank >=
// Boss rely on it.
enum Rank { Beast, Stranger, Townsman, Loot, Boss, Target, Own };  // the later ones stay, the others make room
}  // namespace

/// All plates of one frame.
class HeadPlate::Crowd {
public:
    // Lives for one frame only. The plate is a bare pointer, so nothing may remove a plate between
    // its visit and the end of show.
    struct Place {
        HeadPlate* plate;
        Painter::State state;
        int rank;
        int row;         // of the screen, from below
        float drop = 0;  // a giant's stays on the screen
        float aside = 0;
    };
    std::vector<Place> places;

    void show(Painter& painter);

private:
    bool isNameless(const Place& place) const;
    PlateCrowd::Plate plateOf(Place& place) const;
    Rect ownFigure() const;
    void sinkTownsmen();
    void fitTitles();
    void draw(size_t i, Painter& painter, float since, int64_t last);
    /// Where a box of the plate's lies on the screen, now that it has made room.
    Rect on(size_t i, const Rect& box) const {
        const PlateCrowd::Plate& plate = plates_[i];
        return {box.x + plate.head.x + plate.aside, box.y + plate.head.y + plate.lift, box.width, box.height};
    }

    std::vector<PlateCrowd::Plate> plates_;  // as `places`
    std::vector<Rect> parts_;                // what covers the map
    Rect strip_;                             // of news
    // The start of -9 lies further back than the three calm seconds: at clock 0 the test 0 < -9 +
    // 3 fails, so no fight is assumed at the beginning.
    double drawnAt_ = 0, foughtAt_ = -9;
    bool fights_ = false, isBelowGiant_ = false;
};

// The own hero and the locked target are asked for before the kind, so a locked boss ranks as
// Target. Among monsters the always_ flag of setHp tells a Boss from a Beast.
int HeadPlate::getRank() const {
    const auto* bearer = dynamic_cast<const Element*>(getParent());
    if (!bearer) return Townsman;
    if (bearer == ElementsManager::getMyPlayer()) return Own;
    if (bearer == ElementsManager::getLockTarget()) return Target;
    switch (bearer->eletype) {
        case ElementsManager::TYPE_DROP:
            return Loot;
        case ElementsManager::TYPE_MONSTER:
            return always_ ? Boss : Beast;
        case ElementsManager::TYPE_PLAYER:
            return Stranger;
        default:
            return Townsman;
    }
}

/// After everybody's: what lies at the own hero's feet, then the most precious.
int HeadPlate::getLootsRow(Vec2 at) const {
    // Smaller rows go first. A thing worth 20 at the hero's feet gets 480, one worth 300 far away
    // gets 700. Without a hero the offset equals kNear, which the strict comparison counts as far.
    // Call it only when worth_ is set.
    constexpr int kLast = 1000, kFirst = 500;
    constexpr Vec2 kNear{90, 70};
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const Vec2 off = me ? at - me->toScreen()({0, 0}) : kNear;
    return (std::abs(off.x) < kNear.x && std::abs(off.y) < kNear.y ? kFirst : kLast) - *worth_;
}

/// Of several great ones only the nearest has the long bar.
static bool isForemost(const Element& great) {
    // Only a strictly nearer giant takes the long bar away, so two at the same distance both count
    // as foremost.
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me) return true;
    const auto away = [me](const Element& e) { return (e.getPosition() - me->getPosition()).length(); };
    return std::ranges::none_of(ElementsManager::getAllMonsterCache(), [&](auto& entry) {
        const Monster& other = *entry.second;
        return &other != &great && other.getGirth() && other.isBoss() && !other.isDying() && away(other) < away(great);
    });
}

// Notes the place, rank and painter state for later; the drawing itself is left to Crowd::draw.
void HeadPlate::visit(Painter& painter) {
    if (!isVisible()) return;
    // Heights 100 and 115 both fall into row 4, and 120 begins row 5. Within a row the sort goes
    // by the plate's address, which does not change while people walk.
    constexpr float kRow = 24;  // who walks beside another does not change places with him at every step
    const Vec2 at = toScreen()({0, 0});
    const float height = at.y;
    const auto* bearer = dynamic_cast<const Element*>(getParent());
    // the main screen shows the face and the life of a great one that is fought
    if (greatWidth_ > 0 && ElementsManager::isTargetHeadShown() && bearer == ElementsManager::getLockTarget()) return;
    isModest_ = greatWidth_ > 0 && bearer && (ElementsManager::isTargetHeadShown() || !isForemost(*bearer));
    if (portrait_) portrait_->setVisible(!isModest_);
    const bool isGiant = bearer && bearer->getGirth() > 0 && !isModest_;
    constexpr float kNear = 140;  // a great one's does not rock with him on the upper edge
    // How far the top of the names would stick out of the screen. On a screen 640 high a head at
    // 610 gives 16, and the plate is drawn 16 lower. A great bar is held from 140 below that limit
    // on: a head at 500 gives -94, which lifts it to the same 594.
    const float above = height - Screen::size().height + kNames;
    const bool isOnEdge = isGiant && above > (greatWidth_ > 0 ? -kNear : 0);
    // The painter state has to be kept, because by the time the plate is drawn the painter has
    // left this node.
    singleton<Crowd>().places.push_back({this, painter.state(), getRank(),
                                         worth_ ? getLootsRow(at) : int(std::floor(height / kRow)),
                                         isOnEdge ? above : 0});
}

/// In a town a small screen has no room for everybody: who came first is seen.
static int64_t getLastSeen() {
    // Returns the highest player id that may still be seen: the sixth smallest when there are more
    // than six, otherwise a limit that nobody exceeds. It applies only to a narrow screen with no
    // monsters about.
    constexpr size_t kMost = 6;
    static std::vector<int64_t> ids;  // kept: a frame allocates nothing
    ids.clear();
    if (VisibleRect::isNarrow() && ElementsManager::getAllMonsterCache().empty())
        for (const auto& [id, player] : ElementsManager::getAllPlayers()) ids.push_back(id);
    if (ids.size() <= kMost) return std::numeric_limits<int64_t>::max();
    // A full sort is not needed: this puts the sixth smallest id at index 5 and leaves the others
    // in no particular order.
    std::ranges::nth_element(ids, ids.begin() + kMost - 1);
    return ids[kMost - 1];
}

void HeadPlate::showWaiting(Painter& painter) { singleton<Crowd>().show(painter); }

// The steps depend on each other: sorting fixes the indices that places and plates_ share, and
// nothing may reorder either of them afterwards.
void HeadPlate::Crowd::show(Painter& painter) {
    const Painter::State outside = painter.state();
    const double now = Clock::seconds();
    // Taken before the early return below, so that the time spent in a talk does not count as one
    // huge step when the plates come back.
    const float since = float(now - std::exchange(drawnAt_, now));
    // The queue must be emptied here too, or the plates of this frame would be drawn again in the
    // next one.
    if (TalkLayer::isOpen()) return places.clear();  // nothing shows behind the one who speaks
    std::stable_sort(places.begin(), places.end(), [](auto& a, auto& b) {
        return a.rank != b.rank ? a.rank > b.rank : a.row != b.row ? a.row < b.row : a.plate < b.plate;
    });
    const Element* target = ElementsManager::getLockTarget();
    constexpr double kCalm = 3;  // seconds after a fight; the next beast is near in a pack
    if ((target && target->eletype == ElementsManager::TYPE_MONSTER) || ElementsManager::isBesieged()) foughtAt_ = now;
    fights_ = now < foughtAt_ + kCalm;
    isBelowGiant_ = target && target->getGirth() > 0;

    // Needed before plateOf, which fits a great bar between these parts. The strip of news joins
    // them only after the arrangement, so it counts for sinking, titles and the final visibility
    // but not for that fit.
    parts_ = PlateCrowd::shownParts();
    plates_.clear();
    for (Place& place : places) plates_.push_back(plateOf(place));
    PlateCrowd::arrange(plates_, ownFigure());
    parts_.push_back(strip_ = PlateCrowd::newsStrip());
    sinkTownsmen();
    fitTitles();
    PlateCrowd::hideNamesUnderParts(plates_);
    const int64_t last = getLastSeen();
    // the own one and the target's over everybody else's
    for (size_t i = places.size(); i-- > 0;) draw(i, painter, since, last);
    places.clear();
    painter.leave(outside);
}

/// In a fight only the target has a name: of the others one sees what life is left; the own one would hide the head of a
/// giant that bends down.
bool HeadPlate::Crowd::isNameless(const Place& place) const {
    // Strangers who are no comrades keep their names in a fight, and so do townsmen, loot and
    // bosses. Outside a fight nobody is nameless by this rule.
    return fights_ && (place.rank == Beast || (place.rank == Stranger && place.plate->isComrade()) ||
                       (place.rank == Own && isBelowGiant_));
}

PlateCrowd::Plate HeadPlate::Crowd::plateOf(Place& place) const {
    HeadPlate& plate = *place.plate;
    Vec2 head = plate.toScreen()({0, -place.drop});
    // The fit comes before the boxes are measured below, since getBar reads greatWidth_. The shift
    // goes into aside and drop as well, because draw moves the plate by these and not by head.
    if (plate.greatWidth_ > 0 && place.drop != 0) {
        const auto [free, width] = fitBetween(parts_, head);
        place.aside = free.x - head.x, place.drop += head.y - free.y, head = free;
        plate.greatWidth_ = width;
    }
    // Someone more than half faded gets empty boxes, so that others need not make room for him.
    const bool isGone = plate.present_ < 0.5f,
               isPolite = !isGone && !fights_ && (place.rank == Townsman || place.rank == Stranger);
    // The polite ones hand in the offset found for them in the last frame, which draw keeps in
    // wanted_; the others start from 0.
    return {.head = head,
            .names = isGone || isNameless(place) ? Rect{} : plate.getNamesBox(),
            .bar = !isGone && plate.hasBar() ? plate.getBar() : Rect{},
            .isShy = place.rank == Loot || place.rank == Beast ||
                     (place.rank == Target && fights_ && plate.greatWidth_ <= 0),
            .isNoble = plate.isNoble_ || place.rank == Target || place.rank == Boss,
            .isPolite = isPolite,
            .isLoot = plate.worth_.has_value(),
            .aside = isPolite ? plate.wanted_.x : 0,
            .lift = isPolite ? plate.wanted_.y : 0,
            .sign = isGone ? Rect{} : plate.getSignBox(),
            .face = isGone || fights_ ? Rect{} : plate.getFaceBox(),
            .body = place.rank == Loot || place.rank >= Boss ? Rect{} : plate.getBodyBox()};
}

/// The own hero with his name and the air above it.
Rect HeadPlate::Crowd::ownFigure() const {
    Rect figure;
    if (const MyPlayer* me = ElementsManager::getMyPlayer())
        figure = me->toScreen().box({-20, 6, 40, me->getHeight() - 6});
    // Looks for the own plate by rank; its index in places is also its index in plates_. If it was
    // not queued this frame, the figure is the body alone.
    if (const auto own = std::ranges::find(places, Own, &Place::rank); own != places.end()) {
        constexpr float kAbove = 34;
        const PlateCrowd::Plate& plate = plates_[size_t(own - places.begin())];
        const Rect& names = plate.names;
        figure = figure.joined({plate.head.x + names.x, plate.head.y, names.width, names.top() + kAbove});
    }
    return figure;
}

// A townsman's plate is lowered by as much as sinkUnder finds. That call may also move his sign,
// so it has to come before draw tests the sign's box.
void HeadPlate::Crowd::sinkTownsmen() {
    for (size_t i = 0; i < places.size(); ++i)
        if (places[i].rank == Townsman) plates_[i].lift -= places[i].plate->sinkUnder(parts_, on(i, plates_[i].names));
}

/// Where buttons lie close over the names an honour gets smaller, or goes alone.
void HeadPlate::Crowd::fitTitles() {
    for (size_t i = 0; i < places.size(); ++i) {
        Node* title = places[i].plate->title_;
        Rect& names = plates_[i].names;
        if (!title || !title->isVisible() || names.height <= 0) continue;
        // The names box already includes the title. A plain name with a title reaches from 9 to
        // 70, so the title's foot is at 28.
        const float foot = names.top() - kTitle;
        const auto isFree = [&](float part) {
            const Rect box = on(i, {names.x, foot, names.width, kTitle * part});
            return std::ranges::none_of(parts_, [&box](const Rect& other) { return other.intersects(box); });
        };
        constexpr float kLeast = 0.7f;
        const float part = isFree(1) ? 1 : isFree(kLeast) ? kLeast : 0;
        // Takes off what the title does not use: a height of 61 stays 61 at full size, becomes
        // 48.4 at 0.7 and 19 without the title. From this height draw later tells whether the
        // title is to be shown.
        names.height += kTitle * (part - 1);
        if (part > 0) {
            title->setScale(kTitleScale * part);
            title->setPosition(0, foot + kTitle * part / 2);
            continue;
        }
        // The title had widened the box to at least 170. Once it goes, the width is measured again
        // from the labels alone.
        const Label *name = places[i].plate->nameLabel, *family = places[i].plate->familyName;
        const float width = std::max(name->getContentSize().width, family ? family->getContentSize().width : 0);
        names.x = -width / 2, names.width = width;
    }
}

void HeadPlate::Crowd::draw(size_t i, Painter& painter, float since, int64_t last) {
    constexpr float kHead = 24;
    const Place& place = places[i];
    const PlateCrowd::Plate& found = plates_[i];
    HeadPlate& plate = *place.plate;
    // no name and no sign shows through the strip of news, nor above it when the head is below
    Rect names = on(i, found.names);
    // Stretched down to just below the head, so that a strip of news lying between the head and
    // the name also counts as covering it.
    names = names.joined({names.x, found.head.y - kHead, names.width, 1});
    const bool isNamed = found.isNamed && !isNameless(place) && (plate.isNoble_ || !names.intersects(strip_)),
               isSigned = found.isSeen && std::ranges::none_of(parts_, [&](const Rect&part) {
                              return part.intersects(on(i, plate.getSignBox()));
                          });
    // The goal is kept apart from lift_ and aside_, which only glide towards it. The next frame's
    // plateOf starts from the goal, not from the point reached on the way.
    plate.wanted_ = {found.aside, found.lift};
    // On its first frame a plate does not glide in: it takes its offsets at once, and one whole
    // second given to fade is enough to finish any change.
    if (!std::exchange(plate.isPlaced_, true)) {
        plate.lift_ = found.lift, plate.aside_ = found.aside;
        plate.fade(isNamed, found.isBarred, isSigned, 1);
    }
    if (plate.title_) {
        // Compares with the height that would be left without a title: 48.4 is more than 19, so a
        // shrunk title shows, while 19 is not and fades out.
        const bool isTitled = isNamed && found.names.height > plate.getNamesBox().height - kTitle;
        // Rounded up, so that even a very short frame moves it by at least 1. At 60 frames a
        // second the step is 30, about nine frames from nothing to full.
        const int now = plate.title_->getOpacity(), step = int(std::ceil(7 * 255 * since));
        plate.title_->setOpacity(now + std::clamp((isTitled ? 255 : 0) - now, -step, step));
    }
    // The exponential makes the glide independent of the frame rate: one step at 30 frames a
    // second covers about 35 percent of the way, as much as two steps of 19.5 percent at 60.
    const float glide = 1 - std::exp(-13 * since);
    plate.lift_ += (found.lift - plate.lift_) * glide;
    plate.aside_ += (found.aside - plate.aside_) * glide;
    plate.fade(isNamed, found.isBarred, isSigned, since);
    plate.showBearer(fights_ || found.isSeen, last, since);
    // The offset is lent for this one drawing and taken back below. If it stayed, the next visit
    // would measure the head from the shifted place and the shifts would add up.
    const Vec2 at = plate.getPosition();
    plate.setPosition(at + Vec2{std::round(place.aside + plate.aside_), std::round(plate.lift_ - place.drop)} *
                               (1 / MapView::nearness()));
    painter.leave(place.state);
    // Calls the base class by name: HeadPlate::visit would only put the plate into the queue
    // again.
    plate.Node::visit(painter);
    plate.setPosition(at);
}

// Moves each value by at most 7 a second, so a full change takes about a seventh of a second. The
// label and sign opacities are set here; barred_ is used by draw.
void HeadPlate::fade(float named, float barred, float isSigned, float since) {
    const auto go = [since](float& now, float to) { now += std::clamp(to - now, -7 * since, 7 * since); };
    go(named_, named), go(barred_, barred), go(signed_, isSigned);
    for (Node* part : {static_cast<Node*>(nameLabel), static_cast<Node*>(familyName)})
        if (part) part->setOpacity(int(named_ * 255));
    if (sign) sign->setOpacity(int(signed_ * 255));
}

// Only players and townsfolk can fade. Somebody who is no passer-by returns to full presence
// whatever isInSight says.
void HeadPlate::showBearer(bool isInSight, int64_t last, float since) {
    auto* bearer = dynamic_cast<Element*>(getParent());
    if (!bearer || (bearer->eletype != ElementsManager::TYPE_PLAYER && bearer->eletype != ElementsManager::TYPE_NPC))
        return;
    const int rank = getRank();
    // A townsman with a sign is never taken for a passer-by.
    bool isPasserBy = rank == Townsman && !sign;
    if (const auto* player = dynamic_cast<const Player*>(bearer); player && rank == Stranger) {
        const Player* hero = ElementsManager::getMyPlayer();  // others may be there before him
        static const p_map_role nobody{};
        const p_map_role& me = hero ? hero->mdata : nobody;
        // An id of 0 counts as having no team or family, so two players without one are not
        // friends through it.
        const bool isFriend = (me.team_id && me.team_id == player->mdata.team_id) ||
                              (me.family_id && me.family_id == player->mdata.family_id);
        // Enemies and others whom isComrade turns down stay visible even when the place is
        // crowded.
        isPasserBy = !isFriend && isComrade();
        isInSight &= player->id <= last;
    }
    constexpr float kLeast = 0.01f;  // what is not drawn at all would not be asked again
    // A full change takes about a quarter of a second. The least presence of 0.01 gives an opacity
    // of 3 after rounding up, so it never becomes 0.
    present_ += std::clamp((isInSight || !isPasserBy ? 1.f : kLeast) - present_, -4 * since, 4 * since);
    bearer->setOpacity(int(std::ceil(255 * present_)));
}

static constexpr Size kSign{24, 50};

// Answers how far the plate has to sink to come out from under the parts, and puts the sign beside
// the name while anything covers it. Without a sign nothing sinks.
float HeadPlate::sinkUnder(const std::vector<Rect>& parts, const Rect& names) {
    if (!sign) return 0;
    constexpr float kFarthest = 70;
    const Rect whole{names.x, names.y, names.width, names.height + kSign.height};
    float sunk = 0;
    bool isUnder = false;
    for (const Rect& part : parts) {
        // With the names' top at 500 and a part's lower edge at 480 the plate sinks by 20. If only
        // the sign above the names is touched, the depth is not positive: the sign moves aside and
        // the names stay. At 70 or more the part is ignored.
        const float depth = names.top() - part.y;
        if (depth >= kFarthest || !whole.intersects(part)) continue;
        isUnder = true, sunk = std::max(sunk, depth);
    }
    sign->setPosition(isUnder ? Vec2{names.width / 2 + 14, getNamesBox().top() - kSign.height} : kSignPlace);
    return sunk;
}

// The sign's position is the middle of its foot, so the box extends half its width to either side
// and upwards from there.
Rect HeadPlate::getSignBox() const {
    return sign ? Rect{sign->getPosition().x - kSign.width / 2, sign->getPosition().y, kSign.width, kSign.height}
                : Rect{};
}

/// Below the plate, on the screen.
Rect HeadPlate::getBodyBox() const {
    constexpr float kHalf = 16;
    // The plate hangs at the head and its parent's origin is at the feet: the difference on the
    // screen is the body's height at the present nearness.
    const float height = getParent() ? toScreen()({0, 0}).y - getParent()->toScreen()({0, 0}).y : 0;
    return {-kHalf, -height, 2 * kHalf, height};
}

/// Of people; the own hero and great ones are seen whole, and so is what lies there.
Rect HeadPlate::getFaceBox() const {
    // The plate's own units are points of the screen, as its scale undoes the nearness. Measures
    // of a figure therefore have to be multiplied by it.
    const float near = MapView::nearness();
    if (worth_) return {-16 * near, -24 * near, 32 * near, 30};
    const auto* bearer = dynamic_cast<const Element*>(getParent());
    if (!bearer) return {};
    const bool isGreat = bearer->eletype == ElementsManager::TYPE_MONSTER && bearer->isGreat();
    if (isGreat || bearer == ElementsManager::getMyPlayer()) {
        const float half = (isGreat ? 0.5f * bearer->getReach() : 16) * near;
        return {-half, -bearer->getHeight() * near, 2 * half, (bearer->getHeight() - 8) * near};
    }
    if (bearer->eletype != ElementsManager::TYPE_PLAYER && bearer->eletype != ElementsManager::TYPE_NPC) return {};
    return {-11 * near, -38 * near, 22 * near, 30 * near};
}

Rect HeadPlate::getNamesBox() const {
    // The box begins at 9, above the bar, and its top depends on what is worn: 28 for a plain
    // name, 48 with a family, 90 with a title on top of that. A family that was set to empty text
    // does not count.
    float width = nameLabel->getContentSize().width, top = isGreat() ? 42 : isNoble_ ? 39 : 28;
    if (familyName && !familyName->getString().empty())
        width = std::max(width, familyName->getContentSize().width), top = 48;
    if (title_ && title_->isVisible()) width = std::max(width, 170.f), top += kTitle;
    return {-width / 2, 9, width, top - 9};
}

Rect HeadPlate::getShown() const {
    Rect box;
    if (!isVisible()) return box;
    // A target's names count even while they are faded out. If there is neither name nor bar, the
    // box has no size.
    if (named_ > 0.5f || getRank() == Target) box = getNamesBox();
    else if (hasBar()) box = getBar();
    // Draw puts the node back after drawing, so the offsets must be added here to match what is
    // seen.
    box.x += aside_, box.y += lift_;
    return box;
}

HeadPlate::HeadPlate(const std::string& name, Color color) {
    setScale(1 / MapView::nearness());  // however near the view is
    nameLabel = addChild(ui::newLabel(name, {.size = 17, .color = color, .stroke = 1.2f}), {0, 18});
}

void HeadPlate::setFamily(const std::string& text) {
    // The label is made with the first text that is not empty. Later an empty text only clears it,
    // and getNamesBox then leaves it out.
    if (text.empty() && !familyName) return;
    if (!familyName)
        familyName = addChild(ui::newLabel("", {.size = 16, .color = Color::hex(0xffdd67), .stroke = 1.2f}), {0, 38});
    familyName->setString(text);
}

void HeadPlate::setTitle(int id) {
    // The same id again returns early, so a title already shown does not fade in anew.
    if (std::exchange(titleId_, id) == id) return;
    if (title_) title_->removeSelf();
    title_ = id ? addChild(ui::newTitlePicture(id)) : nullptr;
    if (!title_) return;
    title_->setScale(kTitleScale);
    title_->setOpacity(0);  // it comes where there is room
    // A title that is made while titles are hidden must start hidden as well, which is why
    // hideTitle keeps its wish in titleHidden_.
    title_->setVisible(!titleHidden_);
}
void HeadPlate::hideTitle(bool hidden) {
    titleHidden_ = hidden;
    if (title_) title_->setVisible(!hidden);
}

void HeadPlate::setHp(int64_t hp, int64_t max, Color color, bool always) {
    // A maximum of 0 or less gives an empty bar instead of a division by zero, and life outside
    // the range is clamped.
    hp_ = max > 0 ? std::clamp(float(hp) / float(max), 0.f, 1.f) : 0;
    // Healing moves the trailing part up at once; after a loss it stays behind for drawBar to
    // lower. From full to 60 percent hp_ is 0.6 while shown_ is still 1.
    if (shown_ < 0 || shown_ < hp_) shown_ = hp_;
    barColor_ = color;
    always_ = always;
}

// No friendship is needed: any player counts who is neither an enemy nor an assailant and whose
// name is neither gray nor red. Everything that is not a player gives false.
bool HeadPlate::isComrade() const {
    const auto* player = dynamic_cast<const Player*>(getParent());
    return player && !ElementsManager::isEnemy(*player) && !player->mdata.if_gray_name &&
           !Player::hasRedName(player->mdata) && !Fight::isAssailant(player->id);
}

/// Whoever has no life left has no bar either, from the blow on.
bool HeadPlate::hasBar() const { return hp_ > 0 && (hp_ < 1 || always_) && ElementsManager::rules().showsHp; }

Rect HeadPlate::getBar() const {
    const Size size = isGreat() ? Size{greatWidth_, 16} : isNoble_ ? Size{112, 11} : Size{66, 8};
    return {-size.width / 2, -1, size.width, size.height};
}

void HeadPlate::beNoble() {
    isNoble_ = true;
    nameLabel->setFontSize(21);
    nameLabel->setStroke(2);
    nameLabel->setPosition(0, 27);
}

void HeadPlate::beGreat(const std::string& portrait) {
    // A width above 0 is what marks a plate as great elsewhere in this code. It is set before the
    // portrait is looked for, so a missing picture costs only the face.
    greatWidth_ = kGreatest;
    nameLabel->setFontSize(21);
    nameLabel->setPosition(0, 29);
    if (!Pictures::exists(portrait)) return;
    portrait_ = addChild(std::make_unique<Sprite>(Pictures::find(portrait)));
    const Size own = portrait_->getContentSize();
    // The longer side is fitted into 44, so a picture 88 wide is halved. The 1 keeps an empty
    // picture from dividing by zero.
    portrait_->setScale((kPortrait - 6) / std::max({own.width, own.height, 1.f}));
}

// The box is not centred on the bar: the portrait adds 50 on the left, the pointed end only 9 on
// the right.
Rect HeadPlate::GreatBar::getBox() const {
    return {at.x - width / 2 - kPortrait, at.y, width + kPortrait + kTip, kNames};
}

/// Right of the own head, and clear of the day's gift.
HeadPlate::GreatBar HeadPlate::fitBetween(const std::vector<Rect>& parts, Vec2 at) {
    constexpr float kOwnHead = 335, kButtons = 290, kLeast = 240, kClear = kTip + 5;
    const float left = VisibleRect::side() + kOwnHead + kPortrait;
    float right = Screen::size().width - VisibleRect::side() - kButtons;
    // A part moves the right limit only if it reaches above the bar's foot and leaves more than
    // the least width of 240 beside the left limit. Others are dealt with by the loop further
    // down.
    for (const Rect& part : parts)
        if (part.top() > at.y && part.x - kClear > left + kLeast) right = std::min(right, part.x - kClear);
    // With side() at 0 and a screen 1136 wide the limits are 385 and 846: the room of 461 is cut
    // to 420. On 960 the right limit is 670 and the bar gets 285.
    GreatBar bar{at, std::clamp(right - left, kLeast, kGreatest)};
    // The outer max lets the left limit win where the least width does not fit. In the first
    // example a head at 900 puts the bar's middle at 636.
    bar.at.x = std::max(left + bar.width / 2, std::min(at.x, right - bar.width / 2));
    // a small screen has no such place: there it hangs below them
    const auto covers = [&bar](const Rect& part) { return part.intersects(bar.getBox()); };
    // Each turn hangs the bar just below a part that covers it, so it always goes down and the
    // loop ends, at the latest below the middle of the screen.
    while (bar.at.y > Screen::size().height / 2) {
        const auto part = std::ranges::find_if(parts, covers);
        if (part == parts.end()) break;
        bar.at.y = part->y - kNames - 1;
    }
    return bar;
}

void HeadPlate::drawGreatFrame(Painter& painter) const {
    const Rect bar = getBar();
    const float middle = bar.center().y;
    // A hexagon with pointed ends, grown by `out` on all sides. Drawn from the largest to the
    // smallest, the three leave an edge, a gold rim and a dark ground.
    const auto plate = [&](float out, Color color) {
        const Vec2 corners[] = {{bar.x - kTip - out, middle},         {bar.x - out, bar.top() + out},
                                {bar.right() + out, bar.top() + out}, {bar.right() + kTip + out, middle},
                                {bar.right() + out, bar.y - out},     {bar.x - out, bar.y - out}};
        painter.polygon(corners, color);
    };
    // Reads the portrait's position, so it may be called only when there is a portrait.
    const auto disc = [&](float radius, Color color) {
        Vec2 corners[24];
        for (size_t i = 0; i < std::size(corners); ++i) {
            const float a = float(i) * 2 * float(M_PI) / float(std::size(corners));
            corners[i] = portrait_->getPosition() + Vec2{std::cos(a), std::sin(a)} * radius;
        }
        painter.polygon(corners, color);
    };
    constexpr Color kEdge{24, 10, 4, 230}, kGold{226, 172, 84, 255}, kDark{44, 16, 10, 255};
    plate(4, kEdge), plate(2.5f, kGold), plate(0.5f, kDark);
    if (portrait_) disc(kPortrait / 2 + 2, kEdge), disc(kPortrait / 2, kGold), disc(kPortrait / 2 - 2.5f, kDark);
}

void HeadPlate::draw(Painter& painter) {
    // Set on every draw, because fitBetween may have changed the bar's width since the last one.
    if (portrait_) portrait_->setPosition(getBar().x - kPortrait / 2 - 2, getBar().center().y + 4);
    // The time is taken before the early return: while the bar is hidden the clock goes on, and
    // the trailing part does not jump when it comes back.
    const double now = Clock::seconds(), since = now - std::exchange(shownAt_, now);
    if (!hasBar() || barred_ <= 0) return;
    const Painter::State outside = painter.enter({}, int(255 * barred_), false, false);
    drawBar(painter, float(since));
    painter.leave(outside);
}

void HeadPlate::drawBar(Painter& painter, float since) {
    const float quick = isGreat() ? 0.25f : 2.5f;  // bars a second
    // The trailing part never falls below the real life. A loss of 40 percent takes 0.16 seconds
    // to run off on a common bar and 1.6 on a great one.
    shown_ = std::max(hp_, shown_ - quick * since);
    const Rect frame = getBar(), bar{frame.x + 1, frame.y + 1, frame.width - 2, frame.height - 2};
    const auto around = [&frame](float by) {
        return Rect{frame.x - by, frame.y - by, frame.width + 2 * by, frame.height + 2 * by};
    };
    if (isGreat()) drawGreatFrame(painter);
    else if (isNoble_) painter.fill(around(2), {24, 10, 4, 230}), painter.fill(around(1), {236, 184, 92, 255});
    else painter.fill(frame, {0, 0, 0, 220});
    painter.fill(bar, {58, 20, 16, 255});
    // Painted before the life itself, so only the part just lost remains visible beyond it.
    painter.fill({bar.x, bar.y, bar.width * shown_, bar.height},
                 isGreat() ? Color{255, 236, 205, 255} : Color{150, 62, 30, 255});
    constexpr float kLast = 3;  // who lives has something left to be seen
    // On a common bar 64 points wide inside, one percent of life would be 0.64 points; it is drawn
    // as 3.
    painter.fill({bar.x, bar.y, std::max(kLast, bar.width * hp_), bar.height}, barColor_);
    painter.fill({bar.x, bar.top() - 2, bar.width * hp_, 1}, {255, 255, 255, 90});
    if (!isGreat()) return;
    painter.fill({bar.x, bar.y, bar.width * hp_, bar.height * 0.45f}, {70, 0, 0, 90});
    // Nine lines divide a great bar into tenths.
    for (int i = 1; i < 10; ++i)
        painter.fill({bar.x + bar.width * float(i) / 10, bar.y, 1, bar.height}, {0, 0, 0, 110});
}

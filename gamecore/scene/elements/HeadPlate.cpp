#include "gamecore/scene/elements/HeadPlate.h"

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Painter.h"
#include "gamecore/common/TitlePicture.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/ui.h"

namespace {
enum Rank { Loot, Beast, Townsman, Stranger, Boss, Target, Own };
struct Waiting {
    struct Place {
        HeadPlate* plate;
        Painter::State state;
        int rank;
        int row;  // of the screen, from below
        float drop = 0;  // a giant's stays on the screen
    };
    std::vector<Place> places;  // of one frame
    std::vector<PlateCrowd::Plate> crowd;
    double drawnAt = 0;
};
}  // namespace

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

void HeadPlate::visit(Painter& painter) {
    if (!isVisible()) return;
    constexpr float kRow = 24;  // who walks beside another does not change places with him at every step
    constexpr float kNames = 46;
    const float height = toScreen()({0, 0}).y;
    const auto* bearer = dynamic_cast<const Element*>(getParent());
    const bool isGiant = bearer && bearer->getGirth() > 0;
    singleton<Waiting>().places.push_back({this, painter.state(), getRank(), int(std::floor(height / kRow)),
                                           isGiant ? std::max(0.f, height - Screen::size().height + kNames) : 0});
}

void HeadPlate::showWaiting(Painter& painter) {
    const Painter::State outside = painter.state();
    auto& [places, crowd, drawnAt] = singleton<Waiting>();
    const double now = Clock::seconds();
    const float since = float(now - std::exchange(drawnAt, now)), glide = 1 - std::exp(-13 * since);
    std::stable_sort(places.begin(), places.end(), [](auto& a, auto& b) {
        return a.rank != b.rank ? a.rank > b.rank : a.row != b.row ? a.row < b.row : a.plate < b.plate;
    });
    crowd.clear();
    for (auto& place : places)
        crowd.push_back({.head = place.plate->toScreen()({0, -place.drop}),
                         .names = place.plate->getNamesBox(),
                         .bar = place.plate->hasBar() ? place.plate->getBar() : Rect{},
                         .isShy = place.rank == Loot || place.rank == Beast});
    Rect figure;
    if (const MyPlayer* me = ElementsManager::getMyPlayer())
        figure = me->toScreen().box({-20, 6, 40, me->getHeight() - 6});
    PlateCrowd::arrange(crowd, figure);
    // the own one and the target's over everybody else's
    for (size_t i = places.size(); i-- > 0;) {
        HeadPlate& plate = *places[i].plate;
        const bool isNew = plate.lift_ < 0;
        plate.lift_ = isNew ? crowd[i].lift : plate.lift_ + (crowd[i].lift - plate.lift_) * glide;
        const float named = crowd[i].isNamed;
        plate.named_ = isNew ? named : plate.named_ + std::clamp(named - plate.named_, -6 * since, 6 * since);
        for (Node* part : {static_cast<Node*>(plate.nameLabel), static_cast<Node*>(plate.familyName), plate.title_})
            if (part) part->setOpacity(int(plate.named_ * 255));
        // beasts that nobody has touched yet stand back
        plate.setOpacity(places[i].rank == Beast && !plate.hasBar() ? 190 : 255);
        const Vec2 at = plate.getPosition();
        plate.setPosition(at + Vec2{0, std::round(plate.lift_ - places[i].drop)});
        painter.leave(places[i].state);
        plate.Node::visit(painter);
        plate.setPosition(at);
    }
    places.clear();
    painter.leave(outside);
}

Rect HeadPlate::getNamesBox() const {
    float width = nameLabel->getContentSize().width, top = isGreat_ ? 35 : 28;
    if (familyName && !familyName->getString().empty())
        width = std::max(width, familyName->getContentSize().width), top = 48;
    if (title_ && title_->isVisible()) width = std::max(width, 120.f), top = 90;
    return {-width / 2, 9, width, top - 9};
}

HeadPlate::HeadPlate(const std::string& name, Color color) {
    nameLabel = addChild(ui::newLabel(name, {.size = 17, .color = color, .stroke = 1.2f}), {0, 18});
}

void HeadPlate::setFamily(const std::string& text) {
    if (text.empty() && !familyName) return;
    if (!familyName)
        familyName = addChild(ui::newLabel("", {.size = 16, .color = Color::hex(0xffdd67), .stroke = 1.2f}), {0, 38});
    familyName->setString(text);
}

void HeadPlate::setTitle(int id) {
    if (std::exchange(titleId_, id) == id) return;
    if (title_) title_->removeSelf();
    title_ = id ? addChild(ui::newTitlePicture(id), {0, 68}) : nullptr;
    if (!title_) return;
    title_->setScale(0.75f);
    title_->setVisible(!titleHidden_);
}
void HeadPlate::hideTitle(bool hidden) {
    titleHidden_ = hidden;
    if (title_) title_->setVisible(!hidden);
}

void HeadPlate::setHp(int64_t hp, int64_t max, Color color, bool always) {
    hp_ = max > 0 ? std::clamp(float(hp) / float(max), 0.f, 1.f) : 0;
    if (shown_ < 0 || shown_ < hp_) shown_ = hp_;
    barColor_ = color;
    always_ = always;
}

bool HeadPlate::hasBar() const { return hp_ >= 0 && (hp_ < 1 || always_) && ElementsManager::rules().showsHp; }

Rect HeadPlate::getBar() const {
    const Size size = isGreat_ ? Size{172, 10} : Size{66, 8};
    return {-size.width / 2, -1, size.width, size.height};
}

void HeadPlate::beGreat() {
    isGreat_ = true;
    nameLabel->setFontSize(21);
    nameLabel->setPosition(0, 23);
}

void HeadPlate::draw(Painter& painter) {
    constexpr float kQuick = 2.5f;  // bars a second
    const double now = Clock::seconds(), since = now - std::exchange(shownAt_, now);
    if (!hasBar()) return;
    shown_ = std::max(hp_, shown_ - kQuick * float(since));
    const Rect frame = getBar(), bar{frame.x + 1, frame.y + 1, frame.width - 2, frame.height - 2};
    painter.fill(frame, {0, 0, 0, 220});
    painter.fill(bar, {58, 20, 16, 255});
    painter.fill({bar.x, bar.y, bar.width * shown_, bar.height}, {150, 62, 30, 255});
    painter.fill({bar.x, bar.y, bar.width * hp_, bar.height}, barColor_);
    painter.fill({bar.x, bar.top() - 2, bar.width * hp_, 1}, {255, 255, 255, 90});
}

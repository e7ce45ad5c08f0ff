#include "gamecore/scene/elements/HeadPlate.h"

#include "engine/base/Singleton.h"
#include "engine/draw/Painter.h"
#include "gamecore/common/TitlePicture.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/ui.h"

static constexpr float kWidth = 64, kHeight = 6;

namespace {
struct Waiting {
    struct Plate {
        HeadPlate* plate;
        Painter::State place;
    };
    std::vector<Plate> plates;  // of one frame
};
}  // namespace

void HeadPlate::visit(Painter& painter) { singleton<Waiting>().plates.push_back({this, painter.state()}); }
void HeadPlate::showWaiting(Painter& painter) {
    const Painter::State outside = painter.state();
    auto& plates = singleton<Waiting>().plates;
    // the own one and bosses over the crowd's
    std::stable_partition(plates.begin(), plates.end(), [](const Waiting::Plate& p) { return !p.plate->always_; });
    for (auto& [plate, place] : plates) {
        painter.leave(place);
        plate->Node::visit(painter);
    }
    plates.clear();
    painter.leave(outside);
}

HeadPlate::HeadPlate(const std::string& name, Color color) {
    nameLabel = addChild(ui::newLabel(name, {.size = 16, .color = color, .stroke = 1}), {0, 18});
}

void HeadPlate::setFamily(const std::string& text) {
    if (text.empty() && !familyName) return;
    if (!familyName)
        familyName = addChild(ui::newLabel("", {.size = 14, .color = Color::hex(0xffdd67), .stroke = 1}), {0, 36});
    familyName->setString(text);
}

void HeadPlate::setTitle(int id) {
    if (std::exchange(titleId_, id) == id) return;
    if (title_) title_->removeSelf();
    title_ = id ? addChild(ui::newTitlePicture(id), {0, 66}) : nullptr;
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

void HeadPlate::draw(Painter& painter) {
    if (hp_ < 0 || (hp_ >= 1 && !always_) || !ElementsManager::rules().showsHp) return;
    shown_ = std::max(hp_, shown_ - 0.01f);
    const Rect bar{-kWidth / 2, 0, kWidth, kHeight};
    painter.fill({bar.x - 1, bar.y - 1, bar.width + 2, bar.height + 2}, {0, 0, 0, 200});
    painter.fill({bar.x, bar.y, bar.width * shown_, bar.height}, {255, 240, 200, 200});
    painter.fill({bar.x, bar.y, bar.width * hp_, bar.height}, barColor_);
    painter.fill({bar.x, bar.y + 4, bar.width * hp_, 1}, {255, 255, 255, 90});
}

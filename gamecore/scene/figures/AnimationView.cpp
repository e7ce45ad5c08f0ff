#include "gamecore/scene/figures/AnimationView.h"

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "gamecore/manager/TimerManager.h"

AnimationView::AnimationView(std::string_view folder, std::string_view id) { change(folder, id); }

void AnimationView::change(std::string_view folder, std::string_view id) {
    std::string key = std::string(folder) + std::string(id);
    if (key == key_) return;
    key_ = std::move(key);
    def_ = FigureDef::load(folder, id);
    playing_ = nullptr;
    // the old sheets stay on show until the new ones are there
    sheets_ = def_ && isOnScreen() ? AnimationManager::use(key_, *def_) : nullptr;
    if (!action_.empty()) startPlay(std::string(action_), direction_, loop_);
}

void AnimationView::onEnter() {
    if (def_ && !sheets_) sheets_ = AnimationManager::use(key_, *def_);
    if (!loop_) scheduleEnd();
}
void AnimationView::onExit() { sheets_.reset(); }

void AnimationView::startPlay(std::string_view action, int direction, bool loop) {
    const bool goesOn = loop && loop_ && action == action_ && playing_;
    action_ = action;
    direction_ = direction & 7;
    loop_ = loop;
    playing_ = nullptr;
    if (def_) {
        if (const auto found = def_->find(action_, direction_)) playing_ = found->action, mirrored_ = found->mirrored;
    }
    if (!goesOn) startedAt_ = Clock::seconds();
    if (!loop && isOnScreen()) scheduleEnd();
}

void AnimationView::scheduleEnd() {
    TimerManager::after(scope, std::max(getSeconds(), 0.01f), [this, started = startedAt_] {
        if (started != startedAt_ || loop_) return;  // something else plays by now
        if (const auto fn = onEnd_) fn();
    });
}

const FigureDef::Frame* AnimationView::frame() const {
    if (!playing_) return nullptr;
    if (frozen_ >= 0) return &playing_->frames[std::min(size_t(frozen_), playing_->frames.size() - 1)];
    return &playing_->at(float(Clock::seconds() - startedAt_) * speed_, loop_);
}

float AnimationView::getStandingHeight() const {
    const auto standing = def_ ? def_->find("stand", direction_) : std::nullopt;
    return standing ? -standing->action->frames[0].offset.y : 0;
}

Rect AnimationView::getVisibleBox() const {
    const auto* f = frame();
    if (!f) return {};
    const float x = mirrored_ ? -f->offset.x - f->source.width : f->offset.x;
    return {x, -f->offset.y - f->source.height, f->source.width, f->source.height};
}

void AnimationView::draw(Painter& painter) {
    if (!isReady()) return;
    const auto* f = frame();
    if (!f) return;
    const Color own = getColor(), tint = def_->sheets[f->sheet].tint;
    const Color both{uint8_t(own.r * tint.r / 255), uint8_t(own.g * tint.g / 255), uint8_t(own.b * tint.b / 255),
                     own.a};
    painter.part(*sheets_->pictures[f->sheet], f->source, getVisibleBox(), both, mirrored_);
}

/*
 * Plays the frames of one figure and keeps its former look at hand until the sheets of the new one
 * have arrived. change() swaps the look, startPlay() picks action and direction for both looks,
 * and draw() shows the frame that the time since startedAt_ selects. startedAt_ also marks which
 * play a pending timer belongs to. onEnter() fetches the sheets and onExit() lets them go.
 */
#include "gamecore/scene/figures/AnimationView.h"

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "gamecore/manager/TimerManager.h"

static constexpr float kLook = 0.02f;
static constexpr double kPatience = 1;  // a light that comes later than this says nothing any more

AnimationView::AnimationView(std::string_view folder, std::string_view id) { change(folder, id); }

void AnimationView::Look::find(std::string_view action, int direction) {
    playing = nullptr;
    if (!def) return;
    if (const auto found = def->find(action, direction)) playing = found->action, mirrored = found->mirrored;
}

void AnimationView::change(std::string_view folder, std::string_view id) {
    std::string key = std::string(folder) + std::string(id);
    if (key == key_) return;
    key_ = std::move(key);
    if (now_.isReady()) before_ = now_;
    now_ = {FigureDef::load(folder, id), nullptr};
    if (now_.def && isOnScreen()) now_.sheets = AnimationManager::use(key_, *now_.def);
    if (!action_.empty()) startPlay(std::string(action_), direction_, loop_);
}

void AnimationView::onEnter() {
    if (now_.def && !now_.sheets) now_.sheets = AnimationManager::use(key_, *now_.def);
    if (!loop_) scheduleEnd();
}
void AnimationView::onExit() {
    now_.sheets.reset();
    before_ = {};
}

void AnimationView::startPlay(std::string_view action, int direction, bool loop) {
    // Must be asked before find() below, which sets playing anew. After change() playing is null,
    // so another figure starts from time zero.
    const bool goesOn = loop && loop_ && action == action_ && now_.playing;
    action_ = action;
    direction_ = direction & 7;
    loop_ = loop;
    waits_ = false;
    now_.find(action_, direction_);
    before_.find(action_, direction_);
    if (!goesOn) startedAt_ = Clock::seconds();
    if (!loop && isOnScreen()) scheduleEnd();
}

/// What plays once begins when its pictures are there.
void AnimationView::scheduleEnd() {
    waits_ = now_.playing && !isReady() && Clock::seconds() < startedAt_ + kPatience;
    const float seconds = waits_ ? kLook : std::max(getSeconds(), 0.01f);
    // The start time tells one play from the next: a later startPlay() moves it, and the old timer
    // then does nothing. Pictures that arrive 0.3 s after the start move it to 0.3, so a play of
    // 0.5 s ends at about 0.8.
    TimerManager::after(scope, seconds, [this, started = startedAt_] {
        if (started != startedAt_ || loop_) return;  // something else plays by now
        if (waits_) {
            if (isReady()) startedAt_ = Clock::seconds();
            return scheduleEnd();
        }
        // A copy, because the callback may replace onEnd_ while it runs, as the one set in
        // PlayerFigure::play() does.
        if (const auto fn = onEnd_) fn();
    });
}

const FigureDef::Frame* AnimationView::frame() const {
    const FigureDef::Action* playing = shown().playing;
    if (!playing) return nullptr;
    if (frozen_ >= 0) return &playing->frames[std::min(size_t(frozen_), playing->frames.size() - 1)];
    return &playing->at(float(Clock::seconds() - startedAt_) * speed_, loop_);
}

float AnimationView::getStandingHeight() const {
    const auto standing = now_.def ? now_.def->find("stand", direction_) : std::nullopt;
    return standing ? -standing->action->frames[0].offset.y : 0;
}

Rect AnimationView::getVisibleBox() const {
    const auto* f = frame();
    if (!f) return {};
    // Offsets count downward from the anchor, the box upward. With offset x −20 and width 60 the
    // frame spans −20 to 40, and mirrored −40 to 20.
    const float x = shown().mirrored ? -f->offset.x - f->size.x : f->offset.x;
    return {x, -f->offset.y - f->size.y, f->size.x, f->size.y};
}

void AnimationView::draw(Painter& painter) {
    if (now_.isReady() && before_.def) before_ = {};
    const Look& look = shown();
    const auto* f = look.isReady() && !(waits_ && &look == &now_) ? frame() : nullptr;
    if (!f) return;
    const Color own = getColor(), tint = look.def->sheets[f->sheet].tint;
    const Color both{uint8_t(own.r * tint.r / 255), uint8_t(own.g * tint.g / 255), uint8_t(own.b * tint.b / 255),
                     own.a};
    painter.part(*look.sheets->pictures[f->sheet], f->source, getVisibleBox(), both, look.mirrored);
}

#include "gamecore/figures/AnimationView.h"

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "gamecore/manager/TimerManager.h"

static constexpr float kLook = 0.02f, kFlash = 0.36f, kHot = 0.13f, kGlows = 0.8f;
static constexpr int kTinted = 2;       // layers of light, so that a black beast shines, too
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
    if (!loop_) scheduleEnd(getSeconds());
}
void AnimationView::onExit() {
    now_.sheets.reset();
    before_ = {};
}

void AnimationView::startPlay(std::string_view action, int direction, bool loop) {
    const bool goesOn = loop && loop_ && action == action_ && now_.playing;
    action_ = action;
    direction_ = direction & 7;
    loop_ = loop;
    waits_ = false;
    now_.find(action_, direction_);
    before_.find(action_, direction_);
    if (!goesOn) startedAt_ = Clock::seconds(), heldUntil_ = 0;
    if (!loop && isOnScreen()) scheduleEnd(getSeconds());
}

/// What plays once begins when its pictures are there.
void AnimationView::scheduleEnd(float seconds) {
    waits_ = now_.playing && !isReady() && Clock::seconds() < startedAt_ + kPatience;
    TimerManager::after(scope, waits_ ? kLook : std::max(seconds, 0.01f), [this, started = startedAt_] {
        if (started != startedAt_ || loop_) return;  // something else plays by now
        if (waits_) {
            if (isReady()) startedAt_ = Clock::seconds();
            return scheduleEnd(getSeconds());
        }
        if (const auto fn = onEnd_) fn();
    });
}

void AnimationView::setSpeed(float speed) {
    const float before = std::exchange(speed_, speed);
    if (before == speed || speed <= 0) return;
    const double now = std::max(Clock::seconds(), heldUntil_);
    startedAt_ = now - (now - startedAt_) * before / speed;
}

void AnimationView::hold(float seconds) {
    const double now = Clock::seconds();
    if (waits_ || now < heldUntil_) return;
    heldUntil_ = now + seconds;
    startedAt_ += seconds;
    if (!loop_) scheduleEnd(float(startedAt_ + getSeconds() - now));
}
void AnimationView::flash(Color light) {
    light_ = light;
    litAt_ = Clock::seconds();
}

const FigureDef::Frame* AnimationView::frame() const {
    const FigureDef::Action* playing = shown().playing;
    if (!playing) return nullptr;
    if (frozen_ >= 0) return &playing->frames[std::min(size_t(frozen_), playing->frames.size() - 1)];
    return &playing->at(float(std::max(Clock::seconds(), heldUntil_) - startedAt_) * speed_, loop_);
}

float AnimationView::getStandingHeight() const { return now_.def ? now_.def->heights[size_t(direction_)] : 0; }

static Rect boxOf(const FigureDef::Frame& f, bool mirrored) {
    return {mirrored ? -f.offset.x - f.size.x : f.offset.x, -f.offset.y - f.size.y, f.size.x, f.size.y};
}
Rect AnimationView::getVisibleBox() const {
    const auto* f = frame();
    return f ? boxOf(*f, shown().mirrored) : Rect{};
}
Rect AnimationView::getWholeBox() const {
    Rect whole = getVisibleBox();
    if (const auto* playing = shown().playing)
        for (const auto& f : playing->frames) whole = whole.joined(boxOf(f, shown().mirrored));
    return whole;
}

/// Its files were not on the device yet.
void AnimationView::lookAgain() {
    now_.def = FigureDef::load("", key_);
    if (!now_.def) return;
    now_.sheets = AnimationManager::use(key_, *now_.def);
    if (!action_.empty()) now_.find(action_, direction_);
}

void AnimationView::draw(Painter& painter) {
    if (!now_.def && !key_.ends_with('/')) lookAgain();
    if (now_.isReady() && before_.def) before_ = {};
    if (other_ && other_->shown().isReady()) return;
    const Look& look = shown();
    const auto* f = look.isReady() && !(waits_ && &look == &now_) ? frame() : nullptr;
    if (!f) return;
    const Color own = getColor(), tint = look.def->sheets[f->sheet].tint;
    const Color both{uint8_t(own.r * tint.r / 255), uint8_t(own.g * tint.g / 255), uint8_t(own.b * tint.b / 255),
                     own.a};
    const auto show = [&](Color color, Vec2 aside = {}) {
        Rect box = getVisibleBox();
        box.x += aside.x, box.y += aside.y;
        painter.part(*look.sheets->pictures[f->sheet], f->source, box, color, look.mirrored);
    };
    const auto addLight = [&](int opacity, int layers, Color color, Vec2 aside = {}) {
        const Painter::State outside = painter.enter({}, opacity, false, true);
        for (int i = 0; i < layers; ++i) show(color, aside);
        painter.leave(outside);
    };
    if (soft_) {
        // what is dimmed or fades away covers less and less of what lies behind: it stays light, and never turns grey
        const float passed =
            loop_ ? 0 : std::min(1.f, float(Clock::seconds() - startedAt_) / std::max(getSeconds(), 0.01f));
        Painter::State outside =
            painter.enter({}, int(float(cover_) * painter.state().opacity * (1 - passed * passed)), false, false);
        show(both);
        painter.leave(outside);
        outside = painter.enter({}, 210, false, true);
        show(both);
        painter.leave(outside);
    } else {
        // a blow is seen in the whole pack at once: a burning edge and a breath of red, for more would skin a white beast
        const float since = litAt_ < 0 ? kGlows : float(Clock::seconds() - litAt_);
        const float lit = std::clamp((kFlash - since) / (kFlash - kHot), 0.f, 1.f);
        // the edge glows on as long as the number that tells of the blow
        const bool isWhole = painter.state().opacity > 0.99f;  // no edge while it fades
        const float glow = litAt_ < 0 || !isWhole ? 0 : std::clamp((kGlows - since) / (kGlows - kHot), 0.f, 1.f);
        if (glow > 0)
            for (const Vec2 aside : {Vec2{-2, 0}, {2, 0}, {0, -1.5f}, {0, 2}})
                addLight(int(255 * glow), 2, light_, aside);
        if (outlined_ && isWhole) {
            for (const Vec2 aside : {Vec2{-1.5f, 0}, {1.5f, 0}, {0, 1.5f}, {0, -1.5f}})
                addLight(255, 3, {255, 255, 190, 255}, aside);
            show({0, 0, 0, 110});  // its shadow does not shine either
        }
        const bool isRimmed = rimmed_ && isWhole;
        constexpr Color kSun{255, 236, 196, 255};  // the blue of its shadow stays dark
        // it fades outward: a firm line would cut the figure out of its land
        constexpr float kEdge = 1.5f, kCore = 0.7f;
        if (isRimmed) addLight(85, 1, kSun, {-kEdge, kEdge});
        if (isRimmed && !look.def->girth) addLight(110, 1, kSun, {-kCore, kCore});
        const bool isHot = light_.g > 200;
        const auto heated = [lit](uint8_t c, float least) { return uint8_t(float(c) * (1 - lit * (1 - least))); };
        show(isHot ? Color{both.r, heated(both.g, 0.98f), heated(both.b, 0.97f), both.a} : both);
        if (rimmed_) addLight(40, 1, both);  // also where its shape is drawn over the lights of blows
        // its shape comes back first
        if (lit > 0) addLight(int((isHot ? 8 : 150) * lit * lit), kTinted, isHot ? Color{255, 52, 16, 255} : light_);
    }
}

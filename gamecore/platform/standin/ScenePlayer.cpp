/*
 * Plays a film of about 19 seconds made of still pictures, captions, sparks and sounds. The
 * constructor of Film lays out the timetable at once: the acts schedule their steps with at() and
 * move now_ on, so they must be called in the order they are seen. scene() lays a new picture over
 * the last and has that one removed; shown_ is the youngest. ScenePlayer puts up the stage and
 * passes its end on as Completed.
 */
#include "gamecore/platform/standin/ScenePlayer.h"

#include "engine/app/App.h"
#include "engine/node/Action.h"
#include "engine/node/Particles.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kFade = 0.6f, kBar = 66;  // of black above and below, where the words stand

/// The stage, and what comes onto it at its time.
class Film : public ClipNode {
public:
    Film(Size size, std::function<void()> onEnd) : ClipNode(size), size_(size) {
        for (const float y : {0.f, size.height - kBar})
            addChild(make<ColorBox>(Size{size.width, kBar}, ui::color::black), Vec2{0, y}, 15);
        // The dragon starts at 0, the hero at 8.6, the title at 12.8, and the end is at 18.8.
        // onEnd comes after the three because it needs the now_ they have summed up.
        dragon();
        hero();
        title();
        at(now_, std::move(onEnd));
    }

private:
    /// How the eye moves over a picture: how near it is, and how far beside its middle, in widths of the screen.
    struct Look {
        // At near 1 the picture just covers the screen. Its sides stay out of view while aside *
        // near is at most (near - 1) / 2: near 1.25 with aside -0.095 uses 0.119 of 0.125.
        float near = 1, aside = 0, up = 0;
    };

    void at(float second, std::function<void()> fn) {
        runAction(action::sequence(action::wait(second), action::call(std::move(fn))));
    }

    /// A new picture over the last one.
    Node* scene(const char* picture, Look from, Look to, float seconds, float fade = kFade) {
        auto scene = make<Node>(size_);
        auto ground = ui::newSpr(picture);
        const Size own = ground->getContentSize();
        // The larger ratio covers both directions: a 1000 x 600 screen and a 500 x 400 picture
        // give max(2, 1.5) = 2.
        const float whole = std::max(size_.width / own.width, size_.height / own.height);
        const auto place = [&](Look look) {
            // The shift grows with the nearness, so equal values of aside and up keep the same
            // spot in the middle at any zoom. A positive aside moves the picture left and shows
            // more of its right.
            return scene->getBox().center() - Vec2{look.aside, look.up} * (size_.width * look.near);
        };
        ground->setScale(whole * from.near);
        ground->setPosition(place(from));
        ground->runAction(action::scaleTo(seconds, whole * to.near, Ease::SineOut));
        ground->runAction(action::moveTo(seconds, place(to), Ease::SineOut));
        scene->addChild(std::move(ground), -1);
        scene->setOpacity(0);
        scene->runAction(action::fadeIn(fade));
        // The old picture stays beneath until the new one is opaque, or the fade would show what
        // is behind both.
        if (Node* before = std::exchange(shown_, scene.get()))
            before->runAction(action::sequence(action::wait(fade), action::removeSelf()));
        return addChild(std::move(scene));
    }
    void say(const char* words, float seconds) {
        auto caption = ui::newCaption(words, 36);
        caption->setOpacity(0);
        // Both fades are within `seconds`: 3.6 leaves 2.2 of full view, and it takes at least 1.4
        // for the wait not to be negative.
        caption->runAction(action::sequence(action::fadeIn(0.7f), action::wait(seconds - 1.4f), action::fadeOut(0.7f),
                                            action::removeSelf()));
        addChild(std::move(caption), Vec2{size_.width / 2, kBar / 2}, 20);
    }
    /// The wind blows them from the dragon to whoever stands against him.
    void embers(Node& scene) {
        scene.addChild(std::make_unique<Particles>(Particles::Options{.picture = Pictures::find("particle/spark.png"),
                                                                      .count = 90,
                                                                      .life = {4, 2},
                                                                      .angle = {160, 20},
                                                                      .area = {size_.width / 2, size_.height / 2},
                                                                      .size = {10, 6},
                                                                      .endSize = {3},
                                                                      .color = {255, 170, 80},
                                                                      .endColor = {255, 90, 20, 0},
                                                                      .additive = true,
                                                                      .speed = {190, 80}}),
                       Vec2{size_.width * 0.6f, size_.height / 2}, 9);
    }
    void flash(Color color) {
        auto light = make<ColorBox>(size_, color);
        light->runAction(action::sequence(action::fadeOut(0.7f), action::removeSelf()));
        // Over the pictures but under the bars at 15, so these stay black behind the words.
        addChild(std::move(light), 14);
    }
    void quake(Node& scene) {
        const Vec2 rest = scene.getPosition();
        std::vector<std::unique_ptr<Action::Step>> steps;
        // Fifteen moves of 0.04 take 0.6 seconds: 14 goes to (-14, -9.8), 13 to (13, -9.1), 12 to
        // (-12, 8.4), and 0 ends at rest. The scene is shaken while the eye's movement acts on the
        // ground within it, so the two don't fight over one position.
        for (int i = 14; i >= 0; --i)
            steps.push_back(
                action::moveTo(0.04f, rest + Vec2{float(i % 2 ? i : -i), float(i % 3 ? -i : i) * 0.7f}).step);
        scene.runAction(action::sequence(std::move(steps)));
    }

    void dragon() {
        scene("platform/filmSleep.jpg", {1}, {1.04f}, 1.3f);
        at(1.1f, [this] {  // the eye opens
            embers(*scene("platform/filmEye.jpg", {1.03f}, {1.2f}, 4, 0.14f));
            flash({255, 150, 50, 110});
            GameMusicManager::playEffect("sounds/02zd072.mp3");
            say("魔龙苏醒，咸阳告急", 3.6f);
        });
        now_ = 4.6f;
        at(now_, [this] {  // his body moves past
            Node* claw = scene("platform/filmClaw.jpg", {1.35f, 0.06f, -0.02f}, {1.25f, -0.095f, 0.01f}, 3.6f, 0.25f);
            embers(*claw);
            GameMusicManager::playEffect("sounds/j2_fentianhuo.mp3");
            say("天下大乱，群雄逐鹿", 3.8f);
            // Counted from this callback, so it comes at 6.2 of the film; claw is not replaced
            // before 8.6.
            at(1.6f, [this, claw] { quake(*claw); });
        });
        now_ += 4;
    }

    void hero() {
        at(now_, [this] {
            embers(*scene("platform/filmHero.jpg", {1.25f, 0.03f, 0.03f}, {1.02f}, 4.4f, 0.25f));
            GameMusicManager::playEffect("sounds/create_zhanshi.mp3");
            flash({255, 240, 200, 120});
            say("少年拔剑，一战封神", 4);
        });
        now_ += 4.2f;
    }

    void title() {
        at(now_, [this] {  // back from his jaws until all is seen
            Node* all = scene("platform/loginBj.jpg", {2.1f, 0.22f, 0.03f}, {1.02f}, 1.8f, 0.25f);
            embers(*all);
            flash({255, 140, 60, 150});
        });
        at(now_ + 1.4f, [this] {
            flash({255, 255, 255});
            auto logo = ui::newSpr("platform/loginLogo.png");
            // It falls from three times its size and, with BackOut, dips a little below 1.1 before
            // it settles.
            logo->setScale(3);
            logo->setOpacity(0);
            logo->runAction(action::fadeIn(0.3f));
            logo->runAction(action::scaleTo(0.45f, 1.1f, Ease::BackOut));
            addChild(std::move(logo), Vec2{size_.width / 2, size_.height * 0.74f}, 19);
            GameMusicManager::playEffect("sounds/j2_shenliwuqiong.mp3");
            quake(*shown_);
        });
        now_ += 6;
        // The black is complete just as the film ends: 18.0 + 0.8 = 18.8.
        at(now_ - 0.8f, [this] {
            auto night = make<ColorBox>(size_, ui::color::black);
            night->setOpacity(0);
            night->runAction(action::fadeIn(0.8f));
            addChild(std::move(night), 30);
        });
    }

    Size size_;
    Node* shown_ = nullptr;
    float now_ = 0;
};

}  // namespace

void ScenePlayer::play() {
    // After Completed the stage stays, all black, until stop() removes it.
    stage_ = addChild(make<Film>(getContentSize(), [this] { event(Event::Completed); }));
    scope.add(App::paused().connect([this] { event(Event::Paused); }));
    GameMusicManager::playLoginMusic();
    event(Event::Playing);
}

void ScenePlayer::stop() {
    // A second stop() finds no stage and just reports Stopped again.
    if (Node* stage = std::exchange(stage_, nullptr)) stage->removeSelf();
    event(Event::Stopped);
}

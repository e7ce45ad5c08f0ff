#include "gamecore/platform/standin/ScenePlayer.h"

#include "engine/app/App.h"
#include "engine/node/Action.h"
#include "engine/node/Particles.h"
#include "gamecore/common/Leaders.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/scene/figures/PlayerFigure.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kFade = 0.8f, kBar = 66;  // of black above and below, where the words stand

struct Hero {
    int sex, weapon, clothes;
    const char *light, *sound;
};
constexpr Hero kHeroes[] = {{1, 1011008, 1021010, "zhanshitx1", "sounds/create_zhanshi.mp3"},
                            {2, 1012008, 1022008, "fashitx1", "sounds/create_fashi.mp3"},
                            {2, 1013010, 1023008, "daoshitx1", "sounds/create_daoshi.mp3"}};
constexpr const char *kDragon = "10004001", *kBlackDragon = "10004120";

/// The stage, and what comes onto it at its time.
class Film : public ClipNode {
public:
    Film(Size size, std::function<void()> onEnd) : ClipNode(size), size_(size) {
        for (const float y : {0.f, size.height - kBar})
            addChild(make<ColorBox>(Size{size.width, kBar}, ui::color::black), Vec2{0, y}, 15);
        valley();
        dragons();
        heroes();
        battle();
        title();
        at(now_, std::move(onEnd));
    }

private:
    void at(float second, std::function<void()> fn) {
        runAction(action::sequence(action::wait(second), action::call(std::move(fn))));
    }

    /// A new picture over the last one; the eye moves slowly towards it.
    Node* scene(const char* picture, Color light, float nearer) {
        auto scene = make<Node>(size_);
        scene->setAnchorPoint({0.5f, 0.5f});
        auto ground = ui::newSpr(picture);
        ground->setColor(light);
        const Size own = ground->getContentSize();
        ground->setScale(std::max(size_.width / own.width, size_.height / own.height));
        scene->addChild(std::move(ground), scene->getBox().center(), -1);
        scene->setOpacity(0);
        scene->runAction(action::fadeIn(kFade));
        scene->runAction(action::scaleTo(9, nearer));
        if (Node* before = std::exchange(shown_, scene.get()))
            before->runAction(action::sequence(action::wait(kFade), action::removeSelf()));
        return addChild(std::move(scene), getBox().center());
    }
    /// In front of the land, at its edges, however near it comes.
    void leaders(float seconds) {
        Node* host = addChild(make<Node>(size_), 8);
        ui::addLeaders(*host, {0, kBar - 40, size_.width, size_.height - 2 * kBar + 40}, size_.width * 0.4f, 0);
        host->setOpacity(0);
        host->runAction(action::sequence(action::fadeIn(kFade), action::wait(seconds - kFade), action::fadeOut(kFade),
                                         action::removeSelf()));
    }
    void say(const char* words, float seconds) {
        auto caption = ui::newCaption(words, 36);
        caption->setOpacity(0);
        caption->runAction(action::sequence(action::fadeIn(0.9f), action::wait(seconds - 1.8f), action::fadeOut(0.9f),
                                            action::removeSelf()));
        addChild(std::move(caption), Vec2{size_.width / 2, kBar / 2}, 20);
    }
    void embers(Node& scene, Color color) {
        scene.addChild(std::make_unique<Particles>(Particles::Options{.picture = Pictures::find("particle/spark.png"),
                                                                      .count = 70,
                                                                      .life = {5, 2},
                                                                      .angle = {70, 25},
                                                                      .area = {size_.width / 2, 20},
                                                                      .size = {10, 6},
                                                                      .endSize = {3},
                                                                      .color = color,
                                                                      .endColor = color.withAlpha(0),
                                                                      .additive = true,
                                                                      .speed = {110, 50}}),
                       Vec2{size_.width / 2, 0}, 9);
    }
    void flash(Color color) {
        auto light = make<ColorBox>(size_, color);
        light->runAction(action::sequence(action::fadeOut(0.7f), action::removeSelf()));
        addChild(std::move(light), 14);
    }
    void quake(Node& scene) {
        const Vec2 rest = scene.getPosition();
        std::vector<std::unique_ptr<Action::Step>> steps;
        for (int i = 14; i >= 0; --i)
            steps.push_back(
                action::moveTo(0.04f, rest + Vec2{float(i % 2 ? i : -i), float(i % 3 ? -i : i) * 0.7f}).step);
        scene.runAction(action::sequence(std::move(steps)));
    }
    Node* beast(Node& scene, const char* id, const char* does, int direction, Vec2 at, float scale) {
        auto beast = make<AnimationView>(AnimationManager::TYPE_MONSTER, id);
        beast->startPlay(does, direction);
        beast->setScale(scale);
        return scene.addChild(std::move(beast), at, 2);
    }

    void valley() {
        embers(*scene("platform/loading.jpg", {255, 255, 255}, 1.16f), {255, 200, 110});
        leaders(5);
        at(0.8f, [this] { say("天下大乱，群雄逐鹿", 4.2f); });
        now_ = 5;
    }

    void dragons() {
        at(now_, [this] {
            Node* sky = scene("platform/loginBj.jpg", {190, 84, 66}, 1.12f);
            embers(*sky, {255, 120, 40});
            const float w = size_.width;
            Node* dragon = beast(*sky, kDragon, "walk", 5, {w + 160, 470}, 1.9f);
            dragon->runAction(action::moveTo(3.2f, {w * 0.62f, 250}, Ease::SineOut));
            Node* black = beast(*sky, kBlackDragon, "walk", 3, {-200, 520}, 1.5f);
            black->runAction(action::moveTo(3.8f, {w * 0.24f, 290}, Ease::SineOut));
            for (int i = 0; i < 6; ++i)
                AnimationManager::showEffect(
                    sky, {.id = "huoqiang", .at = {w * (0.1f + 0.16f * float(i)), 70 + 26.f * float(i % 2)}, .z = 3});
            say("魔龙苏醒，咸阳告急", 4.6f);
            GameMusicManager::playEffect("sounds/02zd072.mp3");
            at(2.9f, [this, sky, dragon = static_cast<AnimationView*>(dragon)] {
                dragon->startPlay("attack", 5);
                GameMusicManager::playEffect("sounds/j2_fentianhuo.mp3");
                flash({255, 140, 60, 150});
                quake(*sky);
            });
        });
        now_ += 5.4f;
    }

    void heroes() {
        at(now_, [this] {
            Node* hall = scene("#createRole/bg.png", {150, 140, 170}, 1.08f);
            for (int i = 0; i < 3; ++i)
                at(0.3f + 1.3f * float(i), [this, hall, i] {
                    const Hero& hero = kHeroes[i];
                    const Vec2 feet{size_.width * (0.22f + 0.28f * float(i)), 150};
                    auto who = make<Node>();
                    AnimationManager::showEffect(who.get(), {.id = hero.light, .at = {0, 190}});
                    who->addChild(
                        ui::createPlayerManager(hero.sex, {.weapon = hero.weapon, .clothes = hero.clothes}, 1.25f),
                        Vec2{}, 1);
                    who->setOpacity(0);
                    who->runAction(action::fadeIn(0.5f));
                    who->runAction(action::moveTo(0.5f, feet, Ease::QuadOut));
                    hall->addChild(std::move(who), feet + Vec2{0, 40}, 2);
                    GameMusicManager::playEffect(hero.sound);
                    flash({255, 255, 255, 60});
                });
            say("少年拔剑，一战封神", 5);
        });
        now_ += 5.8f;
    }

    void battle() {
        at(now_, [this] {
            Node* field = scene("platform/loginBj.jpg", {200, 130, 120}, 1.2f);
            embers(*field, {255, 120, 40});
            const float w = size_.width;
            const Vec2 prey{w * 0.7f, 130};
            beast(*field, kDragon, "attack", 6, prey, 2.1f);
            for (int i = 0; i < 3; ++i) {
                auto who = make<PlayerFigure>();
                who->updateSkin(kHeroes[i].sex, {.weapon = kHeroes[i].weapon, .clothes = kHeroes[i].clothes});
                who->play(i ? AnimationManager::ACTION_MAGIC : AnimationManager::ACTION_ATTACK, 2);
                who->setScale(1.9f);
                const float row = float(i ? 3 - i : 0);  // the warrior in front
                field->addChild(std::move(who), Vec2{w * (0.46f - 0.14f * row), 100 + 18 * row}, 5 - int(row));
            }
            constexpr std::pair<const char*, const char*> kBlows[] = {
                {"liehuojianfa", "liehuojianfa"}, {"skilldiyuleiguang", "shang203"}, {"skillqianlei", "mubiao106"}};
            for (int i = 0; i < 3; ++i)
                at(0.7f + 0.8f * float(i), [this, field, prey, blow = kBlows[i]] {
                    AnimationManager::showEffect(
                        field, {.id = blow.first, .action = blow.second, .at = prey + Vec2{-30, 10}, .z = 8})
                        ->setScale(1.7f);
                    GameMusicManager::playEffect("sounds/j2_leidianshu.mp3");
                    flash({200, 210, 255, 110});
                    quake(*field);
                });
        });
        now_ += 3.8f;
    }

    void title() {
        at(now_, [this] {
            Node* gate = scene("platform/gate.jpg", {255, 255, 255}, 1.06f);
            embers(*gate, {255, 190, 90});
            leaders(4.2f);
            flash({255, 255, 255});
            auto logo = ui::newSpr("platform/loginLogo.png");
            logo->setScale(3);
            logo->setOpacity(0);
            logo->runAction(action::fadeIn(0.3f));
            logo->runAction(action::scaleTo(0.45f, 1.25f, Ease::BackOut));
            addChild(std::move(logo), Vec2{size_.width / 2, size_.height * 0.6f}, 19);
            GameMusicManager::playEffect("sounds/j2_shenliwuqiong.mp3");
            quake(*gate);
        });
        now_ += 4.2f;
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
    stage_ = addChild(make<Film>(getContentSize(), [this] { event(Event::Completed); }));
    scope.add(App::paused().connect([this] { event(Event::Paused); }));
    GameMusicManager::playLoginMusic();
    event(Event::Playing);
}

void ScenePlayer::stop() {
    if (Node* stage = std::exchange(stage_, nullptr)) stage->removeSelf();
    event(Event::Stopped);
}

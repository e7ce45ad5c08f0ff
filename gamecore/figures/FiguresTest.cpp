#include <deque>
#include <filesystem>
#include <thread>

#include "engine/draw/Renderer.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/MonsterAnimation.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/ui/TestStage.h"

namespace {

std::vector<const AnimationView*> partsOf(const PlayerFigure& figure) {
    std::vector<const AnimationView*> parts;
    for (auto& child : figure.getChildren()) parts.push_back(dynamic_cast<const AnimationView*>(child.get()));
    return parts;
}

class Figures : public TestStage {
protected:
    /// Frames until everything of a figure is there; the pictures are decoded beside the game.
    static bool arrives(const PlayerFigure& figure) {
        for (int i = 0; i < 10000; ++i) {
            const auto parts = partsOf(figure);
            if (std::all_of(parts.begin(), parts.end(), [](auto* p) { return p->isReady(); })) return true;
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            frames(1 / 60.f);
        }
        return false;
    }
    static PlayerFigure* stand(const FigureParts& parts, Vec2 at = {}) {
        auto figure = std::make_unique<PlayerFigure>();
        figure->updateParts(parts);
        return LayerManager().sceneLayer->addChild(std::move(figure), at);
    }
};

/// What the parts of a figure show at this moment.
std::vector<Rect> boxesOf(const PlayerFigure& figure) {
    std::vector<Rect> boxes;
    for (const AnimationView* part : partsOf(figure)) boxes.push_back(part->getVisibleBox());
    return boxes;
}

}  // namespace

TEST_F(Figures, WhatALookIsMadeOf) {
    const struct {
        const char* what;
        int sex;
        p_skin skin;
        FigureParts parts;
    } cases[] = {
        {"nothing worn", 2, {}, {"scene/player/", "21020009", "", "", ""}},
        {"dressed and armed",
         1,
         {.weapon = 1011001, .clothes = 1021001, .fashion_wing = 1230001},
         {"scene/player/", "11021001", "", "11230001", "11011001"}},
        {"riding: no weapon",
         1,
         {.weapon = 1011001, .clothes = 1021001, .mounts = 1240005, .fashion_wing = 1230001},
         {"scene/player/", "h11020009", "1240005", "h11230001", "", 0, "h11021001c"}},
        {"one with the mount, its picture missing",
         1,
         {.weapon = 1011001, .mounts = 9900001, .fashion_wing = 1230001},
         {"scene/player/", "h11020009", "", "", ""}},
        {"a monster's form", 1, {.skinid = 10005, .weapon = 1011001}, {"scene/monster/", "10005", "", "", ""}},
        {"one that is missing", 1, {.skinid = 99999}, {"scene/monster/", "40001", "", "", ""}},
        {"clothes count more than a form",
         1,
         {.skinid = 10005, .clothes = 1021001},
         {"scene/player/", "11021001", "", "", ""}},
        {"things without a picture",
         2,
         {.weapon = 7, .clothes = 7, .fashion_wing = 7},
         {"scene/player/", "21020009", "", "21230001", "21010001"}},
    };
    for (auto& c : cases) EXPECT_EQ(getFigureParts(c.sex, c.skin), c.parts) << c.what;
}

TEST_F(Figures, WindowsShowTheLargeDrawingsThatThereAre) {
    EXPECT_EQ(ui::getLarge("scene/monster/", "10004128"), "10004128_1");
    EXPECT_EQ(ui::getLarge("scene/monster/", "40001"), "40001");  // painted for maps alone
    EXPECT_EQ(ui::getLarge("scene/npc/", "n001"), "n001_1");
    EXPECT_EQ(ui::getLarge("scene/monster/", "10004101", 200), "10004101_1");
    EXPECT_EQ(ui::getLarge("scene/monster/", "10004101", 380), "10004101_2");  // the guardian's own window
}

TEST_F(Figures, EveryPartPlaysInTheBodysTime) {
    const std::vector<const char*> figures[] = {
        {"11021001", "21022004", "11011001", "21012007", "11230001", "21230019"},
        {"h11020009", "h21020009", "h11230001", "1240001", "1240022"}};
    for (auto& ids : figures) {
        const auto body = FigureDef::load("scene/player/", ids[0]);
        for (const char* id : ids) {
            const auto part = FigureDef::load("scene/player/", id);
            ASSERT_TRUE(part) << id;
            for (auto& [name, action] : part->actions)
                if (const auto same = body->actions.find(name); same != body->actions.end()) {
                    EXPECT_FLOAT_EQ(action.seconds, same->second.seconds) << id << ' ' << name;
                }
        }
    }
}

TEST_F(Figures, AWeaponTakenWhileRunningIsInStep) {
    const FigureParts armed = getFigureParts(1, {.weapon = 1011001, .clothes = 1021001, .fashion_wing = 1230001});
    FigureParts bare = armed;
    bare.weapon.clear();
    PlayerFigure *one = stand(armed), *other = stand(bare);
    one->play("run", 2);
    other->play("run", 2);
    frames(0.2f);
    other->updateParts(armed);
    for (int dir = 0; dir < 8; ++dir) {
        one->turn(dir);
        other->turn(dir);
        frames(0.07f);
        EXPECT_EQ(boxesOf(*one), boxesOf(*other)) << "direction " << dir;
    }
}

TEST_F(Figures, AStrikeHeldByABlowEndsLaterAndOnce) {
    Renderer::start({});
    PlayerFigure* figure = stand(getFigureParts(1, {.weapon = 1011001, .clothes = 1021001}));
    ASSERT_TRUE(arrives(*figure));
    int ended = 0;
    figure->play("attack", 2, false, [&] { ++ended; });
    frames(0.1f);
    const auto before = boxesOf(*figure);
    figure->hold(0.3f);
    frames(0.25f);
    EXPECT_EQ(boxesOf(*figure), before);
    frames(figure->getSeconds() - 0.1f);
    EXPECT_EQ(ended, 0);
    EXPECT_NE(boxesOf(*figure), before);
    frames(0.2f);
    EXPECT_EQ(ended, 1);
    Renderer::stop();
}

TEST_F(Figures, WhatIsPaintedLaterIsShownThen) {
    const std::string folder = testing::TempDir() + "late/", body = "scene/player/21020009.fig";
    std::filesystem::remove_all(folder);
    std::filesystem::create_directories(folder + "scene/player");
    Files::addRoot(folder);
    Renderer::start({});
    auto* beast = put(make<AnimationView>("scene/player/", "late"));
    beast->startPlay("stand");
    auto* hero = put(make<PlayerFigure>());
    constexpr int kClothes = 77;
    hero->updateSkin(2, {.clothes = kClothes});
    Renderer::read(Screen::root());
    EXPECT_EQ(hero->getParts().body, "21020009") << "a stand-in";
    for (const char* name : {"late", "277"})
        std::filesystem::copy(Files::find(body), folder + "scene/player/" + name + ".fig");
    frames(6);
    Renderer::read(Screen::root());
    EXPECT_EQ(hero->getParts().body, "277");
    EXPECT_TRUE(arrives(*hero));
    for (int i = 0; i < 10000 && !beast->isReady(); ++i) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        frames(1 / 60.f);
    }
    EXPECT_TRUE(beast->isReady());
    EXPECT_GT(beast->getVisibleBox().height, 0);
    Renderer::stop();
}

TEST(FigureDef, WhoNeverWalksRuns) {
    const auto hero = FigureDef::parse(
        "figure hero dirs 1\nsheet a.webp\naction stand_d0 1\n0 0 0 8 8 0 0 9\naction run_d0 1\n0 8 0 8 8 0 0 9\n");
    ASSERT_TRUE(hero);
    EXPECT_EQ(hero->find("walk", 0)->action, &hero->actions.at("run_d0"));
}

TEST(FigureDef, ItsNumbersMayBeNegativeButNeverMissing) {
    const auto parse = [](const std::string& frame) {
        return FigureDef::parse("figure beast dirs 1\nsheet a.webp\naction stand_d0 1\n" + frame + "\n");
    };
    const auto beast = parse("0 10 20 8 9 -14 305\t12 \r");
    ASSERT_TRUE(beast);
    const auto& frame = beast->actions.at("stand_d0").frames.front();
    EXPECT_EQ(frame.source, (Rect{10, 20, 8, 9}));
    EXPECT_EQ(frame.offset, (Vec2{-14, 305}));
    EXPECT_FLOAT_EQ(frame.seconds, 0.2f);
    for (const char* broken : {"0 0 0 8 8 0 0", "0 0 0 8 8 - 0 9", "0 0 0 8 wide 0 0 9", "1 0 0 8 8 0 0 9"})
        EXPECT_FALSE(parse(broken)) << broken;
}

TEST_F(Figures, SixtyComeAndGoUnderTheMemoryLimit) {
    constexpr int kInSight = 12, kMinutes = 10;
    Renderer::start({});
    AnimationManager::init();
    const double base = Pictures::cachedMegabytes();
    AnimationManager::setMemoryLimits(base + 20, base + 12);
    std::vector<FigureParts> looks;
    for (int i = 0; i < 60; ++i) {
        const int category = i % 3 + 1, grade = i / 3 % 19 + 1, sex = category == 1 ? 1 : 2;
        looks.push_back(getFigureParts(sex, {.weapon = 1010000 + category * 1000 + grade,
                                             .clothes = 1020000 + category * 1000 + grade,
                                             .mounts = i % 7 == 0 ? 1240001 + i % 11 : 0,
                                             .fashion_wing = i % 4 == 0 ? 1230001 + i % 19 : 0}));
    }
    std::deque<PlayerFigure*> present;
    double most = 0;
    for (int second = 0; second < 60 * kMinutes; second += 2) {
        present.push_back(stand(looks[size_t(second / 2 * 7 % 60)]));
        ASSERT_TRUE(arrives(*present.back())) << "a part is missing after " << second << " s";
        if (present.size() > kInSight) {
            present.front()->removeSelf();
            present.pop_front();
        }
        for (int i = 0; i < 4; ++i) App::frame(0.5f);
        for (const PlayerFigure* figure : present)
            for (const AnimationView* part : partsOf(*figure)) ASSERT_TRUE(part->isReady()) << "taken away while shown";
        most = std::max(most, Pictures::cachedMegabytes());
    }
    EXPECT_LT(most, base + 260) << "what twelve different heroes take, some winged or mounted";
    for (PlayerFigure* figure : present) figure->removeSelf();
    for (int i = 0; i < 400; ++i) App::frame(0.5f);
    EXPECT_LT(Pictures::cachedMegabytes(), base + 20);
    Renderer::stop();
}

#include "gamecore/figures/AnimationManager.h"

#include <unordered_map>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/ui.h"

namespace AnimationManager {

namespace {

struct Record {
    std::shared_ptr<Sheets> sheets = std::make_shared<Sheets>();
    std::vector<PicturePtr> arrived;
    size_t missing = 0;
    double megabytes = 0;
    double releasedAt = -1;  // when the last user was seen gone
    Scope loads;
    bool isUsed() const { return sheets.use_count() > 1; }
};
struct Cache {
    std::unordered_map<std::string, std::unique_ptr<Record>> records;
    double beginFreeing = 360, endFreeing = 300;  // megabytes of all pictures; windows and map take some 150
    bool freeing = false;
};
Cache& cache() { return singleton<Cache>(); }

void arrived(const std::string& key, const FigureDef::Sheet& sheet, size_t number) {
    const auto it = cache().records.find(key);
    if (it == cache().records.end()) return;
    Record& record = *it->second;
    record.arrived[number] = Pictures::find(sheet.path);
    // a sheet that cannot be loaded leaves its frames out, it does not keep the others waiting
    if (!record.arrived[number]) {
        debugprint("no sheet " + sheet.path);
        record.arrived[number] = std::make_shared<Picture>();
    }
    if (--record.missing == 0) record.sheets->pictures = std::move(record.arrived);
}

}  // namespace

void init() {
    TimerManager::addTimer(
        "animfr", [](float) { freeResource(); }, 0.5f);
}

SheetsPtr use(const std::string& key, const FigureDef& def) {
    auto& record = cache().records[key];
    if (!record) {
        record = std::make_unique<Record>();
        record->missing = def.sheets.size();
        record->arrived.resize(def.sheets.size());
        for (size_t i = 0; i < def.sheets.size(); ++i) {
            const PicturePtr sheet = Pictures::find(def.sheets[i].path);  // kept, or its file would be opened twice
            if (sheet) record->megabytes += double(sheet->pixels.width) * double(sheet->pixels.height) * 4 / (1 << 20);
            Pictures::load(record->loads, def.sheets[i].path,
                           [key, sheet = def.sheets[i], i](bool) { arrived(key, sheet, i); });
        }
    }
    record->releasedAt = -1;
    return record->sheets;
}

void preload(std::string_view folder, std::string_view id) {
    if (const auto def = FigureDef::load(folder, id)) use(std::string(folder) + std::string(id), *def);
}

bool hasResource(std::string_view folder, std::string_view id) {
    const auto it = cache().records.find(std::string(folder) + std::string(id));
    return it != cache().records.end() && it->second->sheets->ready();
}

void setMemoryLimits(double begin, double end) { cache().beginFreeing = begin, cache().endFreeing = end; }

double shownMegabytes() {
    double all = 0;
    for (auto& [key, record] : cache().records)
        if (record->isUsed()) all += record->megabytes;
    return all;
}

/// The one that was left first is the least likely to come back. False when none can go.
static bool freeOldest(bool isPressing) {
    constexpr double kRest = 60;
    auto& records = cache().records;
    auto oldest = records.end();
    const auto comesBack = [&](const std::string& key, const Record& record) {  // as the light of the next blow
        return !isPressing && key.starts_with(TYPE_EFFECT) && Clock::seconds() - record.releasedAt < kRest;
    };
    for (auto it = records.begin(); it != records.end(); ++it)
        if (it->second->releasedAt >= 0 && !comesBack(it->first, *it->second) &&
            (oldest == records.end() || it->second->releasedAt < oldest->second->releasedAt))
            oldest = it;
    if (oldest == records.end()) return false;
    records.erase(oldest);  // whole: its pictures go as soon as nobody else shows them
    return true;
}

void freeResource() {
    constexpr double kPressing = 60;  // megabytes too many
    Cache& c = cache();
    for (auto& [key, record] : c.records)
        if (record->isUsed()) record->releasedAt = -1;
        else if (record->releasedAt < 0) record->releasedAt = Clock::seconds();
    // a new land brings its people at once: those of the last one make room for them, later they go one by one
    double size = Pictures::cachedMegabytes();
    do {
        if (size > c.beginFreeing) c.freeing = true;
        if (size < c.endFreeing) c.freeing = false;
        if (c.freeing) c.freeing = freeOldest(size > c.beginFreeing + kPressing);
        size = Pictures::cachedMegabytes();
    } while (c.freeing && size > c.beginFreeing);
}

AnimationView* showEffect(Node* parent, Effect e) {
    if (!parent) return nullptr;
    if (e.action.empty()) e.action = e.id;
    if (!FigureDef::load(TYPE_EFFECT, e.id)) e.id = e.action = "skillreplace";
    auto view = std::make_unique<AnimationView>(TYPE_EFFECT, e.id);
    view->setName(e.id);
    view->setAdditive(e.blend && !e.soft);
    view->setSoft(e.blend && e.soft);
    view->setSpeed(e.speed);
    view->setPosition(e.at);
    if (!e.loop)
        view->setTimeoutCallBack([view = Ref<AnimationView>(view.get()), onEnd = std::move(e.onEnd)] {
            if (onEnd) onEnd();
            if (view) view->removeSelf();
        });
    view->startPlay(e.action, e.direction, e.loop);
    return parent->addChild(std::move(view), e.z);
}

AnimationView* showBullet(Node* parent, std::string_view id, Vec2 from, Vec2 to, float seconds,
                          std::function<void()> onArrive) {
    AnimationView* bullet = showEffect(parent, {.id = std::string(id), .at = from, .direction = 0, .z = 1});
    if (!bullet) return nullptr;
    bullet->setRotation(std::atan2(to.x - from.x, to.y - from.y) * 180 / 3.14159265f);
    // its tail grows out of the hand that throws it, not over the thrower
    constexpr float kAtHand = 0.25f, kGrown = 0.7f;
    bullet->setScale(kAtHand);
    bullet->runAction(action::scaleTo(seconds * kGrown, 1));
    bullet->runAction(action::sequence(action::moveTo(seconds, to), action::call([onArrive = std::move(onArrive)] {
                                           if (onArrive) onArrive();
                                       }),
                                       action::removeSelf()));
    return bullet;
}

void showHurtEffect(Node* parent, Vec2 at, const Hurt& hurt) {
    if (!parent) return;
    auto row = ui::newNode({});
    float width = 0;
    const auto add = [&](auto part, float dy = 0) {
        if (!part) return;
        part->setAnchorPoint({0, 0.5f});
        const float w = part->getContentSize().width;
        row->addChild(std::move(part), Vec2{width, dy});
        width += w;
    };
    const std::string value = std::to_string(hurt.value);
    if (hurt.multiple > 1) {
        add(ui::newSpr("#hwn/baoji.png"));
        add(ui::newSpr("#hwn/x.png"));
        add(ui::newLabelAtlas(std::to_string(hurt.multiple), "number/baojibeishu.png", 32, 39));
        constexpr float kGap = 22;  // how often, and how much: no sum
        width += kGap;
    }
    switch (hurt.kind) {
        case Hurt::Kind::Miss:
            add(ui::newSpr("#hwn/shanbi.png"));
            break;
        case Hurt::Kind::Heal:
            add(ui::newSpr("#hwn/jiaxue.png"));
            add(ui::newLabelAtlas(value, "number/jiaxuenum.png", 26, 30));
            break;
        case Hurt::Kind::Taken:
            add(ui::newSpr("#hwn/jianxue.png"));
            add(ui::newLabelAtlas(value, "number/jianxuenum.png", 26, 30));
            break;
        case Hurt::Kind::Dealt:
            add(ui::newSpr("#hwn/monster_jianxuefu.png"));
            add(ui::newLabelAtlas(value, "number/monster_jianxuenum.png", 26, 30));
            break;
        case Hurt::Kind::Companion:
            add(ui::newSpr("#hwn/godofwarsub.png"));
            add(ui::newLabelAtlas(value, "number/godofwar_num.png", 26, 30));
            break;
    }
    // hits of one blow spread like a fan, a single one flies the way of the blow
    static constexpr Vec2 kByDirection[] = {{0, 150},  {75, 75},   {150, 0},  {75, -75},
                                            {0, -150}, {-75, -75}, {-150, 0}, {-75, 75}};
    static constexpr Vec2 kSpread[] = {{-200, 0},   {200, 0},   {-200, 0},   {200, 0},   {-197, 35},  {197, 35},
                                       {-197, -35}, {197, -35}, {-188, 68},  {188, 68},  {-188, -68}, {188, -68},
                                       {-147, 85},  {147, 85},  {-147, -85}, {147, -85}, {-115, 96},  {115, 96},
                                       {-115, -96}, {115, -96}, {0, 120}};
    struct Cursor {
        size_t next = 0;
    };
    size_t& next = singleton<Cursor>().next;
    Vec2 flight = hurt.count > 1 ? kSpread[next] : kByDirection[hurt.direction & 7];
    if (hurt.isRising || hurt.kind == Hurt::Kind::Heal) flight = {0, 150};
    next = (next + 1) % std::size(kSpread);
    const float scale = (hurt.multiple > 1 ? 0.72f : hurt.kind == Hurt::Kind::Taken ? 0.6f : 0.7f) * hurt.size;
    // it jumps out of the one who was hit, around its middle
    row->setContentSize({width, 0});
    row->setAnchorPoint({0.5f, 0});
    row->setPosition({at.x, at.y + 80});
    row->setScale(scale * 1.4f);
    row->runAction(action::scaleTo(0.12f, scale, Ease::SineOut));
    Node* node = parent->addChild(std::move(row), 50);
    node->runAction(action::sequence(action::moveBy(0.5f, flight * hurt.way, Ease::QuadOut),
                                     action::fadeTo(0.5f, 0, Ease::SineIn), action::removeSelf()));
}

void showSkillWordEffect(Node* parent, std::string_view name, Vec2 at) {
    auto word = ui::newSpr("skill/" + std::string(name) + ".png");
    if (!word->getPicture() || !parent) return debugprint("no skill word " + std::string(name));
    word->setScale(0.1f);
    parent->addChild(std::move(word), at, 60)
        ->runAction(action::sequence(action::scaleTo(0.5f, 1.2f), action::moveTo(0.6f, at + Vec2{200, 0}),
                                     action::fadeOut(1), action::removeSelf()));
}

}  // namespace AnimationManager

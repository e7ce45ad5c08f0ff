#pragma once
#include <functional>
#include <optional>

#include "gamecore/scene/elements/Element.h"
#include "proto/p_buff.h"
#include "proto/p_map_drop.h"
#include "proto/p_map_monster.h"
#include "proto/p_skin.h"

class AnimationView;
class PlayerFigure;
struct Blow;
struct monsterVORow;
struct npcBaseVoRow;

/// What the server sends as a monster: beasts, collect points, companions, children.
class Monster : public Walker {
public:
    explicit Monster(const p_map_monster& data);
    p_map_monster mdata;
    const monsterVORow* mtype;  // nothing when the table lacks it
    bool isRealMonster, isCollect;
    bool isFalling = false;  // the blow that fells it is on its way

    void updateCurrentHp(int64_t hp, int64_t maxHp = 0);
    void updateBuff(const std::vector<p_buff>& buffs);
    void strike(int direction);
    void beHurt(const Blow& blow);
    void toDie();  // falls, then fades away
    bool isDying() const override { return isDead || isFalling; }
    bool isBoss() const;
    bool isLeader() const;                         // elites, too
    bool isOwnCompanion() const;                   // who fights beside the own hero
    int getCategory() const { return category_; }  // of those that look like players

    void play(std::string_view action, bool loop = true) override;
    bool isBusy() const override;
    void step(float dt) override;
    float getHeight() const override;
    float getReach() const override { return reach_; }
    Vec2 getStand() const override { return getPosition() + place_->getPosition(); }
    Node& getBody() override { return *place_; }
    int getGirth() const override { return girth_; }
    bool isGreat() const override { return girth_ > 0 || isLeader(); }
    bool isReady() const;  // can be seen
    bool hides(Vec2 feet) const override;
    /// Stands beside whoever shares its ground, other beasts and the own hero.
    bool makesRoom() const;

private:
    void spread(float dt);
    float roomFor(Vec2 feet) const;
    void takeSide(Vec2 feet);
    float wayAround(Vec2 feet) const;
    bool isFought() const;

    Node* place_;  // where its drawing stands; a blow pushes the figure away from it
    PlayerFigure* mc_;
    Node* shade_ = nullptr;  // under its feet
    int category_ = 1, girth_ = 0;
    bool isRooted_ = false;  // a building
    class BuffEffects* buffs_;
    std::string action_;
    double busyUntil_ = 0;
    float seen_ = 0;   // 0…1: it comes with its shadow, when its pictures are there
    float clear_ = 0;  // 0…1: lets the own hero shine through
    float reach_ = 50;
    Vec2 bulk_;         // half of the ground that its body takes
    Vec2 apart_;        // how far it gives way to other beasts,
    int side_ = 0;      // of the own hero, -1 or 1, that a great one holds in a fight
    float aside_ = 0;   // and to the own hero: to his side,
    float around_ = 0;  // and behind or before him on its way there
};

class Npc : public Element {
public:
    explicit Npc(const npcBaseVoRow& row);
    const npcBaseVoRow& ndata;
    void addEff(std::string_view name);  // a quest's sign over the head
    void removeEff();
    void checkNpcSign();  // reads it anew
    /// Whom a statue shows; nothing: it looks as its row says.
    struct Likeness {
        int sex = 1;
        p_skin skin;
        int title = 0;
    };
    static std::function<std::optional<Likeness>(int npcId)>& likeness();
    void dress();  // asks it anew
    float getHeight() const override { return 100; }

private:
    AnimationView* sign_ = nullptr;
    Node* body_ = nullptr;
};

/// Something to pick up.
class Drops : public Element {
public:
    explicit Drops(const p_map_drop& info);
    ~Drops() override;
    p_map_drop dropInfo;
    bool isFlying() const;         // out of the fallen, or not yet seen for long enough
    void flyTo(Element& finder);   // what is seen of it; the rest can go
    void step(float dt) override;  // makes room for the own hero's feet
    Rect getTouchBox() const override { return {pile_->getPosition().x - 34, -20, 68, 60}; }

private:
    Owned<Node> newPicture() const;
    void addLight(Node& around);
    void calm(float dt);
    bool isAmongDearest() const;

    double fellAt_;
    Node* pile_;  // what is seen of it; its place stays where it fell
    Node* light_;
    Ref<> beam_;         // on the ground: it shines through no neighbour
    float calm_ = 0;     // 0…1: its name and its beam wait for the end of a fight
    float beaming_ = 0;  // 0…1
    double foughtAt_ = -9;
};

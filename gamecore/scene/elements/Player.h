#pragma once
#include <optional>

#include "gamecore/scene/elements/Element.h"
#include "proto/p_buff.h"
#include "proto/p_map_role.h"

class BuffEffects;
class PlayerFigure;
struct Blow;

/// A player on the map; also one's own.
class Player : public Walker {
public:
    explicit Player(const p_map_role& data);
    p_map_role mdata;

    void updateData(const p_map_role& data);
    void updateCurrentHp(int64_t hp, int64_t maxHp = 0);
    void updatePkPoint();  // colour of the name
    void updateFamily();
    static bool hasRedName(const p_map_role& role) { return role.pk_points >= 200; }
    void updateBuff(const std::vector<p_buff>& buffs);
    void hideTitle(bool hidden);
    void strike(std::string_view action, int direction, float speed = 1);
    void beHurt(const Blow& blow);
    void face(Vec2 point);
    void rush(Tile to);  // in one leap, images behind him
    void toDie();
    void resumeNormal();    // stops, stands, looks alive
    int oldmount = 0;       // the one that comes to him or left him last
    void unlockRunMount();  // it is there: up
    bool isOnHorse() const { return mdata.skin.mounts != 0; }
    /// Nobody strikes or falls in the saddle: until the fight is over one sees him on foot.
    bool isInTheSaddle() const { return isOnHorse() && !mountComes_ && !mountWaits_; }
    bool isStand() const { return !isWalkOrRun() && !isBusy(); }

    void play(std::string_view action, bool loop = true) override;
    bool isBusy() const override;
    void step(float dt) override;
    float getHeight() const override;
    bool hides(Vec2 feet) const override;

    PlayerFigure* mc;  // the figure

protected:
    double busyUntil_ = 0;
    double posedUntil_ = 0;  // he stays as his blow left him

private:
    void standApart(float dt);
    void ride(int mount, int before);
    void leaveMount(bool left);
    void dress();

    BuffEffects* buffs_;
    bool mountComes_ = false, mountWaits_ = false;
    Vec2 rushed_;                // from here,
    std::optional<float> rush_;  // so many seconds ago
};

/// The own character. One for the whole run; never in a registry.
class MyPlayer : public Player {
public:
    explicit MyPlayer(const p_map_role& data);

    /// Walks there on this map, or as near as one gets; the path's bytes, the goal first. Empty: no way.
    std::string runToPoint(int tx, int ty);
    /// Direction of the control stick, −1 when it was let go.
    void setJoystick(int direction);
    void walk(Tile from, std::string_view path) override;
    void forceWay();  // stands still and forgets what was to happen on arrival
    void setArrived(std::function<void()> fn) { arrived_ = std::move(fn); }
    void clear_arrivedAction() { arrived_ = nullptr; }
    bool isSteered() const { return joystick_ >= 0; }
    void step(float dt) override;

protected:
    void onTile() override;
    void onArrived() override;
    float patience() const override { return 0; }

private:
    void steerOn();

    std::function<void()> arrived_;
    int joystick_ = -1;
    double nextFootfall_ = 0;  // heard
};

#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/node/Node.h"
#include "gamecore/scene/elements/HeadPlate.h"
#include "gamecore/scene/map/Coordinate.h"

/// Something that stands on the map, its feet at its position.
class Element : public Node {
public:
    Element(int kind, int64_t key) : id(key), eletype(kind) {}

    const int64_t id;
    const int eletype;  // ElementsManager::TYPE_…
    bool isDead = false;
    int m_nSelNum = 0;  // how often it was the chosen target: the target button goes through all of them
    void setSelNum(int n) { m_nSelNum += n; }
    virtual bool isDying() const { return isDead; }  // nobody strikes it any more
    /// There is no way to it: automatic fighting and picking up take the next one for a while, each time a longer one.
    void leaveAlone();
    bool isLeftAlone() const;

    Tile gridPosition() const { return tile_; }
    void setTile(Tile tile);  // at once
    /// Nobody walks through it. Only for what stays where it is: a crowd must not wall anybody in.
    void setSolid(bool solid);
    virtual void hide(bool hidden) { setVisible(!hidden); }
    virtual float getHeight() const { return 60; }
    virtual float getReach() const { return 50; }  // from its middle to the farthest tip of its drawing
    /// Where its drawing stands: neighbours make room for each other.
    virtual Vec2 getStand() const { return getPosition(); }
    virtual Node& getBody() { return *this; }   // for what belongs to its drawing: marks on the ground, lights on it
    virtual int getGirth() const { return 0; }  // tiles from its middle to whoever stands at its feet
    /// A leader or a giant: on its broad body no number and no spark lies.
    virtual bool isGreat() const { return false; }
    /// Whether it is drawn over the body of somebody who stands there.
    virtual bool hides(Vec2) const { return false; }
    /// What a finger may hit of it, in own coordinates.
    virtual Rect getTouchBox() const {
        const float half = 30 + 25 * float(getGirth());
        const Vec2 stand = getStand() - getPosition();
        return {stand.x - half, stand.y - 10, 2 * half, getHeight() + 20};
    }
    virtual void step(float) {}  // once a frame, by the scene

    HeadPlate* headCharacterNode = nullptr;

protected:
    /// Shown on whole pixels, as the ground is: nobody trembles while the camera follows him.
    void place(Vec2 exact);

    Tile tile_;
    Vec2 exact_;  // the true place
    Vec2 shift_;  // where it is shown, from there: on the same tile

private:
    bool solid_ = false;
    double leftAloneUntil_ = 0, leftAloneFor_ = 4;
};

/// What walks: along tiles, without stuttering, a little faster when it is behind.
class Walker : public Element {
public:
    using Element::Element;

    int dir = 4;
    int moveSpeed = 200;  // points of ground a second; a tile has 60

    /// A path string: pairs of bytes, the goal first. `from` is where the walk begins for everybody else; a figure that
    /// stands elsewhere by now catches up.
    virtual void walk(Tile from, std::string_view path);
    void stop();
    /// A correction from the server: small ones are walked.
    void correct(Tile to, int direction);
    bool isWalkOrRun() const { return !steps_.empty(); }
    Tile getGoal() const { return steps_.empty() ? tile_ : steps_.front(); }
    /// The tile under the next footfall: where a new path has to begin so that the step in progress ends cleanly.
    Tile getNextTile() const { return steps_.empty() ? tile_ : steps_.back(); }

    void step(float dt) override;

    virtual void play(std::string_view action, bool loop = true) = 0;
    virtual bool isBusy() const { return false; }  // striking or dying: stands still

protected:
    virtual void onTile() {}                          // reached the next tile
    virtual void onArrived() {}                       // and it was the last one
    virtual float patience() const { return 0.12f; }  // seconds until it stands

    void wade();  // rings on the water around his feet

    std::vector<Tile> steps_;  // still to go, the next one last
    float hurry_ = 1, rest_ = 0;

private:
    Node* rings_ = nullptr;
    Tile wadedAt_{-1, -1};
};

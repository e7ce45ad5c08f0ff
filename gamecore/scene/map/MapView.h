#pragma once
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/draw/Picture.h"
#include "engine/node/Node.h"
#include "gamecore/scene/map/Border.h"
#include "vuzivu/VuzivuMcm.h"

/// The ground: slices around the camera, over the thumbnail while they are on their way. Its children are what stands
/// on the ground, drawn from the back to the front together with the tall things of the map; then comes what is in the
/// air, and over it the names, which no mist may hide.
class MapView : public Node {
public:
    explicit MapView(const vuzivu::VuzivuMcm& map);

    Node* getGround() const { return ground_; }  // below all elements
    Node* getElements() const { return elements_; }
    Node* getAir() const { return air_; }    // above all elements, below their names
    Node* getHigh() const { return high_; }  // above all of it
    /// Puts a point of the map into the middle of the screen, as far as its edges allow.
    void look(Vec2 at);
    Vec2 getLook() const { return look_; }
    Vec2 centreOf(int tx, int ty) const;  // also before this is the map that all speak of
    /// Somebody will arrive there: what he sees first is read meanwhile.
    void expectAt(int tx, int ty);
    Vec2 within(Vec2 look) const;  // the nearest point that the view may stand on
    void shake(Vec2 by);           // for a moment
    static float nearness();       // points of the screen for one of the ground
    void draw(Painter&) override;

private:
    friend class Depth;
    /// What of a picture is not clear, in squares from its upper left.
    struct Outline {
        int strips = 0;  // into which the whole thing is cut
        int from = 0;    // in it
        int columns = 0;
        std::string squares;  // row by row, '#' is full
        bool isFull(Vec2 at) const;
    };
    struct Strip {
        PicturePtr picture;
        const Outline* outline;
        Vec2 corner;  // lower left, y up
        float foot;
    };
    struct Thing {
        std::vector<Strip> strips;
        bool isTree = false;   // or no wider than one
        bool isGlass = false;  // while it covers somebody;
        float glass = 0;       // so far, up to 1
        Rect box;
        bool isWall = false;
        int left = -1, right = -1;  // the pieces in which a wall goes on
    };
    struct Slice {
        int x, y;
        PicturePtr picture;
    };
    void keepSlices();
    static std::vector<Border::Piece> growthOf(const Thing&);
    void joinWalls();
    void drawGround(Painter&, const Picture&, Rect box) const;

    std::string folder_;
    float width_, height_;
    int columns_, rows_;
    PicturePtr thumbnail_;
    std::vector<Slice> slices_;  // those near the camera
    std::unordered_map<std::string, Outline> outlines_;
    std::vector<Thing> things_;
    Node *ground_, *elements_, *weather_, *air_, *high_;
    Vec2 look_{-1, -1}, shaken_;
    double shakenAt_ = -1;
};

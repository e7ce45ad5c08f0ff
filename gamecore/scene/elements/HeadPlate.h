#pragma once
#include <optional>
#include <string>

#include "engine/node/Label.h"
#include "engine/node/Node.h"
#include "gamecore/ui/Theme.h"

/// What stands over a head: name, guild, health.
class HeadPlate : public Node {
public:
    HeadPlate(const std::string& name, Color color);
    void setNameColor(Color color) { nameLabel->setColor(color); }
    void setFamily(const std::string& text);
    void setTitle(int id);  // 0: none
    void hideTitle(bool hidden);
    bool isTitleHidden() const { return titleHidden_; }
    /// No bar before the first value; `always` also shows a full one.
    void setHp(int64_t hp, int64_t max, Color color, bool always = false);
    void beLoot(int worth) { worth_ = worth; }  // among others of its kind the better ones are named
    void beNoble();                             // a leader's: larger, and framed with gold
    void beGreat(const std::string& portrait);  // a giant's: seen from afar
    void draw(Painter&) override;
    /// Waits until everything on the ground is drawn: no roof and no neighbour hides a name. In a crowd names make room
    /// for each other, and the last ones show their bars only.
    void visit(Painter&) override;
    static void showWaiting(Painter&);
    Rect getNamesBox() const;
    Rect getShown() const;  // what is seen of it now

    /// Of a giant that is not on the screen: on its upper edge, where the parts of the main screen leave room.
    struct GreatBar {
        Vec2 at;
        float width;
        Rect getBox() const;  // with face and name
    };
    static GreatBar fitBetween(const std::vector<Rect>& parts, Vec2 at);

    Label* nameLabel;
    Label* familyName = nullptr;
    static constexpr Vec2 kSignPlace{0, 34};
    Ref<> sign;  // of a quest, above the name

private:
    class Crowd;
    bool hasBar() const;
    Rect getBar() const;  // with its frame
    void drawBar(Painter& painter, float since);
    void drawGreatFrame(Painter& painter) const;
    /// Who has something to tell is named below what covers his place, his sign beside the name. How far that is.
    float sinkUnder(const std::vector<Rect>& parts, const Rect& names);
    Rect getSignBox() const;
    Rect getBodyBox() const;
    Rect getFaceBox() const;
    void fade(float named, float barred, float isSigned, float since);
    /// Passers-by of whom little shows beside the panels are not drawn, nor those who came after `last`.
    void showBearer(bool isInSight, int64_t last, float since);
    int getRank() const;
    bool isGreat() const { return greatWidth_ > 0 && !isModest_; }
    int getLootsRow(Vec2 at) const;
    bool isComrade() const;  // a player who is no enemy

    bool isPlaced_ = false;
    Vec2 wanted_;  // where the crowd leaves it room
    float lift_ = 0, aside_ = 0, named_ = 1, barred_ = 1,
          signed_ = 1;  // glide to what the crowd and the parts leave it
    float present_ = 1;
    Node* title_ = nullptr;
    int titleId_ = 0;
    bool titleHidden_ = false;
    float hp_ = -1, shown_ = -1;  // 0…1; what was lost fades out behind the bar
    double shownAt_ = 0;
    bool always_ = false;
    bool isNoble_ = false;
    std::optional<int> worth_;
    float greatWidth_ = 0;   // of a giant's bar
    bool isModest_ = false;  // a giant's while the life of another one stands at the top
    Node* portrait_ = nullptr;
    Color barColor_;
};

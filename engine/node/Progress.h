#pragma once
#include "engine/node/Sprite.h"

/// A picture of which a part is shown.
class Progress : public Sprite {
public:
    enum class Kind : uint8_t { FromLeft = 1, FromRight, FromTop, FromBottom, Radial };

    Progress(Kind kind, PicturePtr picture) : Sprite(std::move(picture)), kind_(kind) {}
    float getPercentage() const { return percent_; }
    void setPercentage(float percent) { percent_ = std::clamp(percent, 0.f, 100.f); }
    /// Radial only: sweeps clockwise from straight up, or the other way round. Turn the node for another start.
    void setReversed(bool reversed) { reversed_ = reversed; }
    void draw(Painter&) override;

private:
    Kind kind_;
    bool reversed_ = false;
    float percent_ = 100;
};

/// Digits out of a strip picture whose cells show consecutive characters from `first` on.
class DigitLabel : public Node {
public:
    DigitLabel(std::string text, PicturePtr strip, float cellWidth, float cellHeight, char first = '0');
    void setString(std::string text);
    const std::string& getString() const { return text_; }
    std::string getText() const override { return text_; }
    void draw(Painter&) override;

private:
    std::string text_;
    PicturePtr strip_;
    float cellWidth_, cellHeight_;
    char first_;
};

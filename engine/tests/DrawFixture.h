#pragma once
#include <gtest/gtest.h>

#include <functional>
#include <string>

#include "engine/app/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/node/Node.h"
#include "tests/harness/TestApp.h"

/// A dark grey screen of 300 × 200 points to draw on, and a folder of its own for pictures.
class Drawing : public testing::Test {
protected:
    Drawing();
    ~Drawing() override;

    void write(const std::string& name, const std::string& text) const;
    void paint(const std::string& name, int width, int height, const std::function<Color(int x, int y)>& color) const;

    /// Draws anew; then `at` reads points, y up.
    void look() { seen_ = Renderer::read(Screen::root()); }
    Color at(float x, float y) const { return seen_.at(int(x), seen_.height - 1 - int(y)); }

    static constexpr Color kGround{40, 40, 40, 255}, kRed{255, 0, 0, 255}, kGreen{0, 255, 0, 255},
        kBlue{0, 0, 255, 255};
    std::string folder;
    TestApp app;
    Node& root;

private:
    Renderer::Pixels seen_;
};

std::ostream& operator<<(std::ostream& out, Color c);
testing::AssertionResult isLike(Color seen, Color wanted, int tolerance = 6);

#pragma once
#include <algorithm>
#include <vector>

namespace art {

/// Between `b` and `c`, on the smooth curve through all four.
template <class T>
T onCurve(const T& a, const T& b, const T& c, const T& d, float t) {
    return b + (c - a) * (t / 2) + (a * 2 - b * 5 + c * 4 - d) * (t * t / 2) +
           (b * 3 - a - c * 3 + d) * (t * t * t / 2);
}

/// A smooth curve through all points, in so many steps from one to the next.
template <class T>
std::vector<T> curveThrough(const std::vector<T>& points, int steps) {
    std::vector<T> result;
    const int last = int(points.size()) - 1;
    for (int i = 0; i < last; ++i)
        for (int k = 0; k < steps; ++k)
            result.push_back(onCurve(points[std::max(0, i - 1)], points[i], points[i + 1],
                                     points[std::min(last, i + 2)], float(k) / float(steps)));
    result.push_back(points.back());
    return result;
}

}  // namespace art

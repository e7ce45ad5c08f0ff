"""Directions, soft steps and ways through places: what all others count with."""
import numpy as np


def unit(v):
    """Of length 1: one direction, or many at once."""
    v = np.asarray(v, float)
    return v / np.maximum(np.linalg.norm(v, axis=-1, keepdims=True), 1e-9)


def smoothly(a, b, x):
    """0 up to `a`, 1 from `b` on."""
    t = np.clip((np.asarray(x, float) - a) / (b - a), 0, 1)
    return t * t * (3 - 2 * t)


def spline(points, n):
    """`n` places on the smooth way through all points, as many between any two."""
    p = np.asarray(points, float)
    p = np.concatenate([[2 * p[0] - p[1]], p, [2 * p[-1] - p[-2]]])
    x = np.linspace(0, len(p) - 3 - 1e-9, n)
    i = x.astype(int)
    t = (x - i)[:, None]
    a, b, c, d = p[i], p[i + 1], p[i + 2], p[i + 3]
    return 0.5 * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t ** 2 + (3 * b - a - 3 * c + d) * t ** 3)

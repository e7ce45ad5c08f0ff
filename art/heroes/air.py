"""Sky, clouds and mist of a land, and the noise of its rocks: what air.cpp counts."""
import ctypes

import cv2
import numpy as np

import native

_num, _three, _ptr = ctypes.c_float, ctypes.c_float * 3, ctypes.c_void_p


class _Layer(ctypes.Structure):
    _fields_ = [(k, _num) for k in ("low", "high", "size", "flat", "cover", "soft", "dense", "sea", "near", "far")]


class _Smoke(ctypes.Structure):
    _fields_ = [("foot", _three)] + [(k, _num) for k in ("wide", "high", "lean", "dense")]


class _Air(ctypes.Structure):
    _fields_ = [(k, _three) for k in ("toSun", "sun", "face", "top", "edge", "glow", "shade")] + [
        (k, _num) for k in ("disc", "spots", "stars", "haze", "fall", "floor", "forward")] + [
        ("layers", ctypes.c_int), ("fires", ctypes.c_int), ("layer", _Layer * 4), ("smoke", _Smoke * 8)]


_cpp = native.built("air")


def fractal(places, octaves=6, kind=0):
    """0: soft, 1: with sharp ridges, 2: worn by water."""
    p = np.ascontiguousarray(places, np.float32).reshape(-1, 3)
    out = np.empty(len(p), np.float32)
    _cpp.fractal(_ptr(p.ctypes.data), len(p), octaves, kind, _ptr(out.ctypes.data))
    return out.reshape(np.shape(places)[:-1])


def breathe(colour, depth, across, low, high, layers, smoke=(), **how):
    """`colour` (linear, its last channel tells what is solid), `depth` away, with the air before it. `across`, `low`,
    `high`: the picture's edges at a distance of 1."""
    colour = np.ascontiguousarray(colour, np.float32).copy()
    depth = np.ascontiguousarray(depth, np.float32)
    air = _Air(**{k: _three(*v) if isinstance(v, tuple) else v for k, v in how.items()})
    air.layers = len(layers)
    for i, layer in enumerate(layers):
        air.layer[i] = _Layer(**{**dict(flat=1, soft=0.2, sea=0, near=1, far=1e6), **layer})
    air.fires = len(smoke)
    for i, (foot, *rest) in enumerate(smoke):
        air.smoke[i] = _Smoke(_three(*foot), *rest)
    h, w = depth.shape
    _cpp.air(ctypes.byref(air), w, h, _num(across), _num(low), _num(high), _ptr(depth.ctypes.data), _ptr(colour.ctypes.data))
    return colour[:, :, :3]


# light comes from the sun and its face; `rays` run from it; `dark`: what is left of the light at the lower edge; `rich`: how
# strong colours are
AIR = {
    "champion": dict(
        toSun=(0.107, 1, 0.103), sun=(0.85, 0.23, 0.065), face=(3.4, 1.9, 0.55),
        top=(0.010, 0.008, 0.035), edge=(0.20, 0.050, 0.030), glow=(1.0, 0.36, 0.07), shade=(0.022, 0.010, 0.022),
        disc=0.015, haze=0.0005, fall=40, floor=-14, forward=0.70,
        layers=[dict(low=900, high=1700, size=3000, flat=2.2, cover=0.35, soft=0.25, dense=0.003, near=1500, far=14000)],
        smoke=[((-109, 690, 62), 8, 130, -0.7, 0.16), ((-205, 1000, 100), 9, 150, -0.7, 0.14),
               ((150, 1300, 30), 16, 260, -0.6, 0.06)],
        lens=0.0007, rays=0.12, dark=(0.08, 0.04, 0.06), light=0.95),
    "archmage": dict(
        toSun=(-0.016, 1, 0.112), sun=(0.20, 0.26, 0.52), face=(0.62, 0.68, 0.88),
        top=(0.003, 0.005, 0.026), edge=(0.020, 0.034, 0.13), glow=(0.10, 0.13, 0.28), shade=(0.006, 0.010, 0.040),
        disc=0.072, spots=1, stars=1, haze=0.00010, fall=500, floor=-40, forward=0.6,
        layers=[dict(low=-80, high=44, size=230, flat=1, cover=0.60, soft=0.08, dense=0.08, sea=1, near=150),
                dict(low=1200, high=1900, size=3200, flat=3, cover=0.30, soft=0.4, dense=0.0008, near=1500, far=14000)],
        lens=0.0022, rays=0.1, dark=(0.06, 0.07, 0.12), light=0.85, rich=1.08),
    "swordmaid": dict(
        toSun=(0.043, 1, 0.104), sun=(0.62, 0.50, 0.36), face=(2.8, 2.0, 1.1),
        top=(0.030, 0.130, 0.260), edge=(0.13, 0.30, 0.36), glow=(1.7, 0.82, 0.30), shade=(0.024, 0.150, 0.200),
        disc=0.016, haze=0.0007, fall=90, floor=-60, forward=0.5,
        layers=[dict(low=-90, high=60, size=320, flat=1.3, cover=0.61, soft=0.5, dense=0.006, sea=1, near=160),
                dict(low=1400, high=1900, size=2800, flat=3, cover=0.32, soft=0.4, dense=0.0012, near=1500, far=14000)],
        lens=0.0013, rays=0.4, dark=(0.06, 0.13, 0.15), light=0.74, rich=1.5),
}


def _film(c):
    c = np.maximum(c, 0)
    return np.clip(c * (2.51 * c + 0.03) / (c * (2.43 * c + 0.59) + 0.14), 0, 1) ** (1 / 2.2)


def _soft(c, reach):
    """What is as soft as that can be counted on a small picture."""
    h, w = c.shape[:2]
    less = max(1, int(reach / 3))
    small = cv2.resize(c, (w // less, h // less), interpolation=cv2.INTER_AREA)
    return cv2.resize(cv2.GaussianBlur(small, (0, 0), reach / less), (w, h), interpolation=cv2.INTER_CUBIC)


def _rays(light, x, y, steps=7, reach=0.55):
    """Light that runs away from a place of the picture, past whatever stands in its way."""
    h, w = light.shape[:2]
    j, i = np.mgrid[0:h, 0:w].astype("f4")
    for k in range(steps):
        near = 1 - reach / 2 ** (k + 1)
        light = 0.5 * (light + cv2.remap(light, x + (i - x) * near, y + (j - y) * near, cv2.INTER_LINEAR,
                                         borderMode=cv2.BORDER_REPLICATE))
    return light


def expose(name, colour, depth, across, rise):
    """The finished picture of a land: its air, the soft look of what lies far behind a portrait, a film's colours."""
    how = dict(AIR[name])
    h, w = depth.shape
    half = across * h / w
    lens, rays, dark, light = (how.pop(k) for k in ("lens", "rays", "dark", "light"))
    rich = how.pop("rich", 1)
    sun = how["toSun"]
    c = breathe(colour, depth, across, rise - half, rise + half, **how)
    sky = _soft(np.maximum(c * (depth > 1e8)[:, :, None] - 0.35, 0), 0.002 * w)
    c = c + rays * _rays(sky, (sun[0] / across + 1) / 2 * w, (sun[2] - rise + half) / (2 * half) * h)
    r = int(np.ceil(lens * w))  # out of focus each light is a small disc
    disc = np.clip(lens * w + 0.5 - np.hypot(*np.mgrid[-r:r + 1, -r:r + 1]), 0, 1)
    c = cv2.filter2D(c, -1, disc / disc.sum(), borderType=cv2.BORDER_REPLICATE)
    bright = np.maximum(c - 0.8, 0)
    c = c + 0.12 * _soft(bright, 0.005 * w) + 0.10 * _soft(bright, 0.022 * w) + 0.10 * _soft(bright, 0.07 * w)
    y = (np.arange(h) / h)[:, None, None]  # calm and dark below, where the name is written
    shown = _film(light * c * (dark + (1 - np.array(dark)) * np.clip(y / 0.34, 0, 1) ** 1.6))
    grey = shown.mean(2, keepdims=True)
    return np.clip(grey + rich * (shown - grey), 0, 1).astype("f4")

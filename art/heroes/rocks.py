"""Mountains, pillars of stone and what grows on them, in metres."""
import numpy as np

import forge
from air import fractal
from forge import TAU, grid, tube
from ways import smoothly, unit


def pillar(at, wide, high, seed, fine=500, lean=0.0):
    """Of limestone, as rain has left it: cracks run down, ledges around."""
    line = forge.curve([(1.5, -0.05), (1.22, 0.2), (1.06, 0.45), (0.98, 0.7), (0.84, 0.87), (0.52, 0.97), (0.001, 1.0)], fine)
    a = np.linspace(0, TAU, fine, endpoint=False)[None]
    r, t = line[:, :1], line[:, 1:]
    out = np.stack([np.cos(a) + 0 * t, np.sin(a) + 0 * t, 0 * a * t], -1)
    p = out * (wide * r)[..., None] + np.stack([0 * a * t, 0 * a * t, high * t + 0 * a], -1)
    q = p / wide + seed * 7.3
    bulk = 0.55 * fractal(q * (0.9, 0.9, 0.35), 3)
    ledges = 0.16 * fractal(q * (0.7, 0.7, 2.6) + 3, 5)
    cracks = 0.24 * fractal(q * (2.6, 2.6, 0.55) + 11, 6, 1)
    far = wide * (bulk + ledges - cracks + 0.10) * np.minimum(1, 1.6 * r)
    p = p + out * far[..., None]
    p[..., 2] += high * 0.10 * fractal(q * (1.3, 1.3, 0) + 5, 4) * smoothly(0.6, 1, t)
    p[..., 0] += lean * high * t ** 2
    return grid(p + np.asarray(at, float), True)


def range_(near, far, height, wide=0.55, n=(700, 420)):
    """A land as far as one sees: rows lie closer where they are near. `height` tells it of places."""
    y = near * (far / near) ** np.linspace(0, 1, n[1])[:, None]
    x = np.linspace(-wide, wide, n[0])[None] * y
    y = y + 0 * x
    return grid(np.stack([x, y, height(x, y)], -1))


def places(shape, count, seed, steep=(0.35, 1.0), least=0.0, size=(0.7, 1.3)):
    """Where something can stand on a shape, as (place, size)."""
    v, f = shape
    dice = np.random.default_rng(seed)
    n = np.cross(v[f[:, 2]] - v[f[:, 0]], v[f[:, 3]] - v[f[:, 1]])
    area = np.linalg.norm(n, axis=1)
    up = np.abs(n[:, 2]) / np.maximum(area, 1e-9)
    middle = v[f].mean(1)
    good = area * (up > steep[0]) * (up <= steep[1]) * (middle[:, 2] > least)
    which = dice.choice(len(f), count, p=good / good.sum())
    return middle[which], dice.uniform(*size, count)


def scatter(thing, at, size, seed=1, turn=None):
    """The same thing at many places, turned about, or nearly one way: `turn`."""
    dice = np.random.default_rng(seed)
    a = dice.uniform(0, TAU, len(at)) if turn is None else turn + dice.normal(size=len(at)) * 0.12
    s = 0.5 * np.sqrt(2.0) * np.asarray(size)[:, None, None]  # the side of such a square is its size
    corner = a[:, None] + np.arange(4) * TAU / 4
    v = at[:, None] + s * np.stack([np.cos(corner), np.sin(corner), 0 * corner], -1)
    work = forge.Work("places").add((v.reshape(-1, 3), np.arange(4 * len(at)).reshape(-1, 4)), "place")
    parent = work.done()
    parent.instance_type, parent.use_instance_faces_scale = "FACES", True
    parent.show_instancer_for_render = False
    thing.parent = parent
    return parent


def tuft(work, middle, half, count, dice, needle=0.5, stuff="needles"):
    """Needles in a flat cloud."""
    p = dice.normal(size=(count, 3))
    p = unit(p) * dice.uniform(0.3, 1, (count, 1)) ** 0.4 * half
    p[:, 2] = np.abs(p[:, 2]) - 0.15 * np.asarray(half)[2]
    way = unit(unit(p / half) + dice.normal(size=(count, 3)) * 0.6 + (0, 0, 0.5))
    side = unit(np.cross(way, dice.normal(size=(count, 3)))) * 0.16 * needle
    v = np.stack([p - side, p + side, p + way * needle + 0.3 * side, p + way * needle - 0.3 * side], 1)
    work.add(((v + middle).reshape(-1, 3), np.arange(4 * count).reshape(-1, 4)), stuff)


def pine(seed, high=12.0, pads=9, needles=500):
    """An old one, bent by the wind: its boughs lie in layers."""
    dice = np.random.default_rng(seed)
    w = forge.Work(f"pine{seed}")
    sway = dice.uniform(-0.16, 0.16, (4, 2)) * high
    trunk = forge.curve([(0, 0, -0.1 * high), (*sway[0] * 0.3, 0.3 * high), (*sway[1], 0.6 * high),
                         (*(sway[1] + sway[2] * 0.6), 0.95 * high)], 16)
    w.add(tube(trunk, 0.030 * high * np.linspace(1.2, 0.25, 16), 7), "bark")
    for i in range(pads):
        t = 0.38 + 0.60 * (i + dice.uniform(-0.3, 0.3)) / (pads - 1)
        root = trunk[int(np.clip(t, 0, 1) * 15)]
        a = i * 2.4 + dice.uniform(-0.5, 0.5)
        reach = high * (0.42 * (1.15 - t)) * dice.uniform(0.7, 1.3)
        tip = root + np.array([np.cos(a) * reach, np.sin(a) * reach, high * dice.uniform(-0.01, 0.06)])
        w.add(tube(forge.curve([root, (root + tip) / 2 + (0, 0, 0.03 * high), tip], 6), 0.009 * high, 5), "bark")
        half = high * np.array([0.17, 0.17, 0.045]) * (1.45 - 0.75 * t) * dice.uniform(0.8, 1.2)
        tuft(w, root + 0.8 * (tip - root), half, needles, dice, 0.05 * high)
    return w


def bush(seed, needles=160):
    """One metre of green."""
    dice = np.random.default_rng(seed)
    w = forge.Work(f"bush{seed}")
    for _ in range(4):
        tuft(w, dice.uniform(-0.3, 0.3, 3) * (1, 1, 0.5), np.array([0.35, 0.35, 0.3]), needles // 4, dice, 0.22, "leaves")
    return w


def waterfall(wide, high, seed):
    """Threads of water that leave the rock in an arc."""
    w, dice = forge.Work("waterfall"), np.random.default_rng(seed)
    t = np.linspace(0, 1, 24)
    for x in dice.normal(size=420) * 0.28 * wide:
        start, end = dice.uniform(0, 0.35) * (dice.uniform() < 0.7), dice.uniform(0.6, 1)
        s = start + (end - start) * t
        p = np.stack([x * (1 + 0.9 * s) + 0.12 * wide * np.sin(9 * s + x), -0.9 * wide * np.sqrt(s), -high * s], 1)
        w.add(forge.tube(p, 0.009 * wide * dice.uniform(0.4, 2.5) * (0.3 + np.sin(np.pi * t) ** 0.5), 4), "water")
    return w

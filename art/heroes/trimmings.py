"""What people of the city wear over their robes: a collar of clouds, the strap of a bag, a skirt from the breast down."""
import numpy as np
from mathutils import Vector
from mathutils.bvhtree import BVHTree

import embroidery as E
from forge import Work, ball, grid as weave, tube
from robes import band, border, calm, painted, silk, stitched
from ways import smoothly, unit


class Breast:
    """The outside of all that is worn, as one sees it from a place inside."""

    def __init__(self, person, clothes):
        r = person.pose.frame("spine01")[:3, :3]
        self.side, self.front, self.up = r[:, 0], -r[:, 1], r[:, 2]
        self.neck = person.joint("neck01")
        v, f = [], []
        for o in clothes:
            f += [[len(v) + i for i in p.vertices] for p in o.data.polygons]
            v += [tuple(c.co) for c in o.data.vertices]
        self.tree = BVHTree.FromPolygons(v, f)

    def __call__(self, at, way, lift):
        hit = self.tree.ray_cast(Vector(at + 0.4 * way), Vector(-way), 0.4)[0]
        return None if hit is None else np.array(hit) + lift * way


def petal(ground, fill):
    """One of a collar of clouds: the neck is below."""
    wide, long = 0.084, 0.088
    s = E.Sheet((0, 0), (wide, long), 5000)
    s.fill([(0, 0.076), (wide, 0.076), (wide, long), (0, long)], 60)
    for y in (0.010, 0.076):
        s.line([(0, y), (wide, y)], 0.0011)
    E.lotus(s, (wide / 2, 0.062), 0.032, np.pi)
    for side in (1, -1):
        s.line(E.spiral(0.009, 1.5, 1.2, side) + (wide / 2 + 0.029 * side, 0.061), 0.0011)
        s.line(E.spiral(0.006, 1.5, 1.2, side) + (wide / 2 + 0.027 * side, 0.024), 0.0010)
        s.line([(wide / 2 * (1 + side), 0), (wide / 2 * (1 + side), long)], 0.0016)
    w, h = s.done().size
    return *stitched(np.broadcast_to(np.array(ground, float), (h, w, 3)), s, fill), None


def cloudcollar(person, clothes, ground, fill, n=8, long=0.088):
    """`n` petals of silk around the neck, embroidered in `fill`."""
    on, lines = Breast(person, clothes), []
    for a in np.linspace(0, 2 * np.pi, 24 * n + 1)[:-1]:
        out, way = np.sin(a) * on.side - np.cos(a) * on.front, []
        for t in np.linspace(0.15, 2.0, 90):
            p = on(on.neck - 0.10 * on.up, np.cos(t) * on.up + np.sin(t) * out, 0.005)
            if p is not None and np.hypot((p - on.neck) @ on.side, (p - on.neck) @ on.front) > 0.056:
                way.append(p)
        far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(way, axis=0), axis=1))])
        reach = np.linspace(0, long * (0.74 + 0.26 * np.abs(np.sin(a * n / 2)) ** 0.6), 16)
        lines.append(np.stack([np.interp(reach, far, x) for x in np.transpose(way)], 1))
    grid = np.array(lines)
    beside = lambda: (np.roll(grid, 1, 0) + np.roll(grid, -1, 0)) / 2 - grid
    for _ in range(12):
        grid += 0.5 * beside()
        grid[:, 1:-1] = 0.5 * grid[:, 1:-1] + 0.25 * (grid[:, :-2] + grid[:, 2:])
    for _ in range(60):  # round at the neck
        grid += 0.5 * np.linspace(1, 0, 16)[:, None] ** 2 * beside()
    grid = np.concatenate([grid, grid[:1]])
    stuff = silk("cloudcollar", painted("cloudcollar", petal, ground, fill, at=(ground, fill)), glance=(1, 0.96, 0.9),
                 creased=0.1)
    rim = Work("rim").add(tube(grid[:, 0], 0.0016, 8), "gold").add(tube(grid[:, -1], 0.0016, 8), "gold")
    return [band("cloudcollar", grid, n, stuff, 0.002, 1), rim.done()]


def strap(person, clothes, colour, wide=0.021):
    """Of a bag, from the right shoulder across the breast."""
    on, grid = Breast(person, clothes), []
    high = unit(0.80 * on.up - 0.52 * on.side)
    for t in np.linspace(-0.5, 2.4, 66):
        way = np.cos(t) * high + np.sin(t) * on.front
        row = [on.neck - 0.13 * on.up + k * wide * np.cross(on.front, high) for k in np.linspace(-0.5, 0.5, 5)]
        hits = [on(p, way, 0.009) for p in row]
        grid.append([p + 0.1 * way if hit is None else hit for p, hit in zip(row, hits)])  # it hangs free behind the neck
    grid = calm(np.array(grid), 25)
    stuff = silk("strap", painted("strap", border, colour, False, at=colour), glance=(0.9, 0.8, 0.7), rough=0.7)
    seams = Work("seams").add(tube(grid[:, 0], 0.0014, 8), "leather").add(tube(grid[:, -1], 0.0014, 8), "leather")
    return [band("strap", grid, 0.3, stuff, 0.003), seams.done()]


def skirt(person, clothes, dye, sash, ties, high=0.122, fold=46):
    """Over the robe, from the breast down: `fold` pleats below a broad band, tied with a bow; `high`: how far below the neck."""
    on = Breast(person, clothes)
    a = np.linspace(-np.pi, np.pi, 8 * fold + 1)
    ways = np.outer(np.sin(a), on.side) + np.outer(np.cos(a), on.front)
    drops, far = np.linspace(high, high + 0.16, 17), []
    for drop in drops:
        middle = on.neck - drop * on.up
        hits = [on(middle, way, 0) for way in ways]
        row = np.array([0.1 if hit is None else (hit - middle) @ way for hit, way in zip(hits, ways)])
        far.append(row + (0.11 - row) * smoothly(0.75, 1.15, np.abs(a)))  # behind the sleeves nobody sees it
    far = np.maximum.accumulate(np.array(far), 0)  # it hangs free below the breast
    for _ in range(60):
        far[:, 1:-1] = 0.5 * far[:, 1:-1] + 0.25 * (far[:, :-2] + far[:, 2:])
    below = (drops - high)[:, None]
    far += 0.005 + 0.12 * np.maximum(below - 0.03, 0)
    pleats = far + 0.0030 * smoothly(0.02, 0.07, below) * np.abs(np.sin(0.5 * fold * a)) ** 0.7
    place = lambda r, d: on.neck - d[:, None, None] * on.up + r[..., None] * ways
    cloth = place(pleats, drops).swapaxes(0, 1)
    stuff = silk("skirt", painted("skirt", border, dye, False, at=dye), glance=(1, 0.96, 0.92), creased=0.05)
    edge = silk("skirtband", painted("skirtband", border, sash, at=sash), glance=(1, 0.96, 0.92))
    around = lambda drop, lift: np.array([np.interp(drop, drops, r) for r in far.T]) + lift
    rows = np.linspace(high - 0.003, high + 0.028, 9)
    girdle = place(np.array([around(d, 0.006) for d in rows]), rows).swapaxes(0, 1)
    rim = Work("skirt's rims").add(tube(girdle[:, 0], 0.0012, 8), "gold").add(tube(girdle[:, -1], 0.0012, 8), "gold")
    out = [band("skirt", cloth, 4, stuff, 0.002), band("skirtband", girdle, 0.9, edge, 0.002)]
    ribbon = silk("ribbon", painted("ribbon", border, ties, False, at=ties), glance=(1, 0.96, 0.92))
    before = lambda drop, lift: on.neck - drop * on.up + around(drop, lift)[len(a) // 2] * on.front
    middle = before(high + 0.013, 0.012)
    rim.add(ball(middle + 0.004 * on.front, (0.0065, 0.0055, 0.0065), 16), "gold")
    t, v = np.linspace(0, 1, 24)[:, None, None], np.linspace(-1, 1, 9)[None, :, None]
    for hand in (-1, 1):
        bulge = np.sin(np.pi * t ** 0.8)
        loop = (middle + hand * on.side * 0.050 * t - on.up * (0.016 * t * t - 0.0085 * (0.25 + bulge) * v) +
                on.front * (0.009 * bulge * (1 - 0.6 * v * v)))
        fall = np.array([before(d, 0.010) for d in high + 0.015 + 0.145 * t.ravel()])[:, None]
        tail = fall + on.side * (hand * (0.004 + 0.020 * t) + 0.0065 * v) + 0.003 * np.sin(9 * t + hand) * on.front
        out += [band("ribbon", strip[:, ::-1], 0.1, ribbon, 0.0015) for strip in (loop, tail)]
    return [*out, rim.done()]

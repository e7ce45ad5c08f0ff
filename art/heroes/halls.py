"""Halls, towers and pagodas of the old style, in metres: roofs that rise to their corners, row beside row of tiles, painted
beams on red columns, light behind the lattice of their windows."""
import numpy as np

import forge
from forge import TAU, grid, tube
from ways import unit


def box(at, half, turn=0.0):
    """A beam or stone; `turn` about z."""
    s = np.array([(x, y, z) for z in (-1, 1) for y in (-1, 1) for x in (-1, 1)]) * half
    c, n = np.cos(turn), np.sin(turn)
    f = np.array([(0, 2, 3, 1), (4, 5, 7, 6), (0, 1, 5, 4), (2, 6, 7, 3), (0, 4, 6, 2), (1, 3, 7, 5)])
    return s @ np.array([(c, n, 0), (-n, c, 0), (0, 0, 1)]) + at, f


def boxes(at, half, turn=0.0):
    """The same box at many places; `turn`: one for all, or one for each."""
    at = np.asarray(at, float).reshape(-1, 3)
    v, f = zip(*(box(p, half, t) for p, t in zip(at, np.broadcast_to(turn, len(at)))))
    return np.concatenate(v), np.concatenate([k + 8 * i for i, k in enumerate(f)])


def oblong(x, y):
    """Corners, from the front's right one on."""
    return np.array([(x, -y), (x, y), (-x, y), (-x, -y)], float)


def round_(r):
    """Of eight sides."""
    a = (np.arange(8) + 0.5) * TAU / 8
    return np.stack([r * np.cos(a), r * np.sin(a)], 1)


def roof(work, out, top, z, rise, lift=1.0, tile=0.55, thick=0.35, sides=None):
    """From the eaves `out` up to `top`, both told by corners: a wall above, a ridge or a point."""
    n = len(out)
    for k in sides or range(n):
        a, b, c, d = out[k], out[(k + 1) % n], top[k], top[(k + 1) % n]
        away = unit((a + b) / 2 - (c + d) / 2)

        def place(u, v):
            """`u` along the eaves, `v` up the slope."""
            u, v = np.broadcast_arrays(u, v)
            corner = np.abs(2 * u - 1) ** 5 * (1 - v) ** 2
            p = (a + (b - a) * u[..., None]) * (1 - v[..., None]) + (c + (d - c) * u[..., None]) * v[..., None]
            p = p + unit(p) * (0.45 * lift * corner)[..., None]
            return np.concatenate([p, (z + rise * v * (0.55 + 0.45 * v) + lift * corner)[..., None]], -1)

        u, v = np.linspace(0, 1, 25), np.linspace(0, 1, 9)
        slope = place(u[None, :], v[:, None])
        work.add(grid(slope), "tiles")
        work.add(grid(np.stack([slope[0], slope[0] - (0, 0, thick)])), "eaves")
        inner = (np.append(away, 0) * -2.2 * thick)
        work.add(grid(np.stack([slope[0] - (0, 0, thick), 0.5 * (slope[0] + slope[2]) - (0, 0, 1.6 * thick) + inner])), "eaves")
        # rows of round tiles run straight down; those at the sides begin at the hip
        wide, narrow = np.linalg.norm(b - a) / 2, np.linalg.norm(d - c) / 2
        x = np.arange(-wide + tile / 2, wide, tile)
        most = np.minimum(1, (wide - np.abs(x)) / max(wide - narrow, 1e-6))
        v = np.linspace(0, 1, 9)[None] * most[:, None]
        u = 0.5 + 0.5 * x[:, None] / np.maximum(wide * (1 - v) + narrow * v, 1e-6)
        way = place(np.clip(u, 0, 1), v)
        along = np.append(unit(b - a), 0)
        arc = np.linspace(0, np.pi, 5)
        rib = way[:, :, None] + 0.30 * tile * (np.cos(arc)[:, None] * along + 1.3 * np.sin(arc)[:, None] * (0, 0, 1))
        v, f = zip(*(grid(r) for r in rib))
        work.add((np.concatenate(v), np.concatenate([q + i * len(v[0]) for i, q in enumerate(f)])), "tiles")
        # the hip, with its curl and the beasts that sit on it
        hip = place(np.zeros(14), np.linspace(-0.05, 1, 14)) + (0, 0, 0.8 * thick)
        hip[0] += (0, 0, 0.9 * thick)
        work.add(tube(hip, 0.42 * tile * np.linspace(1.0, 1.3, 14), 6), "ridge")
        for s in (0.10, 0.16, 0.22, 0.28):
            work.add(forge.ball(place(np.array(0.0), np.array(s)) + (0, 0, 2.2 * thick), np.array((0.3, 0.3, 0.6)) * tile, 8),
                     "ridge")


def ridge(work, half, z, size=0.5):
    """The long ridge between two beasts that hold it in their mouths."""
    work.add(box((0, 0, z + 0.6 * size), (half, 0.5 * size, 1.1 * size)), "ridge")
    work.add(box((0, 0, z + 1.9 * size), (half, 0.7 * size, 0.18 * size)), "ridge")
    for s in (-1, 1):
        work.add(forge.horn([(s * (half - 1.2 * size), 0, z + size), (s * (half + 0.6 * size), 0, z + 1.6 * size),
                             (s * (half + 0.9 * size), 0, z + 4.2 * size), (s * (half - 0.8 * size), 0, z + 5.4 * size)],
                            1.1 * size, 0.7, n=12, around=8, blunt=0.5), "ridge")


def storey(work, foot, z, high, bays, lit="window"):
    """Walls between columns under painted beams. `bays`: how many along each side, in turn."""
    n = len(foot)
    for k in range(n):
        a, b = foot[k], foot[(k + 1) % n]
        m = bays[k % len(bays)]
        side, length = unit(b - a), np.linalg.norm(b - a)
        out = np.array([side[1], -side[0]])
        turn = np.arctan2(side[1], side[0])
        step, thick = length / m, 0.05 * high
        at = lambda s, o, up: np.concatenate([a + np.multiply.outer(s, side) + o * out, np.full((len(s), 1), z + up)], 1)
        posts = np.arange(m + 1) * step
        middle = (np.arange(m) + 0.5) * step
        for p in at(posts, 0.4 * thick, 0):
            work.add(tube(p + np.array([(0, 0, 0), (0, 0, 0.5), (0, 0, 0.95)]) * high, thick, 8), "column")
        work.add(boxes(at(middle, -thick, 0.44 * high), (step / 2, 0.1 * thick, 0.44 * high), turn), lit)
        work.add(boxes(at(middle, -0.5 * thick, 0.09 * high), (step / 2, 0.5 * thick, 0.19 * high), turn), "lacquerwall")
        work.add(boxes(at(middle, 0, 0.88 * high), (step / 2, 0.9 * thick, 0.075 * high), turn), "beam")
        work.add(boxes(at(middle, 0, 0.74 * high), (step / 2, 0.4 * thick, 0.02 * high), turn), "lacquerwall")
        bars = max(3, int(round(step / (0.13 * high))))
        s = (np.arange(m)[:, None] * step + np.arange(1, bars) * step / bars).ravel()
        work.add(boxes(at(s, -0.6 * thick, 0.44 * high), (0.014 * high, 0.2 * thick, 0.33 * high), turn), "lattice")
        s = (np.arange(m)[:, None] * step + np.array((0.08, 0.5, 0.92)) * step).ravel()  # frames of the doors
        work.add(boxes(at(s, -0.6 * thick, 0.44 * high), (0.045 * step, 0.35 * thick, 0.42 * high), turn), "lacquerwall")
        for up in (0.34, 0.42, 0.50, 0.58, 0.66):
            work.add(boxes(at(middle, -0.6 * thick, up * high), (step / 2, 0.2 * thick, 0.012 * high), turn), "lattice")
        work.add(boxes(at(middle, -0.4 * thick, 0.755 * high), (step / 2, 0.4 * thick, 0.065 * high), turn), "lacquerwall")
        # brackets carry the eaves
        s = np.linspace(0, length, max(2, int(length / (0.16 * high))))
        for i, (deep, up) in enumerate(((1.2, 0.97), (2.2, 1.03), (3.2, 1.09))):
            work.add(boxes(at(s, 0.5 * deep * thick, up * high), (0.035 * high, deep * thick, 0.022 * high), turn), "bracket")
        work.add(boxes(at(np.array([length / 2]), 0, 1.05 * high), (length / 2, thick, 0.10 * high), turn), "bracket")


def terrace(work, foot, z, high, stone="whitestone"):
    """What a hall stands on, with its rail."""
    n = len(foot)
    for k in range(n):
        a, b = foot[k], foot[(k + 1) % n]
        work.add(grid(np.array([[(*a, z), (*b, z)], [(*(0.98 * a), z + high), (*(0.98 * b), z + high)]])), stone)
        length, side = np.linalg.norm(b - a), unit(b - a)
        turn = np.arctan2(side[1], side[0])
        s = np.linspace(0, length, max(2, int(length / 2.2)))
        at = lambda s, up: np.concatenate([0.97 * (a + np.multiply.outer(s, side)), np.full((len(s), 1), z + high + up)], 1)
        work.add(boxes(at(s, 0.6), (0.14, 0.14, 0.75), turn), stone)
        for up in (0.35, 0.95):
            work.add(boxes(at(np.array([length / 2]), up), (length / 2, 0.08, 0.10), turn), stone)
    flat = np.concatenate([0.98 * foot, np.full((n, 1), z + high)], 1)
    work.add(grid(np.stack([flat, 0 * flat + (0, 0, z + high)]), True), stone)


def hall(storeys=2, wide=30.0, deep=16.0, high=6.0, bays=7, out=3.4):
    """With hips and gables on its highest roof."""
    w, z = forge.Work("hall"), 0.0
    x, y = wide / 2, deep / 2
    for i in range(storeys):
        storey(w, oblong(x, y), z, high, (max(2, int(bays * deep / wide)), bays))
        z += 1.06 * high
        if i < storeys - 1:
            nx, ny = 0.86 * x, 0.80 * y
            roof(w, oblong(x + out, y + out), oblong(nx, ny), z, 0.42 * high, 0.45 * out)
            z += 0.36 * high
            storey(w, oblong(nx + 1.2, ny + 1.2), z - 0.1 * high, 0.20 * high, (9, 15), "beam")
            z += 0.10 * high
            x, y, high, bays = nx, ny, 0.88 * high, max(3, bays - 2)
    rise = 0.54 * (y + out)
    gx, gy = x - 0.15 * out, 0.52 * (y + out)
    roof(w, oblong(x + out, y + out), oblong(gx, gy), z, 0.42 * rise, 0.60 * out)
    top = z + 0.42 * rise
    roof(w, oblong(gx + 0.5, gy), oblong(gx + 0.5, 0), top - 0.02 * rise, 0.95 * rise, 0, sides=(1, 3))
    for s in (-1, 1):  # gables
        gable = [(s * gx, y, top + z * rise) for y, z in ((-gy, 0), (gy, 0), (0.02, 0.9), (-0.02, 0.9))]
        w.add((gable, [(0, 1, 2, 3)]), "lacquerwall")
    ridge(w, gx + 0.4, top + 0.9 * rise, 0.08 * high)
    return w


def pagoda(tiers=7, wide=14.0, high=4.6, out=2.3):
    """Of eight sides."""
    w, z, r = forge.Work("pagoda"), 0.0, wide / 2
    for i in range(tiers):
        storey(w, round_(r), z, high, (3 if r > 4 else 1,))
        z += 1.06 * high
        last = i == tiers - 1
        nr, nh = 0.90 * r, 0.94 * high
        if last:
            roof(w, round_(r + out), round_(0.1), z, 1.05 * r, 0.45 * out, 0.4)
            z += r
        else:
            roof(w, round_(r + out), round_(nr), z, 0.34 * high, 0.42 * out, 0.4)
            z += 0.32 * high
            storey(w, round_(nr + 0.7), z, 0.18 * high, (5,), "beam")
            z += 0.12 * high
        r, high, out = nr, nh, 0.95 * out
    s = 0.11 * wide
    spire = np.array([(0.9, 0), (0.5, 0.5), (0.9, 1), (0.25, 1.6), (0.6, 2.1), (0.2, 2.6), (0.45, 3.1), (0.1, 3.6), (0.22, 4.2),
                      (0.02, 6)])
    w.add(forge.lathe(spire * s + (0, z), 12), "gilt")
    return w


def wall(way):
    """A long one over the hills, with its battlements."""
    w, step = forge.Work("wall"), 2.6
    far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(way[:, :2], axis=0), axis=1))])
    s = np.arange(0, far[-1], step)
    p = np.stack([np.interp(s, far, way[:, k]) for k in range(3)], 1)
    side = unit(np.gradient(p[:, :2], axis=0))[:, ::-1] * (1, -1)
    at = lambda off, up: np.concatenate([p[:, :2] + off * side, p[:, 2:] + up], 1)
    outline = ((-4, -16), (-3, 0), (-3, 1.2), (-2.5, 1.2), (-2.5, 0), (2.5, 0), (2.5, 1.2), (3, 1.2), (3, 0), (4, -16))
    w.add(grid(np.stack([at(*o) for o in outline])), "brick")
    turn = np.arctan2(*np.gradient(p[:, :2], axis=0).T[::-1])
    for off in (-2.75, 2.75):
        w.add(boxes(at(off, 1.8), (0.75, 0.3, 0.7), turn), "brick")
    return w


def bastion(wide, deep, high):
    """Of brick, narrower above, with battlements."""
    w = forge.Work("bastion")
    foot, top = oblong(1.08 * wide, 1.1 * deep), oblong(wide, deep)
    for k in range(4):
        a, b, c, d = foot[k], foot[(k + 1) % 4], top[k], top[(k + 1) % 4]
        w.add(grid(np.array([[(*a, -20), (*b, -20)], [(*c, high), (*d, high)]])), "brick")
        s = (np.arange(0, np.linalg.norm(d - c), 2.4) / np.linalg.norm(d - c))[:, None]
        w.add(boxes(np.concatenate([c + (d - c) * s, np.full((len(s), 1), high + 0.8)], 1), (0.8, 0.8, 1.0)), "brick")
    w.add(box((0, 0, high - 0.2), (wide, deep, 0.2)), "brick")
    return w


def brazier():
    """A bowl of bronze for fire, on a carved post; its mouth lies at the origin."""
    w = forge.Work("brazier")
    w.add(forge.lathe([(0.10, -0.36), (0.26, -0.33), (0.40, -0.20), (0.455, -0.06), (0.46, 0.0), (0.50, 0.015), (0.50, 0.045),
                       (0.45, 0.05), (0.42, 0.0), (0.34, -0.12), (0.01, -0.14)], 56), "bronze")
    for z, r in ((-0.07, 0.458), (-0.22, 0.392)):
        a = np.linspace(0, TAU, 49)
        w.add(tube(np.stack([r * np.cos(a), r * np.sin(a), z + 0 * a], 1), 0.011, 6), "bronze")
    for k in range(14):  # clouds run around it
        a, curl = k * TAU / 14, forge.scroll(1.5, 26, 0.12)
        t = a + (curl[:, 0] - 0.03) / 0.42
        z = -0.145 + 1.1 * (curl[:, 1] - 0.055)
        r = np.interp(z, (-0.20, -0.06), (0.402, 0.458)) + 0.004
        w.add(tube(np.stack([r * np.cos(t), r * np.sin(t), z], 1), np.linspace(0.013, 0.006, 26), 6), "bronze")
    for s in (-1, 1):  # ears to carry it
        w.add(tube(forge.curve([(s * x, y, z) for x, y, z in (
            (0.46, -0.09, -0.05), (0.55, -0.09, 0.04), (0.57, -0.07, 0.17), (0.57, 0.07, 0.17), (0.55, 0.09, 0.04),
            (0.46, 0.09, -0.05))], 24), 0.026, 8), "bronze")
    for k in range(3):
        a = np.array((-np.pi / 2 - 0.75, -np.pi / 2 + 0.75, np.pi / 2))[k]
        at = lambda r, z: (r * np.cos(a), r * np.sin(a), z)
        w.add(tube(forge.curve([at(0.30, -0.24), at(0.40, -0.33), at(0.33, -0.46), at(0.34, -0.55), at(0.40, -0.585)], 16),
                   np.interp(np.linspace(0, 1, 16), (0, 0.2, 0.7, 1), (0.05, 0.075, 0.036, 0.055)), 10), "bronze")
    dice = np.random.default_rng(2)
    for _ in range(90):
        r, a = 0.37 * np.sqrt(dice.uniform()), dice.uniform(0, TAU)
        at = (r * np.cos(a), r * np.sin(a), -0.05 + 0.05 * dice.uniform() - 0.1 * r)
        w.add(forge.ball(at, dice.uniform(0.03, 0.06, 3), 8), "ember" if dice.uniform() < 0.45 else "coal")
    w.add(forge.lathe([(0.33, -3.2), (0.33, -1.10), (0.37, -1.07), (0.37, -1.01), (0.32, -0.98), (0.34, -0.90), (0.43, -0.75),
                       (0.47, -0.71), (0.49, -0.67), (0.47, -0.62), (0.44, -0.60), (0.01, -0.60)], 72), "post")
    for k in range(14):  # petals of a lotus bear it
        a = (k + 0.5) * TAU / 14
        way = [(r * np.cos(a), r * np.sin(a), z) for r, z in ((0.332, -0.98), (0.372, -0.86), (0.442, -0.76), (0.492, -0.72))]
        w.add(tube(forge.curve(way, 14), np.interp(np.linspace(0, 1, 14), (0, 0.55, 1), (0.030, 0.085, 0.012)), 10), "post")
    for k in range(6):  # clouds rise along the post
        for turn, low in ((0, -1.42), (0.5, -1.84)):
            a, curl = (k + turn) * TAU / 6, forge.scroll(1.75, 30, 0.22)
            t = a + (curl[:, 0] - 0.05) / 0.33
            line = np.stack([0.335 * np.cos(t), 0.335 * np.sin(t), low + curl[:, 1]], 1)
            w.add(tube(line, np.linspace(0.022, 0.010, 30), 6), "post")
    return w


def cloud(size, n=26):
    """Carved in stone: two curls that lean together, and the tail of wind between them, in the plane."""
    lines = []
    for hand in (-1, 1):
        curl = forge.scroll(1.35, n, 0.62 * size)
        lines.append(np.stack([hand * (0.06 * size + curl[:, 0]), curl[:, 1]], 1))
        lines.append(forge.curve([(hand * x * size, z * size) for x, z in (
            (0.08, -0.03), (0.45, -0.14), (0.80, 0.02), (1.12, -0.10), (1.45, 0.02))], n))
        small = forge.scroll(1.25, n, 0.36 * size)
        lines.append(np.stack([hand * (0.92 * size + small[:, 0]), 0.10 * size + small[:, 1]], 1))
    return lines


def balustrade(step, count, pier):
    """Along a terrace, from its middle at the origin to the left: a post at each `step`, between them panels with clouds below
    a rail that vases bear. In place of post `pier` stands the column of a brazier; heights are told from that one's mouth."""
    w, back = forge.Work("balustrade"), 0.22
    top, low, foot = -0.93, -1.31, -1.90  # of the rail, the panel and the stone they stand on

    def stone(*of):
        w.add(box(*of), "post")

    def carved(size, x, y, z, thick):
        for line in cloud(size):
            way = np.stack([x + line[:, 0], 0 * line[:, 0] + y, z + line[:, 1]], 1)
            w.add(tube(way, thick * np.linspace(1, 0.6, len(way)), 8), "post")

    for k in range(count + 1):
        x = -step * k
        if k == pier:
            stone((x, 0.08, -2.0), (0.50, 0.42, 0.46))  # its top is lower than the rail
            stone((x, 0.08, -1.57), (0.54, 0.46, 0.045))
            stone((x, 0.08, -1.49), (0.46, 0.38, 0.035))
            v, f = forge.lathe([(0.33, -1.46), (0.40, -1.45), (0.42, -1.41), (0.40, -1.37), (0.33, -1.35)], 48)
            w.add((v + (x, 0, 0), f), "post")
            carved(0.30, x, -0.345, -1.88, 0.030)
        else:
            stone((x, back, -1.55), (0.135, 0.135, 0.70))
            stone((x, back - 0.137, -1.45), (0.085, 0.012, 0.42))
            v, f = forge.lathe([(0.10, -0.86), (0.10, -0.83), (0.155, -0.81), (0.155, -0.785), (0.11, -0.77), (0.135, -0.745),
                                (0.14, -0.60), (0.12, -0.57), (0.07, -0.55), (0.01, -0.54)], 28)
            w.add((v + (x, back, 0), f), "post")
            for turn in range(5):  # clouds run around its head
                curl = forge.scroll(1.4, 18, 0.11)
                a = -np.pi / 2 + (turn - 2) * 0.75 + (curl[:, 0] - 0.02) / 0.14
                way = np.stack([x + 0.143 * np.cos(a), back + 0.143 * np.sin(a), -0.73 + curl[:, 1]], 1)
                w.add(tube(way, 0.010, 5), "post")
        middle = x - step / 2
        w.add(tube([(middle + s * step / 2, back, top - 0.05) for s in (-1, 0, 1)], 0.085, 20, (0, 0, 1), 0.65), "post")
        stone((middle, back, top - 0.115), (step / 2, 0.055, 0.02))
        stone((middle, back, (low + foot) / 2), (step / 2, 0.05, (low - foot) / 2))
        for z, half in ((low - 0.035, 0.035), (foot + 0.03, 0.03)):
            stone((middle, back - 0.05, z), (step / 2, 0.03, half))
        stone((middle, back - 0.05, foot - 0.2), (step / 2 + 0.01, 0.20, 0.2))
        for s in (-1, 1):
            stone((middle + s * (step / 2 - 0.20), back - 0.05, (low + foot) / 2), (0.032, 0.026, (low - foot) / 2 - 0.01))
        carved(0.43, middle, back - 0.055, -1.70, 0.036)
        for share in (-0.27, 0, 0.27):  # vases with a leaf of lotus
            v, f = forge.lathe([(0.05, low), (0.055, low + 0.03), (0.085, low + 0.08), (0.075, low + 0.13), (0.035, low + 0.17),
                                (0.05, low + 0.20), (0.15, low + 0.245), (0.16, low + 0.262)], 20)
            w.add((v * (1, 0.5, 1) + (middle + share * step, back, 0), f), "post")
    return w

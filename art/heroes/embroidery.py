"""Draws what is woven into silk and stitched on it: clouds, lotus, cranes, scrolls. Places are metres of flat cloth."""
import numpy as np
from PIL import Image, ImageDraw


def leaf(long, wide, tip=0.62):
    """A petal from the origin upwards, pointed at its end."""
    t = np.linspace(0, 1, 24)
    w = wide / 2 * np.sin(np.pi * t ** tip) ** 0.85
    return np.concatenate([np.stack([w, t * long], 1), np.stack([-w, t * long], 1)[::-1]])


def turned(p, angle, at=(0, 0), size=1.0, flip=False):
    p = np.asarray(p, float) * size
    if flip:
        p = p * (-1, 1)
    c, s = np.cos(angle), np.sin(angle)
    return p @ np.array([[c, s], [-s, c]]) + at


def spiral(r, turns=1.6, start=0.0, hand=1):
    t = np.linspace(0, 1, 50)
    a = start + hand * t * turns * 2 * np.pi
    return np.stack([np.cos(a), np.sin(a)], 1) * (r * (1 - 0.85 * t))[:, None]


class Sheet:
    """A mask over `low` to `high`, with `fine` points a metre; thicker lines are thicker thread."""

    def __init__(self, low, high, fine):
        self.low, self.fine = np.array(low, float), fine * 2  # twice as fine while drawing
        self.size = tuple(int(round(s)) for s in (np.array(high) - low) * self.fine)
        self.high = high
        self.image = Image.new("L", self.size)
        self.draw = ImageDraw.Draw(self.image)

    def to(self, p):
        q = (np.asarray(p, float) - self.low) * self.fine
        q[:, 1] = self.size[1] - q[:, 1]
        return [tuple(a) for a in q]

    def line(self, p, thick, tone=255):
        w = max(thick * self.fine, 1)
        q = self.to(p)
        self.draw.line(q, tone, int(round(w)), "curve")
        for x, y in (q[0], q[-1]):
            self.draw.ellipse((x - w / 2, y - w / 2, x + w / 2, y + w / 2), tone)

    def fill(self, p, tone=255, rim=0, edge=255):
        q = self.to(p)
        self.draw.polygon(q, tone)
        if rim:
            self.draw.line(q + q[:2], edge, int(round(max(rim * self.fine, 1))), "curve")

    def disc(self, at, r, tone):
        (x, y), = self.to([at])
        r *= self.fine
        self.draw.ellipse((x - r, y - r, x + r, y + r), tone)

    def done(self):
        return self.image.resize((self.size[0] // 2, self.size[1] // 2), Image.LANCZOS)


def cloud(s, at, size, angle=0.0, flip=False, thread=0.0011, inside=40):
    """A lucky cloud: curls side by side and a long tail."""
    put = lambda p: turned(p, angle, at, size, flip)
    for k in range(3):  # the tail streams away below it
        t = np.linspace(0, 1, 30)
        y = -0.42 - 0.13 * k + 0.10 * np.sin(t * 5 + k * 0.4) * (1 - t * 0.5)
        s.line(put(np.stack([-0.9 + k * 0.25 + t * (2.9 - 0.7 * k), y], 1)), thread)
    curls = [((-0.72, -0.18), 0.30), ((0.74, -0.14), 0.34), ((-0.36, 0.20), 0.32), ((0.34, 0.28), 0.36),
             ((0.0, -0.05), 0.46)]
    for c, r in curls:
        s.disc(put([c])[0], r * size, 255)
    for c, r in curls:
        s.disc(put([c])[0], r * size - thread, inside)
    for i, (c, r) in enumerate(curls):
        s.line(put(spiral(r * 0.72, 1.5, 1.2 + i, 1 if c[0] > 0 else -1) + c), thread)


def lotus(s, at, size, angle=0.0, thread=0.0011, tone=90):
    put = lambda p: turned(p, angle, at, size)
    rows = [(1.0, 0.46, (-1.35, 1.35, -0.95, 0.95, -0.5, 0.5, 0.0)), (0.72, 0.40, (-1.1, 1.1, -0.62, 0.62, -0.22, 0.22))]
    for long, wide, ways in rows:
        for a in ways:
            s.fill(put(turned(leaf(long, wide), -a)), tone, thread)
            for v in (-0.12, 0.0, 0.12):
                s.line(put(turned([(v * 0.3, long * 0.25), (v * wide * 1.6, long * 0.72)], -a)), thread * 0.6, 210)


def flower(s, at, size, petals=5, thread=0.0009, tone=110, angle=0.0):
    for k in range(petals):
        s.fill(turned(leaf(1.0, 0.85, 0.8), angle + k * 2 * np.pi / petals, at, size), tone, thread)
    s.disc(at, size * 0.26, 255)


def crane(s, at, size, angle=0.0, flip=False, thread=0.0008):
    """In flight, its wings spread."""
    put = lambda p: turned(p, angle, at, size, flip)
    for side in (1, -1):
        root = np.array((0.05, 0.06 * side))
        for row, (long, n, tone) in enumerate(((1.0, 9, 200), (0.62, 8, 245))):
            for k in range(n):
                t = k / (n - 1)
                base = root + np.array((-0.02 - 0.10 * t, side * (0.50 - 0.44 * t)))
                way = np.pi / 2 * (1 - side) + side * (0.15 + 1.25 * t)
                s.fill(put(turned(leaf(long * (0.75 - 0.30 * t), 0.15), way, base)), tone, thread, 90)
    for k in (-0.25, 0.0, 0.25):
        s.fill(put(turned(leaf(0.35, 0.12), np.pi / 2 + k, (-0.28, 0))), 200, thread, 90)
    s.fill(put(turned(leaf(0.75, 0.24, 0.9), -np.pi / 2, (-0.35, 0))), 255, thread, 90)
    neck = np.linspace(0, 1, 20)[:, None]
    s.line(put(np.concatenate([0.3 + neck * 0.55, 0.05 * np.sin(neck * 5)], 1)), 0.05 * size)
    s.line(put([(0.85, -0.045), (1.02, -0.05)]), 0.02 * size)
    for k in (-0.03, 0.03):
        s.line(put([(-0.4, k), (-0.95, k * 1.6)]), 0.016 * size)


def scroll(s, place, long, wide, step, thread=0.0010):
    """A vine that winds along a border, a blossom in each of its bends; `place` puts (along, across) on the cloth."""
    n = 2 * max(int(round(long / step / 2)), 1)
    step = long / n
    t = np.linspace(0, long, n * 24 + 1)
    s.line(place(np.stack([t, wide / 2 + wide * 0.26 * np.sin(t / step * np.pi)], 1)), thread * 1.3)
    for k in range(n):
        up = -1 if k % 2 == 0 else 1
        mid = np.array(((k + 0.5) * step, wide * (0.5 + up * 0.09)))
        a = np.linspace(0, 1, 30)[:, None]  # the stalk rolls in around the blossom
        way = up * (np.pi * 0.5 + a * 4.4) + np.pi * 0.25
        s.line(place(mid + np.concatenate([np.cos(way), np.sin(way)], 1) * wide * (0.30 - 0.10 * a)), thread)
        for w in np.arange(6) * np.pi / 3 + 0.4:
            at = mid + np.array((np.cos(w), np.sin(w))) * wide * 0.23
            s.fill(place(turned(leaf(1, 0.45), w - np.pi / 2 + up * 0.7, at, wide * 0.14)), 130, thread * 0.6)
        for p in range(5):  # round ones of a plum: six with points would be a star
            s.fill(place(turned(leaf(1, 0.95, 1.7), p * 0.4 * np.pi, mid, wide * 0.17)), 200, thread * 0.6, 255)
        s.fill(place(turned(leaf(1, 0.5), 0, mid - (0, wide * 0.04), wide * 0.08)), 255)
        for side in (-1, 1):
            at = np.array((k * step + step * 0.5 + side * step * 0.36, wide * (0.5 - up * 0.26)))
            s.fill(place(turned(leaf(1, 0.4), side * 1.1 + (np.pi if up > 0 else 0), at, wide * 0.17)), 150, thread * 0.6)
    for a in (0.05, 0.11, 0.89, 0.95):
        s.line(place(np.stack([t, np.full(len(t), wide * a)], 1)), thread * (1.6 if a in (0.05, 0.95) else 0.7))

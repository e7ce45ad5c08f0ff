"""Photographs the land behind a hero: blender -b --factory-startup -P lands.py -- NAME OUT.png [quick] [fire | terrace]
`quick`: a proof within a minute; `fire`: not the land, but the bowls that burn in it; `terrace`: the edge they stand on."""
import os
import sys
import tempfile

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import bpy
import cv2
import numpy as np
from mathutils import Vector

import air
import develop
import forge
import grain
import halls
import rocks
from surfaces import buildings, surface
from ways import smoothly

WIDE, HIGH = 1824, 810  # one and a half pixels for each point
ACROSS, RISE = 0.36, 0.05  # half the view's breadth at a distance of 1, and how far its middle looks above the horizon


def spot(x, y, far):
    """What is seen at a place of the usual screen (1280 × 720 of 1621), as far away as that."""
    return far * np.array([(x - 640) / 810.7 * ACROSS, 1, (1 - y / 360) * ACROSS * HIGH / WIDE + RISE])


def put(work, at, turn=0.0):
    o = work.done()
    o.location, o.rotation_euler[2] = at, turn


def soldier():
    w = forge.Work("soldier")
    w.add(forge.lathe([(0.30, 0), (0.34, 0.5), (0.24, 1.0), (0.33, 1.38), (0.10, 1.5), (0.13, 1.62), (0.15, 1.72), (0.09, 1.88),
                       (0.02, 2.05)], 8), "iron")
    w.add(forge.tube([(0.35, 0, 0), (0.36, 0, 1.8), (0.37, 0, 3.5)], 0.025, 4), "iron")
    w.add(forge.horn([(0.37, 0, 3.4), (0.37, 0, 3.6), (0.37, 0, 3.95)], 0.07, 0.3, n=6, around=4), "iron")
    return w


def banner(seed, high=8.0):
    """Long, of silk, in the wind."""
    w, dice = forge.Work("banner"), np.random.default_rng(seed)
    w.add(forge.tube([(0, 0, 0), (0, 0, high / 2), (0, 0, high)], 0.06, 5), "iron")
    u, v = np.linspace(0, 1, 16)[None], np.linspace(0, 1, 10)[:, None]
    fly = 2.6 * (1 - 0.25 * (1 - v) * u)
    sway = 0.35 * u * np.sin(7 * u + 2 * v + dice.uniform(0, 6))
    sink = 3.6 * v + 0.5 * u * u - 0.25 * u * np.sin(5 * u + dice.uniform(0, 6))
    return w.add(forge.grid(np.stack([-fly * u + 0 * v, sway, high - 0.3 - sink], -1)), "banner")


def champion():
    """A fortress at the border, at sunset."""
    buildings(((0.035, 0.030, 0.030), (0.085, 0.070, 0.065)), (1.0, 0.34, 0.06, 1.1))
    surface("earth", (0.05, 0.032, 0.022), (0.13, 0.085, 0.055), size=25, bump=0.4, top=((0.09, 0.07, 0.04), 0.80, 1.0))
    surface("brick", (0.06, 0.045, 0.04), (0.15, 0.115, 0.095), size=5, flat=(1, 1, 0.35), bump=0.4)
    surface("iron", (0.03, 0.03, 0.035), (0.07, 0.065, 0.07), size=0.5, rough=0.8, bump=0)
    surface("banner", (0.34, 0.012, 0.008), (0.46, 0.025, 0.012), size=2, bump=0)
    gate = spot(1005, 556, 330)
    way = forge.curve([spot(*p) for p in (
        (1560, 180, 300), (1330, 300, 325), (1150, 440, 340), (1005, 478, 330), (860, 470, 350), (740, 440, 440),
        (600, 410, 520), (480, 350, 560), (395, 285, 600), (330, 300, 660), (250, 330, 760), (150, 280, 900), (20, 210, 1050),
        (-150, 200, 1200), (-300, 150, 1300))], 260)

    def height(x, y):
        p = np.stack([x, y, 0 * x], -1)
        worn, sharp = air.fractal(p / 420 + 3, 9, 2), air.fractal(p / 1400 + 1.7, 9, 1)
        hills = smoothly(700, 2600, y) * (0.050 * y * sharp + 60 * worn)
        hills *= 0.30 + 0.70 * smoothly(0.02, 0.26, np.abs(x / y - 0.09))
        z = gate[2] + 0.5 * worn + hills
        near = np.full(x.shape, -1e9)
        for a in way[::2]:  # a ridge bears the wall
            far = np.maximum(0, np.hypot(x - a[0], y - a[1]) - 5)
            near = np.maximum(near, a[2] - 9 - far * (0.75 - 0.0005 * np.minimum(far, 500)))
        near = near + 14 * worn * smoothly(0, 60, near - z)
        return np.maximum(z, near)

    forge.Work("land").add(rocks.range_(60, 9000, height), "earth").done()
    halls.wall(way).done()
    put(halls.bastion(27, 15, 15), gate, 0.28)
    put(halls.hall(3, 38, 19, 5.6, 9), gate + (0, 0, 15), 0.28)
    for x in (1330, 395, 285, 150, 20, -150):
        i = np.argmin(np.abs(way[:, 0] / way[:, 1] - spot(x, 0, 1)[0]))
        at, turn = way[i] - (0, 0, 3), 0.3 + 0.002 * x
        put(halls.bastion(9, 8, 10), at, turn)
        put(halls.hall(2, 14, 11, 4.4, 5, out=2.8), at + (0, 0, 10), turn)
    ranks = np.array([(x + 1.5 * (i - wide / 2), y + 2 * j, gate[2] + 0.5) for x, y, wide, deep in (
        (-60, 200, 26, 16), (-95, 265, 30, 14), (20, 262, 22, 12), (72, 150, 14, 18), (52, 215, 20, 14), (100, 205, 20, 16),
        (-55, 150, 14, 14)) for j in range(deep) for i in range(wide)])
    dice = np.random.default_rng(5)
    ranks[:, :2] += 0.15 * dice.normal(size=(len(ranks), 2))
    rocks.scatter(soldier().done(), ranks, np.full(len(ranks), 1.1), turn=0.3)
    for k in range(3):
        rocks.scatter(banner(k).done(), ranks[dice.choice(len(ranks), 12)], dice.uniform(0.8, 1.4, 12), turn=0.5)


def lantern():
    """Of paper, let go into the sky."""
    w = forge.Work("lantern")
    w.add(forge.lathe([(0.34, 0), (0.46, 0.5), (0.50, 0.9), (0.36, 1.25), (0.01, 1.35)], 14), "paper")
    return w.add(forge.ball((0, 0, 0.05), np.full(3, 0.16), 8), "blaze")


def archmage():
    """A palace of heaven above the clouds, at night."""
    buildings(((0.025, 0.055, 0.13), (0.06, 0.11, 0.21)), (1.0, 0.44, 0.12, 1.7),
              wood=((0.16, 0.045, 0.03), (0.28, 0.09, 0.055)), lamps=(1, 0.56, 0.26, 0.45))
    surface("snow", (0.05, 0.055, 0.07), (0.12, 0.13, 0.15), size=60, flat=(1, 1, 0.5), bump=0.8,
            top=((0.75, 0.78, 0.85), 0.35, 0.6))
    surface("paper", (0.9, 0.4, 0.1), (1, 0.5, 0.15), bump=0, glow=(1.0, 0.34, 0.07, 2.2))
    surface("blaze", (1, 0.4, 0.1), (1, 0.5, 0.1), bump=0, glow=(1.0, 0.62, 0.25, 9))
    for x, y, far, what, turn in ((1003, 470, 390, halls.hall(3, 34, 20, 6.4, 7, out=4.8), 0.42),
                                  (893, 492, 300, halls.pagoda(7, 13, 4.4, out=2.9), 0.2),
                                  (1180, 500, 270, halls.pagoda(5, 12, 4.4, out=2.9), 0.5),
                                  (1085, 508, 270, halls.hall(1, 16, 11, 5, 5, out=3.6), 0.5),
                                  (372, 478, 470, halls.pagoda(9, 15, 4.6, out=3), 0.1),
                                  (255, 480, 430, halls.hall(2, 44, 20, 6, 9, out=4.2), -0.35),
                                  (120, 490, 380, halls.pagoda(5, 14, 4.6, out=3), 0.1)):
        at = spot(x, y, far)
        put(what, at, turn)
        t = forge.Work("terrace")
        wide = 0.5 * np.ptp(np.concatenate([p[0] for p in what.parts]), axis=0)
        for low, high, more in ((-3, 3, 4), (-7, 4, 9)):
            foot = halls.oblong(*(wide[:2] + more)) if what.name == "hall" else halls.round_(wide[0] + more - 1)
            halls.terrace(t, foot, low, high)
        put(t, at, turn)
        forge.Work("rock").add(rocks.pillar(at - (0, 0, 130), 0.8 * wide[0], 124, x, 200), "snow").done()

    def height(x, y):
        p = np.stack([x, y, 0 * x], -1)
        high = 0.085 * y * air.fractal(p / 2600 + 2.2, 10, 1) * (0.45 + 0.75 * smoothly(0.05, 0.3, np.abs(x / y - 0.06)))
        return -150 + smoothly(1800, 3800, y) * (high + 120 * air.fractal(p / 1500, 9, 2))

    forge.Work("land").add(rocks.range_(1500, 12000, height), "snow").done()
    dice = np.random.default_rng(4)
    at = [spot(dice.uniform(*((830, 1280), (250, 450), (-100, 250))[dice.integers(3)]), dice.uniform(40, 460), far)
          for far in 60 + 420 * dice.uniform(0, 1, 70) ** 0.6]
    rocks.scatter(lantern().done(), np.array(at), np.full(70, 1.0))


def crane():
    w = forge.Work("crane")
    w.add(forge.horn([(-0.5, 0, 0), (0, 0, 0.04), (0.5, 0, 0.02)], 0.13, 0.9, n=10, around=8), "feather")
    w.add(forge.tube(forge.curve([(0.4, 0, 0.03), (0.7, 0, 0.10), (1.05, 0, 0.07)], 8), 0.03, 5), "feather")
    w.add(forge.tube([(-0.4, 0, 0), (-0.8, 0, 0.02), (-1.1, 0, 0.0)], 0.015, 4), "ink")
    for side in (-1, 1):
        u, v = np.linspace(0, 1, 14)[None], np.linspace(0, 1, 5)[:, None]
        span = 1.35 * u + 0 * v
        lift = 0.55 * np.sin(1.9 * u) - 0.10 * v
        chord = 0.42 * (1 - 0.65 * u ** 2.5)
        w.add(forge.grid(np.stack([0.22 - 0.18 * u * u - chord * v, side * span, lift], -1)), "feather")
        w.add(forge.grid(np.stack([0.22 - 0.18 * u * u - chord * (1 + 0.35 * v), side * span, lift - 0.012], -1)), "ink")
    return w


def swordmaid():
    """Pillars of stone in the mist, at dawn."""
    buildings(((0.04, 0.07, 0.065), (0.08, 0.12, 0.11)), (1.0, 0.55, 0.22, 1.6))
    surface("lime", (0.08, 0.10, 0.09), (0.32, 0.32, 0.27), size=18, flat=(1, 1, 0.22), bump=0.8,
            top=((0.03, 0.075, 0.025), 0.30, 0.5))
    surface("needles", (0.010, 0.045, 0.020), (0.03, 0.10, 0.035), size=0.8, bump=0)
    surface("leaves", (0.02, 0.06, 0.015), (0.06, 0.13, 0.03), size=0.8, bump=0)
    surface("bark", (0.05, 0.035, 0.025), (0.10, 0.07, 0.05), size=0.5, bump=0)
    surface("water", (0.8, 0.9, 0.9), (1, 1, 1), rough=0.5, bump=0, glow=(0.75, 0.86, 0.84, 0.45))
    surface("feather", (0.9, 0.9, 0.9), (1, 1, 1), bump=0, glow=(1, 0.97, 0.9, 0.5))
    surface("ink", (0.02, 0.02, 0.025), (0.04, 0.04, 0.04), bump=0)
    pines = [rocks.pine(i) for i in range(4)]
    for i, (x, top, far, wide) in enumerate((
            (990, 345, 380, 16), (1172, 205, 330, 17), (838, 455, 330, 8), (345, 235, 380, 14), (250, 400, 330, 12),
            (1215, 420, 240, 13), (40, 260, 360, 18), (440, 460, 460, 12), (430, 285, 720, 17), (1050, 215, 760, 20),
            (120, 130, 900, 30), (865, 350, 900, 18), (290, 130, 1100, 26), (510, 350, 1300, 30), (930, 275, 1500, 34),
            (1190, 170, 1300, 40), (760, 390, 1700, 40), (390, 230, 1900, 44), (620, 390, 2400, 60), (1030, 340, 2400, 60),
            (830, 400, 3000, 80), (200, 330, 2300, 70), (1130, 330, 3200, 90),
            # what only the longest phones show
            (-75, 300, 300, 13), (-150, 150, 430, 20), (-60, 190, 1050, 34), (-150, 290, 1900, 60), (1300, 300, 420, 14),
            (1395, 165, 360, 18), (1330, 215, 1000, 34), (1430, 330, 1900, 60))):
        at = spot(x, top, far)
        high = at[2] + 150 + 0.05 * far
        shape = rocks.pillar(at - (0, 0, high), wide, high, i, 500 if far < 500 else 220)
        forge.Work("pillar").add(shape, "lime").done()
        count = int(np.clip(9000 / far, 6, 26))
        where, size = rocks.places(shape, count, i, (0.5, 1), at[2] - 4 * wide, (0.5, 1.0))
        for k, tree in enumerate(pines):
            rocks.scatter(tree.done(), where[k::4], size[k::4], i)
        if far < 1000:
            where, size = rocks.places(shape, 2200, i, (0.3, 1), at[2] - 140, (1.0, 2.6))
            rocks.scatter(rocks.bush(i).done(), where, size, i)
    put(halls.hall(2, 15, 10, 3.8, 5, out=2.8), spot(985, 352, 380), 0.4)
    put(halls.pagoda(5, 8, 3.2, out=1.8), spot(345, 240, 380), 0.2)
    put(rocks.waterfall(6, 120, 1), spot(418, 298, 690))
    put(rocks.waterfall(2.4, 75, 3), spot(938, 372, 362))
    put(rocks.waterfall(5, 140, 2), spot(1066, 236, 735))
    dice = np.random.default_rng(8)
    birds = np.array([spot(*p) for p in ((915, 160, 75), (975, 110, 90), (1030, 165, 100), (1060, 80, 110), (880, 85, 130),
                                         (330, 120, 120), (385, 95, 150), (300, 75, 170))])
    for k in (0, 1):
        rocks.scatter(crane().done(), birds[k::2], dice.uniform(1.0, 1.4, 4), turn=(2.7, 0.4)[k])


LANDS = {  # what they show; light of the sky, of the sun or moon behind, from the picture's right front, of their fires
    "champion": (champion, (0.10, 0.055, 0.075), ((1.0, 0.45, 0.16), 6.0), ((1.0, 0.62, 0.45), 0.9), (1.0, 0.36, 0.08)),
    "archmage": (archmage, (0.020, 0.030, 0.085), ((0.62, 0.72, 1.0), 1.2), ((0.55, 0.66, 1.0), 0.5), (0.30, 0.28, 1.0)),
    "swordmaid": (swordmaid, (0.07, 0.16, 0.19), ((1.0, 0.80, 0.50), 7.0), ((1.0, 0.90, 0.75), 1.1), (0.10, 0.9, 0.6)),
}


def shine(way, colour, power):
    sun = bpy.data.lights.new("sun", "SUN")
    sun.energy, sun.color, sun.angle = power, colour, 0.02
    o = bpy.data.objects.new("sun", sun)
    bpy.context.scene.collection.objects.link(o)
    o.rotation_euler = Vector(way).to_track_quat("Z", "Y").to_euler()


def taken(folder):
    """The picture in linear light, and how far away is what it shows."""
    scene = bpy.context.scene
    scene.view_layers[0].use_pass_z = True
    scene.use_nodes = True
    tree = scene.node_tree
    tree.nodes.clear()
    source = tree.nodes.new("CompositorNodeRLayers")
    for name in ("Image", "Depth"):
        file = tree.nodes.new("CompositorNodeOutputFile")
        file.base_path, file.file_slots[0].path = folder, name
        file.format.file_format, file.format.color_depth, file.format.color_mode = "OPEN_EXR", "32", "RGBA"
        tree.links.new(source.outputs[name], file.inputs[0])
    bpy.ops.render.render()
    return [develop.pixels(os.path.join(folder, f"{name}{scene.frame_current:04d}.exr")) for name in ("Image", "Depth")]


BESIDE = 344 * 1.5 * 2.45 / 246  # how far from the middle a bowl of fire stands, in metres: 344 points


def dim(rail):
    """Far from the fire, below, and behind the hero, stone lies in the dark; and it is less sharp than he."""
    rail = rail.astype("f4")
    alpha = rail[:, :, 3:] / 255
    colour = cv2.GaussianBlur(rail[:, :, :3] * alpha, (0, 0), 0.8)
    soft = cv2.GaussianBlur(alpha, (0, 0), 0.8)[:, :, None]
    h, w = soft.shape[:2]
    down, across = np.arange(h)[:, None] / h, np.arange(w)[None] / w
    light = (1 - 0.75 * smoothly(0.45, 1, down)) * (1 - 0.5 * smoothly(0.70, 0.92, across))
    light *= 1 - 0.9 * smoothly(0.45, 0.75, down) * smoothly(0.58, 0.72, across)  # his hem ends in that dark
    return np.concatenate([colour / np.maximum(soft, 1e-3) * light[:, :, None], 255 * soft], 2).clip(0, 255).astype("u1")


def fireside(colour, sun, out, isTerrace=False):
    """A bowl of fire as it stands in that land: 84 × 164 points, one and a half pixels for each. Or the terrace's edge below it,
    736 × 108 points: its left half, which ends in the middle of the screen."""
    scene = bpy.context.scene
    camera = scene.camera
    camera.data.type, camera.data.ortho_scale, camera.data.shift_y = "ORTHO", 2.45, 0
    camera.location, camera.rotation_euler = (0, -8 * np.cos(0.16), -0.86 + 8 * np.sin(0.16)), (np.pi / 2 - 0.16, 0, 0)
    forge.STUFF["ember"]["glow"] = (colour, 2.5)
    halls.brazier().done()
    shine((0.9, -1, 0.4), [0.15 + 0.85 * c for c in sun], 1.0)  # whoever looks at it has light too
    fire = bpy.data.lights.new("fire", "POINT")
    fire.energy, fire.color, fire.shadow_soft_size = 26, colour, 0.15
    o = bpy.data.objects.new("fire", fire)
    scene.collection.objects.link(o)
    o.location = (0, 0, 0.38)
    shine((0.5, 0.55, 0.8), sun, 7)  # the sky above the land lies on all ledges
    for x in (-1.3, 1.3):  # what the bowl would keep from the stone below and beside it
        near = fire.copy()
        near.energy, near.shadow_soft_size = 45, 0.3
        o = bpy.data.objects.new("near", near)
        scene.collection.objects.link(o)
        o.location = (x, -0.75, -0.35)
    scene.cycles.samples, scene.cycles.sample_clamp_direct = 96, 1.2  # or a rim in the sun has steps
    scene.render.resolution_x, scene.render.resolution_y, scene.render.resolution_percentage = 126, 246, 100
    scene.view_settings.view_transform, scene.view_settings.look = "Filmic", "High Contrast"
    scene.render.filepath = out
    if isTerrace:
        halls.balustrade(BESIDE / 3, 7, 3).done().location[0] = BESIDE
        scene.render.resolution_x, scene.render.resolution_y = 1104, 162
        scale = 2.45 / 246
        camera.data.ortho_scale = 1104 * scale
        camera.location[0] = BESIDE - 552 * scale
        camera.data.shift_y = -(123 - 81) / 1104
    bpy.ops.render.render(write_still=True)
    picture = cv2.imread(out, cv2.IMREAD_UNCHANGED)
    if isTerrace:
        picture = dim(picture)
    else:  # its foot is that of the terrace
        picture[:, :, 3] = picture[:, :, 3] * smoothly(0.66, 0.60, np.arange(246) / 246)[:, None]
    cv2.imwrite(out, picture)


def main(name, out, *words):
    for o in list(bpy.data.objects):
        bpy.data.objects.remove(o)
    scene = bpy.context.scene
    camera = bpy.data.cameras.new("camera")
    view = bpy.data.objects.new("camera", camera)
    scene.collection.objects.link(view)
    scene.camera = view
    view.rotation_euler = (np.pi / 2, 0, 0)
    camera.lens, camera.sensor_width, camera.shift_y = 18 / ACROSS, 36, RISE / (2 * ACROSS)
    camera.clip_end = 1e5

    show, sky, sun, front, fire = LANDS[name]
    if "fire" not in words and "terrace" not in words:
        show()
    shine(air.AIR[name]["toSun"], *sun)
    shine((0.9, -1, 0.6), *front)
    world = bpy.data.worlds.new("air")
    scene.world = world
    world.use_nodes = True
    world.node_tree.nodes["Background"].inputs[0].default_value = (*sky, 1)

    quick = "quick" in words
    scene.render.engine = "CYCLES"
    scene.cycles.samples = 12 if quick else 18
    scene.cycles.use_denoising = False
    scene.cycles.max_bounces = 3
    scene.render.film_transparent = True
    scene.render.resolution_x, scene.render.resolution_y = WIDE, HIGH
    scene.render.resolution_percentage = 42 if quick else 150
    if "fire" in words or "terrace" in words:
        return fireside(fire, sun[0], out, "terrace" in words)
    with tempfile.TemporaryDirectory() as folder:
        colour, depth = taken(folder)
    picture = grain.removed(np.ascontiguousarray(air.expose(name, colour, depth[:, :, 0], ACROSS, RISE)[::-1]))
    if not quick:
        picture = cv2.resize(picture, (WIDE, HIGH), interpolation=cv2.INTER_AREA)
    cv2.imwrite(out, 255 * picture[:, :, ::-1])


main(*sys.argv[sys.argv.index("--") + 1:])

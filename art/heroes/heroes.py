"""Photographs a hero: blender -b --factory-startup -P heroes.py -- NAME OUT.png [near] [quick] [bare] [face]
`near`: head and shoulders; `quick`: a proof within a minute; `bare`: without clothes and hair, to look at a face.
`face`: nothing but that, straight ahead, to be laid over figures (art/figures/model/Likeness)."""
import os
import sys
import tempfile

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import bpy
import cv2
import numpy as np
from bpy_extras.object_utils import world_to_camera_view
from mathutils import Vector

import brows
import brush
import cast
import develop
import dressing
import finish
import forge
import hair
import human as H
import retouch
import skin
import town
from ways import smoothly, unit


def lamp(at, where, power, size, colour):
    light = bpy.data.lights.new("lamp", "AREA")
    light.energy, light.size, light.color = power, size, colour
    o = bpy.data.objects.new("lamp", light)
    bpy.context.scene.collection.objects.link(o)
    o.location = at + Vector(where)
    o.rotation_euler = (at - o.location).to_track_quat("-Z", "Y").to_euler()
    return o


def head(scene, who):
    """Her head's outline in the picture: its lower edge is the jaw."""
    skin = who.corners()
    _, y, z = H.BASE[skin].T
    own = skin[(z > -0.2) & (y > 6.25 + 0.32 * np.maximum(1.3 - z, 0))]
    w, h = (int(n * scene.render.resolution_percentage / 100) for n in (scene.render.resolution_x, scene.render.resolution_y))
    places = np.array([world_to_camera_view(scene, scene.camera, Vector(p))[:2] for p in who.v[own]]) * (w, h)
    mask = np.zeros((h, w), "u1")
    cv2.fillConvexPoly(mask, cv2.convexHull(places.astype("f4")).astype("i4"), 255)
    return smoothly(0.36, 0.64, cv2.GaussianBlur(mask.astype("f4") / 255, (0, 0), 0.006 * w))  # a chin has no corners


def detail(scene, path, low, high):
    """What lies between two corners, told in shares of the picture, is taken alone."""
    render, whole = scene.render, scene.render.filepath
    render.filepath, render.use_border, scene.use_nodes = path, True, False
    (render.border_min_x, render.border_min_y), (render.border_max_x, render.border_max_y) = low, high
    bpy.ops.render.render(write_still=True)
    render.filepath, render.use_border, scene.use_nodes = whole, False, True
    return develop.pixels(path)


def flattered(scene, who, eyes, key, light, locks, path):
    """A lady's face and neck are taken once more as painters light them: from above and a little from the side, which gives
    nose, lids and jaw their form. No cheek is lost in a shadow, and nothing she wears or holds throws its colour on her skin.
    Her `locks` keep the light of the land."""
    power, colour = light["soft"], light["key"]
    for where, share in (((0.3, -0.8, 0.95), 1.2), ((0.95, -0.9, 0.55), 1.0)):
        lamp(eyes, where, share * power, 0.8, colour)
    around = lamp(eyes, (0.5, -1.35, 0.5), 0.14 * power, 0.9, colour)
    around.data.cycles.cast_shadow = around.visible_glossy = False
    key.hide_render = True
    for o in scene.objects:
        if o.type == "LIGHT" and o.data.type == "POINT":
            o.hide_render = True
        elif o.type == "MESH" and o.pass_index != develop.FACE:
            o.visible_diffuse = False
    at, beside, above = (world_to_camera_view(scene, scene.camera, eyes + Vector(way))
                         for way in ((0, 0, -0.01), (0.125, 0, -0.01), (0, 0, 0.125)))
    wide, high = beside.x - at.x, above.y - at.y
    face = detail(scene, path, (at.x - 1.3 * wide, at.y - 1.3 * high), (at.x + 1.3 * wide, at.y + 1.3 * high))
    picture = develop.pixels(scene.render.filepath)
    y, x = np.mgrid[:picture.shape[0], :picture.shape[1]]
    away = np.hypot((x / picture.shape[1] - at.x) / wide, (y / picture.shape[0] - at.y) / high)
    picture += (face - picture) * (smoothly(1.2, 0.75, away) * (1 - 0.7 * locks[::-1]))[..., None].astype("f4")
    jaw = head(scene, who)
    far = int(0.26 * high * len(jaw))  # what it throws on her neck
    below = cv2.GaussianBlur(np.concatenate([jaw[far:], jaw[-1:].repeat(far, 0)]), (0, 0), 0.4 * far)
    picture[..., :3] *= 1 - 0.85 * np.clip(below - jaw, 0, 1)[..., None] * (1 - np.array(light["dusk"], "f4"))
    develop.keep(picture, scene.render.filepath)


def alone(scene, shown, path, low=(0, 0), high=(1, 1)):
    """Nothing but these things, where nothing lies before them."""
    for o in scene.objects:
        o.is_holdout = o.type not in ("LIGHT", "CAMERA") and o not in shown
    picture = detail(scene, path, low, high)
    for o in scene.objects:
        o.is_holdout = False
    return np.ascontiguousarray(picture[::-1])


def hanging(scene, eyes, around, path):
    """How much of each pixel near the eyes is hair."""
    at = world_to_camera_view(scene, scene.camera, eyes)
    strands = [o for o in scene.objects if o.pass_index == develop.HAIR]
    return alone(scene, strands, path, (at.x - around, at.y - 2.4 * around), (at.x + around, at.y + around))[..., 3]


def main(name, out, *words):
    for o in list(bpy.data.objects):
        bpy.data.objects.remove(o)
    scene = bpy.context.scene
    hero = cast.HEROES.get(name) or town.FOLK[name]
    face = "face" in words
    if face:
        hero, words = dict(hero, pose=cast.gaze, size=(256, 320), middle=0), (*words, "near", "bare")
    light = hero["light"]
    who = cast.person(hero)

    body, used = H.part(who.v)
    smooth = body.modifiers.new("smooth", "SUBSURF")
    smooth.levels, smooth.render_levels = 1, 2
    body.pass_index = develop.FACE if "soft" in light else develop.SUNNY if "sun" in light else 0
    skin.paint(body, used, hero["makeup"], who.head[:3, :3] if "soft" in light else None, roots=lambda: hair.rooted(who))
    balls = skin.textured(H.proxy(who.v, "eyes/HighPolyEyes/HighPolyEyes"),
                          skin.iris("proxies/eyes/HighPolyEyes/textures/brown_eye.png"), rough=0.06, shine=0.04)
    drawn = hero.get("face")  # eyes that `brush` draws over these
    if not drawn:
        skin.liner(who)
        brows.draw(who, **hero["brows"])
    if hero.get("mark"):
        skin.blossom(who)
    if "bare" not in words:
        dressing.dress(who, name, hero)

    eyes = Vector((who.joint("eye.L") + who.joint("eye.R")) / 2)
    near = "near" in words
    if near and "talisman" in bpy.data.objects:  # the frame would cut it
        bpy.data.objects["talisman"].hide_render = True
    w, h = hero.get("size", (720, 720)) if near else (1050, 960)
    camera = bpy.data.cameras.new("camera")
    view = bpy.data.objects.new("camera", camera)
    scene.collection.objects.link(view)
    scene.camera = view
    camera.lens, camera.sensor_width = 185 if face else 85, 36
    far = hero.get("far", 1.10) if near else 2.12
    at = eyes + Vector((hero.get("middle", 0), 0, -0.015 if face else -0.045) if near else (hero.get("aside", -0.05), 0, -hero["below"]))
    view.location = at + Vector((0, -far, 0 if face else 0.02 if near else 0.10))
    view.rotation_euler = (at - view.location).to_track_quat("-Z", "Y").to_euler()

    if not drawn:
        sparks = forge.Work("sparks")  # life in their eyes
        for eye in (np.array(who.joint(f"eye.{side}")) for side in "LR"):
            far = max(r for r in (np.linalg.norm(np.array(v.co) - eye) for v in balls.data.vertices) if r < 0.025)
            way = unit(np.array(view.location) - eye)
            sparks.add(forge.ball(eye + far * way + (-0.0018, 0, hero.get("glint", 0.0040)), np.full(3, 0.0009), 10), "glint")
        sparks.done()

    key = lamp(eyes, *light.get("at", ((0.88, -0.55, 0.57), 27)), 0.9, light["key"])
    lamp(eyes, (0.10, -1.6, 0.42), 0.8, 0.10, (1, 1, 1))  # what shines in their eyes
    colour, power = light.get("fill", ((1.0, 0.92, 0.88), 6.5 if who.sex == "female" else 3.6))
    fill = lamp(eyes, (-1.0, -1.0, -0.35), power, 1.2, colour)
    fill.data.cycles.cast_shadow = False  # no cheek is lost in the dark, nor behind a lock of hair
    fill.visible_glossy = light.get("mirrored", True)  # else it lies on the eye in the shadow like mist
    lamp(eyes, (-0.9, 0.75, 0.35), 34 * light.get("rim", 1), 0.5, light["land"])
    lamp(eyes, light.get("edge", (0.9, 1.4, 0.45)), 34 * light.get("rim", 1), 0.4, light["land"])
    world = bpy.data.worlds.new("air")
    scene.world = world
    world.use_nodes = True
    world.node_tree.nodes["Background"].inputs[0].default_value = (*light["air"], 1)
    forge.surroundings(world, light["key"], light["land"], light["air"])  # what metal mirrors

    scene.render.engine = "CYCLES"
    fine = 1 if face or "quick" in words else 2  # taken larger than it is kept: eyes and lips are as crisp as steel
    scene.cycles.samples = 32
    scene.cycles.use_denoising = False
    scene.cycles.max_bounces = 6
    scene.render.film_transparent = True
    scale = 0.6 if "quick" in words else fine
    scene.render.resolution_x, scene.render.resolution_y = int(w * scale), int(h * scale)
    scene.view_settings.view_transform = "Filmic"
    scene.view_settings.look = "High Contrast"
    scene.render.filepath = out

    def corners(picture):
        """Where the body's lie in it, the upper row first."""
        places = np.array([world_to_camera_view(scene, view, Vector(p))[:2] for p in who.v])
        return (places * (1, -1) + (0, 1)) * picture.shape[1::-1]

    with tempfile.TemporaryDirectory() as folder:
        develop.passes(folder)
        bpy.ops.render.render(write_still=True)
        locks = drawn and hanging(scene, eyes, 0.16 if near else 0.09, os.path.join(folder, "hair.png"))
        last = "bare" not in words and dressing.last(who, hero)
        if last:
            scene.cycles.samples *= 4
            strands = [o for o in scene.objects if o.pass_index == develop.HAIR]  # painted anew, they lie elsewhere
            for o in strands:
                o.hide_render = True
            above = alone(scene, last, os.path.join(folder, "last.png"))
            for o in (*strands, *last):
                o.hide_render = o in last
        if "soft" in light:
            flattered(scene, who, eyes, key, light, locks, os.path.join(folder, "face.png"))

        def paint(picture):
            if face and not drawn and name in town.FOLK:
                eyes = np.array([world_to_camera_view(scene, view, Vector(who.joint(f"eye.{side}")))[:2] for side in "LR"])
                picture = brush.awake(picture, (eyes * (1, -1) + (0, 1)) * picture.shape[1::-1])
            if drawn:
                picture = brush.face(picture, corners(locks), locks, drawn)
            return picture if near else brush.folded(picture, hero.get("folds", ()))

        develop.develop(out, folder, near, light["land"], fine, paint, None if face else light.get("sun"))
    if not face:
        picture = develop.pixels(out)[::-1]
        frame = brush.framed(corners(picture))
        if "touch" in hero:
            picture = retouch.touched(picture, frame, hero["touch"])
        if "lit" in hero and not near:
            picture = retouch.lit(picture, *hero["lit"])
        if name in cast.HEROES and "bare" not in words:
            picture = finish.finished(name, near, picture, frame)
        if hero.get("shaded"):
            picture = finish.shaded(picture, frame, *hero["shaded"])
        if last:
            picture = finish.dressed(name, picture, frame, above)
        develop.keep(picture[::-1], out)


main(*sys.argv[sys.argv.index("--") + 1:])

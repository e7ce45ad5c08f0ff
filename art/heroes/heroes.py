"""Photographs a hero: blender -b --factory-startup -P heroes.py -- NAME OUT.png [near] [quick] [bare] [face]
`near`: head and shoulders; `quick`: a proof within a minute; `bare`: without clothes and hair, to look at a face.
`face`: nothing but that, straight ahead, to be laid over figures (art/figures/model/Likeness)."""
import os
import sys
import tempfile

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import bpy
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
import skin
import town
from ways import unit


def lamp(at, where, power, size, colour):
    light = bpy.data.lights.new("lamp", "AREA")
    light.energy, light.size, light.color = power, size, colour
    o = bpy.data.objects.new("lamp", light)
    bpy.context.scene.collection.objects.link(o)
    o.location = at + Vector(where)
    o.rotation_euler = (at - o.location).to_track_quat("-Z", "Y").to_euler()
    return o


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
    body.pass_index = develop.SUNNY if "sun" in light else 0
    skin.paint(body, used, hero["makeup"], roots=lambda: hair.rooted(who))
    iris = skin.iris("proxies/eyes/HighPolyEyes/textures/brown_eye.png", *hero.get("iris", ()))
    balls = skin.textured(H.proxy(who.v, "eyes/HighPolyEyes/HighPolyEyes"), iris, rough=0.06, shine=0.04)
    brows.draw(who, **hero["brows"])
    if who.sex == "female":
        brows.lashes(who, **hero.get("lashes", {}))
    else:
        skin.liner(who)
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
    aside, below = (hero.get("middle", 0), 0.015 if face else 0.045) if near else (hero.get("aside", -0.05), hero["below"])
    at = eyes + Vector((aside, 0, -below))
    view.location = at + Vector((0, -far, 0 if face else 0.02 if near else 0.10))
    view.rotation_euler = (at - view.location).to_track_quat("-Z", "Y").to_euler()

    sparks = forge.Work("sparks")  # life in their eyes
    for side in "LR":
        eye = np.array(who.joint(f"eye.{side}"))
        far = max(r for r in (np.linalg.norm(np.array(v.co) - eye) for v in balls.data.vertices) if r < 0.025)
        way = unit(np.array(view.location) - eye)
        if who.sex == "female":  # below lowered lids they lie on the iris
            way = unit(way + 1.6 * who.pose.frame(f"eye.{side}")[:3, :3] @ (0, -1, 0))
        place = eye + far * way + (-0.0018, 0, hero.get("glint", 0.0012 if who.sex == "female" else 0.0040))
        sparks.add(forge.ball(place, np.full(3, 0.0010), 10), "glint")
    sparks.done()

    key = lamp(eyes, *light.get("at", ((0.88, -0.55, 0.57), 27)), light.get("size", 0.9), light["key"])
    key.visible_glossy = light.get("gleam", True)
    lamp(eyes, (0.10, -1.6, 0.42), 0.8, 0.10, (1, 1, 1))  # what shines in their eyes
    colour, power = light.get("fill", ((1.0, 0.92, 0.88), 6.5 if who.sex == "female" else 3.6))
    fill = lamp(eyes, (-1.0, -1.0, -0.35), power, 1.2, colour)
    fill.data.cycles.cast_shadow = False  # no cheek is lost in the dark, nor behind a lock of hair
    fill.visible_glossy = light.get("mirrored", True)  # else it lies on the eye in the shadow like mist
    lamp(eyes, (-0.9, 0.75, 0.35), 34 * light.get("rim", 1), 0.5, light["land"])
    lamp(eyes, light.get("edge", (0.9, 1.4, 0.45)), 34 * light.get("rim", 1), 0.4, light["land"])
    for more in light.get("more", ()):
        lamp(eyes, *more)
    for shine in light.get("shine", ()):
        lamp(eyes, *shine).visible_diffuse = False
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

        def paint(picture):
            if face and name in town.FOLK:
                eyes = np.array([world_to_camera_view(scene, view, Vector(who.joint(f"eye.{side}")))[:2] for side in "LR"])
                picture = brush.awake(picture, (eyes * (1, -1) + (0, 1)) * picture.shape[1::-1])
            return picture

        develop.develop(out, folder, near, light["land"], fine, paint, None if face else light.get("sun"))
    if (name in finish.TOUCHES or who.sex == "female" or "combed" in hero) and not face and "bare" not in words:
        picture = develop.pixels(out)[::-1]
        develop.keep(finish.finished(name, near, picture, corners(picture), hero)[::-1], out)


main(*sys.argv[sys.argv.index("--") + 1:])

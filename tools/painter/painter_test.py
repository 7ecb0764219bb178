#!/usr/bin/python3
"""Runs the painter as people do, on a small world of its own with a few recipes."""
import json
import pathlib
import shutil
import subprocess
import tempfile
import unittest
import zlib

import canvas
import numpy
from loudness import decoded
from PIL import Image

HERE = pathlib.Path(__file__).resolve().parent
COLOURS = "colours\n  gold #fff3b0 #c9791b\n  red #ff0000\n  night #2a3358\n  rim #f2c14e\n"


class World:
    """A home with the painter's tools, its own art/, res/ and src/, and a folder to paint into."""

    def __init__(self):
        self.folder = tempfile.TemporaryDirectory()
        self.home = pathlib.Path(self.folder.name)
        shutil.copytree(HERE, self.home / "tools" / "painter", ignore=shutil.ignore_patterns("__pycache__"))
        self.write("art/colours.art", COLOURS)
        self.asset = self.home / "out" / "res" / "asset"

    def write(self, path, text):
        path = self.home / path
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(text, "utf-8")

    def run(self, tool):
        return subprocess.run([self.home / "tools" / "painter" / tool, self.home / "out"], capture_output=True, text=True)

    def paint(self):
        """How many recipes it worked on; a failure is its message."""
        done = self.run("paint")
        return int(done.stdout.split()[2]) if done.returncode == 0 else done.stderr.strip()

    def pixel(self, path):
        with Image.open(self.asset / path) as picture:
            return picture.convert("RGB").getpixel((3, 3))

    def heard(self, path):
        """The samples of a sound, left and right, from -1 to 1."""
        return decoded(self.asset / path).T


class PainterTest(unittest.TestCase):
    def setUp(self):
        self.world = World()
        self.addCleanup(self.world.folder.cleanup)

    def test_paints_what_changed_and_nothing_else(self):
        recipe = "into common/textures\none 10x10\n  fill {} box 0,0,10,10\ntwo 10x10 fill gold box 0,0,10,10\n"
        world = self.world
        world.write("art/a.art", recipe.format("#0000ff"))
        self.assertEqual(world.paint(), 2)
        self.assertEqual(world.paint(), 0)
        world.write("art/a.art", recipe.format("#00ff00"))
        self.assertEqual(world.paint(), 1)
        self.assertEqual(world.pixel("common/textures/one.png"), (0, 255, 0))
        with Image.open(world.asset / "common/textures/one.png") as picture:
            self.assertEqual([round(v) for v in picture.info["dpi"]], [144, 144])

        # a run that breaks off has painted one already; going back to the old recipe must bring the old picture back
        broken = recipe.format("#ff00ff") + "three 10x10 nonsense\n"
        world.write("art/a.art", broken)
        self.assertIn("a.art:5", world.paint())
        world.write("art/a.art", recipe.format("#00ff00"))
        world.paint()
        self.assertEqual(world.pixel("common/textures/one.png"), (0, 255, 0))

        world.write("art/a.art", broken)
        world.paint()
        world.write("art/a.art", "into common/textures\ntwo 10x10 fill gold box 0,0,10,10\n")
        world.paint()
        self.assertFalse((world.asset / "common/textures/one.png").exists())

    def test_a_real_file_wins_until_it_goes(self):
        world, path = self.world, "common/textures/one.png"
        world.write("art/a.art", "into common/textures\none 60x60 panel\n")
        world.paint()
        real = world.home / "res" / "asset" / path
        real.parent.mkdir(parents=True)
        Image.new("RGB", (4, 4)).save(real)
        world.paint()
        packed = json.loads((world.asset / "packed.json").read_text())
        self.assertEqual((list(world.asset.rglob("one*")), packed), ([], {}))
        self.assertIn("one", json.loads((world.asset / "res.json").read_text())["common"]["textures"])
        real.unlink()
        world.paint()
        self.assertTrue((world.asset / path).exists())

    def test_only_pictures_of_the_usual_density_share_a_sheet(self):
        world = self.world
        world.write("art/a.art", "into common/textures\n" + "".join(
            "%s 20x20 density=%s fill red box 0,0,20,20\n" % each for each in (("usual", 2), ("coarse", 1.5), ("large", 1))))
        world.paint()
        packed = json.loads((world.asset / "packed.json").read_text())
        self.assertEqual([pathlib.Path(path).stem for path in packed], ["usual"])

    def test_languages_and_texts_that_do_not_fit(self):
        world = self.world
        world.write("art/a.art", "ok_cn 90x30 caption gold 20 : 确定 | OK | 確定\nplain_cn 20x20 fill red box 0,0,20,20\n")
        self.assertEqual(world.paint(), 2)
        pictures = {n: (world.asset / (n + ".png")).read_bytes() for n in ("ok_cn", "ok_en", "ok_tw", "plain_en", "plain_tw")}
        self.assertEqual(len(set(pictures.values())), 4)
        world.write("art/a.art", "ok_cn 40x30 caption gold 20 : 好 | Absolutely not\n")
        self.assertRegex(world.paint(), "a.art:1: caption: the text 'Absolutely not' needs")

    def test_an_effect_goes_from_pose_to_pose_in_every_language(self):
        world = self.world
        world.write("art/a.art", "motion fall\n  0 at=0,40 o=0\n  4 at=0,0 o=1\n  9 size=2\ninto common/animations\neffect win_cn\n"
                                 "  picture word\n    caption title 20 at=0,0 : 胜利 | Victory | 勝利\n"
                                 "  movement show 20\n    word as=fall from=3 at=5,0 size=.5\n    word show=0 as=fall\n"
                                 "    word behind as=fall\n")
        world.paint()
        made = world.asset / "common/animations"
        self.assertEqual(len({(made / ("win_%s.png" % language)).read_bytes() for language in ("cn", "en", "tw")}), 3)
        about = json.loads((made / "win_en.xml").read_text())
        self.assertEqual(len(about["slots"]), 1)
        self.assertEqual([key["frame"] for key in about["movements"]["show_behind"]["bones"]["p0"]], [0, 4, 9])
        show = about["movements"]["show"]
        self.assertEqual([(key["frame"], key["at"], key["scale"]) for key in show["bones"]["p0"]],
                         [(3, [5, 40], [.5, .5]), (7, [5, 0], [.5, .5]), (12, [5, 0], [1, 1])])
        self.assertEqual([key.get("opacity") for key in show["slots"]["p0"]], [None, 0, 255, 255])

    def test_a_picture_that_hangs_on_another_moves_and_fades_with_it(self):
        world = self.world
        world.write("art/a.art", "into effects\neffect ride\n  picture cart\n    fill red oval 0,0,9\n  picture wheel\n    fill gold oval 0,0,9\n"
                                 "  movement roll 20\n    cart\n      4 o=1\n      8 o=0\n      wheel at=5,-5\n  movement other 9\n    cart life=9\n")
        self.assertEqual(world.paint(), 1)
        about = json.loads((world.asset / "effects/ride.xml").read_text())
        (wheel, cart), = [(bone["name"], bone["parent"]) for bone in about["bones"] if bone["parent"]]
        roll = about["movements"]["roll"]
        self.assertEqual(roll["slots"][cart][-1]["show"], "cart.png")
        self.assertEqual(roll["bones"][wheel][0]["at"], [5, -5])
        self.assertEqual([(key["frame"], key["show"], key["opacity"]) for key in roll["slots"][wheel]],
                         [(0, "", 0), (4, "wheel.png", 255), (8, "wheel.png", 0)])
        self.assertNotIn(cart, about["movements"]["other"]["bones"])

    def test_what_hangs_behind_a_fighter_has_its_own_bearer(self):
        self.world.write("art/a.art", "into effects\neffect ride\n  picture cart\n    fill red oval 0,0,9\n  movement roll 20\n"
                                      "    cart\n      cart at=5,5\n    cart behind life=9\n    cart behind\n      cart at=9,9\n")
        self.assertEqual(self.world.paint(), 1)
        about = json.loads((self.world.asset / "effects/ride.xml").read_text())
        for name, movement in about["movements"].items():
            bearers = [bone["parent"] for bone in about["bones"] if bone["name"] in movement["bones"] and bone["parent"]]
            self.assertEqual([bearer in movement["bones"] for bearer in bearers], [True], name)

    def test_slips_are_told_with_their_lines_all_at_once(self):
        slips = (("b 9x9 fill golden box 0,0,9,9", "fill: 'golden' is neither"), ("b 9x9 fill red circle 0,0,9", "fill: there is no 'circle'"),
                 ("b 9x9 fill red oo=.5 box 0,0,9,9", "fill: oo= means nothing"), ("b 9x9 fill red 0,0,9,9", "fill: too many values"),
                 ("b 9x9 panel\n  fill red box 0,0,9,9", "fill: nothing can stand below 'panel'"),
                 ("sound ding\n  harp c5", "sound: the game looks for it in sounds"), ("into sounds\nsound ding\n  harp h5", "harp: could not"),
                 ("effect e\n  picture a\n    fill red oval 0,0,9\n  movement m 9\n    b life=9", "b: the effect has no such"))
        for text, told in slips:
            with self.subTest(text):
                self.world.write("art/a.art", "a 9x9 buton\n" + text)
                message = self.world.paint()
                self.assertIn("art/a.art:1: buton: no such drawing word", message)
                self.assertRegex(message, r"art/a.art:[2-6]: " + told)

    def test_a_colour_has_one_meaning(self):
        self.world.write("art/b.art", "colours\n  red #00ff00\n")
        self.assertIn("'red' exists twice", self.world.paint())

    def test_a_slip_in_a_shared_shape_names_the_recipes_that_use_it(self):
        self.world.write("art/a.art", "shape bad\n  fill golden box 0,0,9,9\none 9x9 use bad 0,0,9\ntwo 9x9\n  use bad 0,0,9\n")
        message = self.world.paint()
        self.assertEqual(message.count("a.art:2: fill: 'golden' is neither"), 1)
        self.assertIn("used by art/a.art:3: one, art/a.art:4: two", message)

    def test_frames_of_a_sheet_are_the_pictures(self):
        world = self.world
        world.write("art/a.art", "into common/atlas\nsheet many\n  each n in 1..30\n"
                                 "    part{n} {n}x20 fill red box 0,4,{n},8\n  round 20x20 fill red oval 10,10,10\n"
                                 "sheet stretch\n  frame 60x60 panel\n")
        world.paint()
        sheet = json.loads((world.asset / "common/atlas/many.plist").read_text())
        self.assertEqual((sheet["frames"]["round.png"]["at"][2:], sheet["frames"].pop("round.png")["offset"]), ([42, 42], [-1, -1]),
                         "what is round has a clear line all round it")
        whole, taken = Image.open(world.asset / "common/atlas/many.png"), set()
        for name, frame in sheet["frames"].items():
            x, y, width, height = frame["at"]
            cells = {(i, j) for i in range(x, x + width) for j in range(y, y + height)}
            self.assertFalse(cells & taken, name)
            taken |= cells
            self.assertEqual(whole.crop((x, y, x + width, y + height)).getbbox(), (0, 1, width, height - 1), name)
            self.assertLessEqual(frame["offset"][0] + width, frame["size"][0], name)
        self.assertEqual(len(sheet["frames"]), 30)
        stretch = json.loads((world.asset / "common/atlas/stretch.plist").read_text())["frames"]["frame.png"]
        self.assertEqual((stretch["size"], stretch["at"][2:], stretch["slice"]), ([120, 120], [120, 120], [44] * 4))

    def test_the_game_reads_pictures_fast(self):
        """It does so with rows that are stored in one of three ways, in one part of the file."""
        pixels = numpy.random.default_rng(1).integers(0, 256, (40, 30, 4), numpy.uint8)
        pixels[:20] = 200, 100, 50, 255
        path = self.world.home / "any.png"
        canvas.save(Image.fromarray(pixels), path, 3)
        with Image.open(path) as picture:
            self.assertEqual((picture.tobytes(), round(picture.info["dpi"][0])), (pixels.tobytes(), 216))
        data = path.read_bytes()
        start = data.index(b"IDAT")
        length = int.from_bytes(data[start - 4:start], "big")
        rows = zlib.decompress(data[start + 4:start + 4 + length])
        self.assertLessEqual({rows[i] for i in range(0, len(rows), 30 * 4 + 1)}, {0, 1, 2})
        self.assertEqual(len(rows), 40 * (30 * 4 + 1))

    def test_a_list_gives_things_of_several_makes_that_fill_their_place(self):
        world = self.world
        world.write("art/all.tsv", "key\tkind\tmake\ntiny\tthing\t1\nwide\tthing\t2\nother\tnone\t2\n")
        world.write("art/a.art", "shape thing\n  fill own-red in=1 box 30,30,4,8\n  fill own-red in=2- box -60,0,180,90\n"
                                 "each make,colour in 1,#00ff00 2,#0000ff\n"
                                 "  each row in all.tsv kind=thing make={make}\n    {key} 40x40\n      fit 5,5,30 most=9\n        use thing 0,0,64 tier={make} own-red={colour}\n")
        self.assertEqual(world.paint(), 2)
        for name, place, colour in (("tiny", (25, 10, 55, 70), (0, 255, 0)), ("wide", (10, 25, 70, 55), (0, 0, 255))):
            with Image.open(world.asset / (name + ".png")) as picture:
                found, middle = picture.getbbox(), picture.convert("RGB").getpixel((40, 40))
            self.assertLessEqual(max(abs(a - b) for a, b in zip(found, place)), 2, (name, found))
            self.assertEqual(middle, colour)

    def test_landscapes_go_on_where_they_end(self):
        world, grounds = self.world, {
            "hills": "fill red ridge 0,600,40,100,20,3,5\n  strew 0,600,80,96,14 size=.5,1.5\n    use bush 0,0,64",
            "floor": "at 0,-300\n    fill red stones 0,600,3,150,300,330,360,400\n    line #ffffff w=3 joints 0,600,3,150,300,330,360,400",
            "plates": "fill red plates 0,600,5,5,0,40,70,100", "wall": "fill red merlons 0,600,20,100,75",
            "arches": "line red w=4 vaults 0,600,90,-50,30,200,420", "far": "endless 600\n    haze #0000ff .5\n      use bush 590,60,64"}
        world.write("art/a.art", "shape bush\n  fill #00ff00 oval 0,-14,40,16\n" + "".join(
            "%s 603x100 density=1\n  %s\n" % ground for ground in grounds.items()))
        world.paint()
        for name in grounds:
            with self.subTest(name), Image.open(world.asset / (name + ".png")) as picture:
                seen = numpy.asarray(picture.convert("RGBA")).astype(int)
                self.assertLess(abs(seen[:, :3] - seen[:, 600:]).max(), 40)
                self.assertGreater(abs(seen[:, :3] - seen[:, 337:340]).max(), 100)

    def test_sounds_are_equally_loud_and_tunes_go_round_without_a_click(self):
        world = self.world
        song = ("tune song tempo=120\n  part a\n    chords C G\n    lead c5:6 e5:2 | g5:%d\n"
                "  play a lead=flute held=strings broken=harp\n")
        world.write("art/a.art", "into sounds\nsound soft b/sounds/twin\n  harp c5 long=.3 loud=.01\n"
                                 "sound loud\n  drum 60 long=.5 loud=9\n  blade 900 loud=9\n" + song % 8)
        world.paint()
        self.assertEqual((world.asset / "sounds/soft.ogg").read_bytes(), (world.asset / "b/sounds/twin.ogg").read_bytes())
        for name in ("soft", "loud"):
            sound = world.heard("sounds/%s.ogg" % name)
            self.assertLess(abs(sound).max(), .98, name)
            self.assertLess(abs(sound[-20:]).max(), .01, name)
        self.assertEqual(world.run("check").returncode, 0, world.run("check").stdout)
        # a tone of 997 Hz is as loud as its peak says: that is how the unit is defined
        tone = numpy.repeat(10 ** (-23 / 20) * numpy.sin(numpy.arange(20 * 44100) * 2 * numpy.pi * 997 / 44100), 2)
        real = world.home / "res" / "asset" / "sounds" / "soft.ogg"
        real.parent.mkdir(parents=True)
        subprocess.run(["oggenc", "-Q", "-r", "-o", real, "-"], input=(tone * 32767).astype("<i2").tobytes(), check=True)
        self.assertRegex(world.run("check").stdout, "-23.[01] LUFS  sounds/soft.ogg, which should have -19")
        real.unlink()
        # a player goes from the end back to a moment at which he hears what he has just heard
        tune = world.heard("sounds/song.ogg")
        comments = subprocess.run(["vorbiscomment", "-l", world.asset / "sounds/song.ogg"], capture_output=True, text=True).stdout
        begin = int(comments.split("LOOPSTART=")[1].split()[0])
        self.assertEqual(len(tune) - begin, 4 * 44100)
        self.assertGreater(abs(tune[-4000:]).max(), .05)
        self.assertLess(abs(tune[-4000:] - tune[begin - 4000:begin]).max(), .06)
        world.write("art/a.art", "into sounds\nsound late hits=0\n  gust 900>2000 long=.2\n  drum 80 at=.2\n")
        self.assertRegex(world.paint(), "a.art:2: sound: it strikes after 0.2")
        world.write("art/a.art", "into sounds\n" + song % 7)
        self.assertRegex(world.paint(), "a.art:5: lead: the lead has 15 eighths")

    def test_the_check_names_what_nothing_provides(self):
        world = self.world
        world.write("art/a.art", "into common/textures\neach n in 0..9\n  comm_{n} 9x9 fill red box 0,0,9,9\n"
                                 "into textures/iconGoods\npotion 9x9 fill red box 0,0,9,9\n")
        world.paint()
        world.write("src/a/Screen.cpp", 'Sprite s("res/asset/common/textures/comm_1.png");\nshow("comm_", "comm_2");\n'
                                        'res::picture(row["Icon"]); res::picture("pot" + kind); res::picture(std::string("poti") + kind);\n'
                                        '// "comm_old"\ntext("common words");\n')
        world.write("res/db/textureidprop", '[1]={\nID=1,\nName="comm_words",\nPname="potion",\n},\n')
        world.write("res/asset/common/json/a.json", '{"image": "comm_3", "name": "comm_name", "children": [{"picture": "comm_4"}]}')
        world.paint()
        self.assertEqual(world.run("check").returncode, 0, world.run("check").stdout)
        for path, text, name in (("src/a/Screen.cpp", 'b.setPictures("kitten", "comm_1");', "kitten"),
                                 ("src/a/Other.cpp", 'x = "res/asset/textures/none.png";', "none.png"),
                                 ("src/a/Other.cpp", 'res::picture("vip_v" + level);', "vip_v"),
                                 ("res/db/textureidprop", 'Pname="comm_1",\n', "comm_1"),
                                 ("res/db/skillprop", 'sound="SFX_001",\n', "SFX_001"),
                                 ("res/asset/common/json/b.json", '[{"pressed": "lost"}]', "lost")):
            with self.subTest(name):
                before = (world.home / path).read_text() if (world.home / path).exists() else ""
                world.write(path, text)
                done = world.run("check")
                self.assertEqual(done.returncode, 1)
                self.assertEqual([name in line and path in line for line in done.stdout.splitlines()], [True])
                world.write(path, before or "[]")


if __name__ == "__main__":
    unittest.main()

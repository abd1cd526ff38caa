#!/usr/bin/env python3
"""Draws the ground of every map from the design tables: what can't be walked on, mines, bushes and keeps are where the
match has them. Run it in the source folder after a change of RefMatchObstacle, RefMatchMine or RefMatchBush:

    tools/fields/draw_fields.py            all maps
    tools/fields/draw_fields.py mossfen    one
"""
import json
import math
import random
import re
import sys

WIDTH, WING, HEIGHT = 1000, 750, 1500
LEFT, BOTTOM, FIELD_W, FIELD_H = 150, 1222.5, 700, 945
ROWS = 45
INK = '#1c1b2e'


def read_table(name):
    text = open(f'data/tables/{name}.json', encoding='utf-8').read()
    data = json.loads(re.sub(r'^\s*//.*$', '', text, flags=re.M))
    columns = data.get('columns')
    return [dict(zip(columns, row)) if columns else row for row in data['rows']]


# ---- maps: their id, colours and ways. Ways go from keep to keep in cells; the second half mirrors the first.
MOSS = dict(ground='#84b658', light='#9bc765', dark='#6fa34f', deep='#4d8a4a', blade='#5f9a48', way='#d2b77e', way_light='#e2cb95',
            way_edge='#6fa34f', pebble='#b99c68', water='#35c4bd', water_deep='#1d808f', glint='#9ff3e4', bank='#d2b77e',
            tree='pine', flowers=['#fff6dc', '#ffe58a'], floor='#3f7a4a')
MAPS = {
    'mossfen': dict(MOSS, id=10, ways=[[(12, 3), (12.3, 12), (12, 22)], [(12, 3), (11.6, 8), (7, 10), (3, 13.5), (1.9, 18), (2, 22)], [(12, 3), (12.4, 8), (17, 10), (21, 13), (22.4, 18), (22.3, 22)]]),
    'cairnback': dict(MOSS, id=11, ground='#a9b26c', light='#bcc27e', dark='#949e58', deep='#7c8a50', blade='#8b9450', way='#b8ab94',
                      way_light='#cdc2ad', way_edge='#949e58', pebble='#978b78', tree='snow_pine', flowers=['#d3a6f2', '#fff6dc', '#9560d0'],
                      floor='#54745a', bank='#b8ab94', ways=[[(12, 3), (12, 22)], [(12, 3), (11.5, 8.5), (7.6, 11), (5.6, 16), (5.4, 22)], [(12, 3), (12.5, 8.5), (16.4, 11), (18.4, 16), (18.6, 22)]]),
    'sluicegate': dict(MOSS, id=12, ground='#6fa878', light='#86ba8a', dark='#5d9669', deep='#4a8260', blade='#528a62', way='#a4a8b0',
                       way_light='#bfc2c8', way_edge='#5d9669', pebble='#868b96', water='#3f9ac4', water_deep='#2b6d98', glint='#a8def2',
                       bank='#a4a8b0', sea=True, tree='pine', ways=[[(12, 3), (11.6, 8), (7.2, 13.5), (5.6, 18), (5.6, 22)], [(12, 3), (12.4, 8), (16.8, 13.5), (18.4, 18), (18.4, 22)]]),
    'hollow_road': dict(MOSS, id=13, ground='#b5a856', light='#c6ba68', dark='#a09448', deep='#8a7d40', blade='#948640', way='#c08a5c',
                        way_light='#d3a273', way_edge='#a09448', pebble='#8f6242', tree='maple', flowers=['#e0493e', '#f7b733', '#fff6dc'],
                        floor='#6c7440', bank='#c08a5c', ways=[[(12, 0), (12.6, 9), (11.3, 15), (12, 22)]], cliffs=True, turns=True, yard=2),
    'longmere': dict(MOSS, id=500, columns=37, ground='#8dbb66', light='#a2cb78', dark='#79a957', deep='#639650', blade='#6a9c50', way='#dcc790',
                     way_light='#ecdba8', way_edge='#79a957', sea=True, tree='oak', ways=[[(12, 3), (12.2, 12), (15, 17), (15.6, 22)], [(12, 4), (18, 7.8), (26.5, 8.4), (31, 11.5), (33.6, 17), (34, 22)]]),
    'twin_holds': dict(MOSS, id=1000, columns=37, ground='#dbe5ea', light='#eef4f6', dark='#c3d2dc', deep='#a9bcca', blade='#b4c4d0', way='#b5a89a',
                       way_light='#c9beb2', way_edge='#c3d2dc', pebble='#948879', water='#4b93c3', water_deep='#336f9e', glint='#bfe4f4',
                       sea=True, tree='snow_pine', flowers=['#7cc0ff', '#fff6dc'], ways=[[(12, 3), (13, 10), (16.5, 16), (16.5, 22)], [(12, 4), (20, 7), (30, 8.5), (31, 14), (31, 22)]]),
    'stillwater': dict(MOSS, id=2, ground='#8fc861', light='#a6d978', dark='#7ab64f', deep='#64a146', blade='#6aa845', sea=True,
                       tree='oak', flowers=['#fff6dc', '#ffc9b8', '#ffe58a'], ways=[[(12, 3), (12, 8), (15.2, 14), (14.6, 18), (12, 22)]]),
}


def num(value):
    text = f'{value:.0f}' if abs(value) > 20 else f'{value:.1f}'.rstrip('0').rstrip('.')
    return '0' if text in ('-0', '') else text


class Picture:
    def __init__(self, name, turned):
        self.name, self.look, self.turned = name, MAPS[name], turned
        self.columns = self.look.get('columns', 25)
        self.cell = (FIELD_W / self.columns, FIELD_H / ROWS)
        self.luck = random.Random(name)
        self.defs, self.out, self.standing = [], [], []
        # all places that decoration must leave free, as boxes
        self.taken = []
        rows = lambda table: [row for row in read_table(table) if row['map_id'] == self.look['id']]
        self.obstacles = [row for row in rows('RefMatchObstacle') if row['begin_x'] >= 0 and row['begin_y'] >= 0 and row['end_x'] < self.columns]
        self.mines, self.bushes = rows('RefMatchMine'), rows('RefMatchBush')
        holds = [row for row in rows('RefMatchCastlePos') if row['team_type'] < 2 or row['team_type'] == 10]
        self.pads = [(row['pos_x'], row['pos_y'], row['role_type']) for row in holds] or [(12, 2, 0), (12, 42, 0)]

    # ---- places
    def at(self, x, y):
        """The middle of a cell as this seat sees it."""
        if self.turned:
            x, y = self.columns - 1 - x, ROWS - 1 - y
        return LEFT + (x + .5) * self.cell[0], BOTTOM - (y + .5) * self.cell[1]

    def box(self, row):
        xs, ys = zip(self.at(row['begin_x'], row['begin_y']), self.at(row['end_x'], row['end_y']))
        half = self.cell[0] / 2, self.cell[1] / 2
        return min(xs) - half[0], min(ys) - half[1], max(xs) + half[0], max(ys) + half[1]

    def free(self, x, y, gap=0):
        return all(not (a - gap < x < c + gap and b - gap < y < d + gap) for a, b, c, d in self.taken)

    def near_way(self, x, y, gap):
        return any((x - a) ** 2 + (y - b) ** 2 < gap * gap for a, b in self.way_points)

    # ---- drawing
    def add(self, text):
        self.out.append(text)

    def path(self, d, fill='none', **more):
        attributes = ''.join(f' {key.replace("_", "-")}="{value}"' for key, value in more.items())
        self.add(f'<path d="{d}" fill="{fill}"{attributes}/>')

    def blob(self, x, y, rx, ry, rough=.12, corners=9):
        """A closed, soft outline."""
        points = []
        for i in range(corners):
            angle, reach = 2 * math.pi * i / corners, 1 + self.luck.uniform(-rough, rough)
            points.append((x + math.cos(angle) * rx * reach, y + math.sin(angle) * ry * reach))
        return self.smooth(points)

    @staticmethod
    def smooth(points):
        middles = [((a[0] + b[0]) / 2, (a[1] + b[1]) / 2) for a, b in zip(points, points[1:] + points[:1])]
        d = f'M{num(middles[-1][0])} {num(middles[-1][1])}'
        for point, middle in zip(points, middles):
            d += f'Q{num(point[0])} {num(point[1])} {num(middle[0])} {num(middle[1])}'
        return d + 'Z'

    def soft_box(self, box, grow=0, rough=3, step=46, corner=12):
        """The outline of a box, a little uneven, with round corners."""
        a, b, c, d = box[0] - grow, box[1] - grow, box[2] + grow, box[3] + grow
        points = []
        for (x0, y0), (x1, y1) in (((a, b), (c, b)), ((c, b), (c, d)), ((c, d), (a, d)), ((a, d), (a, b))):
            count = max(2, round(math.hypot(x1 - x0, y1 - y0) / step))
            cut = min(.3, corner / math.hypot(x1 - x0, y1 - y0))
            for i in range(count + 1):
                share = cut + (1 - 2 * cut) * i / count
                points.append((x0 + (x1 - x0) * share + self.luck.uniform(-rough, rough), y0 + (y1 - y0) * share + self.luck.uniform(-rough, rough)))
        return self.smooth(points)

    def marks(self, places, color, width, shape, opacity=1):
        """Many small strokes as one path."""
        d = ''.join(f'M{num(x)} {num(y)}{shape(x, y)}' for x, y in places)
        if d:
            self.path(d, stroke=color, stroke_width=width, opacity=opacity)

    def scatter(self, count, margin=0, gap=0, way_gap=0):
        a, b = LEFT - margin, BOTTOM - FIELD_H - margin
        for _ in range(count):
            x, y = self.luck.uniform(a, LEFT + FIELD_W + margin), self.luck.uniform(b, BOTTOM + margin)
            if self.free(x, y, gap) and not (way_gap and self.near_way(x, y, way_gap)):
                yield x, y

    # ---- the layers, from the ground up
    def draw(self):
        look = self.look
        self.find_ways()
        self.draw_outside()
        self.draw_meadow()
        self.draw_ways()
        for mine in self.mines:
            self.draw_mine_spot(mine)
        for bush in self.bushes:
            self.draw_thicket(bush)
        for obstacle in self.obstacles:
            self.draw_obstacle(obstacle)
        self.draw_small_things()
        self.draw_rim()
        return self.finished(WIDTH)

    def draw_wing(self):
        """What lies beside the ground of a wide screen. Its own mirror image fits to either end."""
        look = self.look
        if look.get('sea'):
            self.path(f'M0 0H{WING}V{HEIGHT}H0Z', look['water'])
            places = [(self.luck.uniform(20, WING - 70), self.luck.uniform(0, HEIGHT)) for _ in range(190)]
            self.draw_waves(places)
            self.draw_islets([(self.luck.uniform(90, WING - 90), y) for y in range(100, HEIGHT - 40, 170)])
        else:
            self.path(f'M0 0H{WING}V{HEIGHT}H0Z', look['floor'])
            self.draw_wood(lambda x, y: 2, WING)
        return self.finished(WING)

    def draw_wood(self, depth_at, width):
        column, reach, sides = 62.5, 38, random.Random('sides')
        for row in range(2, 30):
            y = 30 + row * 50
            for i in range(row % 2, int(width / column)):
                x = (i + .5 * (1 - row % 2)) * column + self.luck.uniform(-10, 10)
                x = min(max(x, reach), width - reach)
                depth = depth_at(x, y)
                if depth >= 0:
                    ty = y + self.luck.uniform(-8, 8)
                    self.stand(ty, self.tree(x, ty, self.luck.uniform(.95, 1.25), depth))
            if row % 2:
                self.draw_trees_at_sides(sides, y, width)
                if width == WING:
                    self.stand(y, self.tree(WING, y, 1.1, 2))
        for y in (30, 80, HEIGHT + 30, HEIGHT + 80):
            self.draw_common_row(y, width)

    def draw_trees_at_sides(self, luck, y, width):
        """They stand half in a ground and half in the wing beside it."""
        size, lean = luck.uniform(1, 1.2), luck.uniform(-8, 8)
        self.stand(y, self.tree(-lean if width == WIDTH else lean, y, size, 2, width == WIDTH))
        if width == WIDTH:
            self.stand(y, self.tree(WIDTH + lean, y, size, 2))

    def draw_common_row(self, y, width):
        """The first two rows reach up into the picture above. So they are the same in all pictures, and stand below each
        as well. Above and below a ground two wings meet at its middle, one the mirror image of the other."""
        luck, middle = random.Random(y % HEIGHT), WIDTH / 2 if width == WIDTH else WING
        self.draw_trees_at_sides(luck, y, width)
        step = luck.uniform(59, 66)
        for i in range(int((middle - 70) / step) + 1):
            ty, size = y + luck.uniform(-8, 8), luck.uniform(.95, 1.25)
            away = 31 * size + i * step
            self.stand(ty, self.tree(middle - away, ty, size, 2))
            if width == WIDTH:
                self.stand(ty, self.tree(middle + away, ty, size, 2, True))

    def finished(self, width):
        for _, shape in sorted(self.standing, key=lambda entry: entry[0]):
            self.add(shape)
        head = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{width}" height="{HEIGHT}" viewBox="0 0 {width} {HEIGHT}" '
                f'stroke="none" stroke-width="2.4" stroke-linejoin="round" stroke-linecap="round">')
        return '\n'.join([head, *self.defs, *self.out, '</svg>', ''])

    def find_ways(self):
        """Each way as a smooth line through both halves."""
        self.lines, self.way_points = [], []
        for way in self.look['ways']:
            mirrored = [(24 - x if self.look.get('turns') else x, 44 - y) for x, y in reversed(way[:-1])]
            points = [self.at(x, y) for x, y in way + mirrored]
            if self.look.get('cliffs'):
                # out of the wood, and into it again behind some trees
                x = points[0][0]
                below, above = [(x, HEIGHT - 100)], [(x, 150), (x + 110, 130)]
                points = above[::-1] + points + below if self.turned else below + points + above
            d = f'M{num(points[0][0])} {num(points[0][1])}'
            at = points[0]
            for i in range(1, len(points)):
                end = points[i] if i == len(points) - 1 else ((points[i][0] + points[i + 1][0]) / 2, (points[i][1] + points[i + 1][1]) / 2)
                d += f'Q{num(points[i][0])} {num(points[i][1])} {num(end[0])} {num(end[1])}'
                for share in (0, .2, .4, .6, .8, 1):
                    a, b, c = (1 - share) ** 2, 2 * share * (1 - share), share ** 2
                    self.way_points.append((a * at[0] + b * points[i][0] + c * end[0], a * at[1] + b * points[i][1] + c * end[1]))
                at = end
            self.lines.append(d)

    def draw_outside(self):
        look = self.look
        if not look.get('sea'):
            self.path(f'M0 0H{WIDTH}V{HEIGHT}H0Z', look['floor'])
            edge = (LEFT - 34, BOTTOM - FIELD_H - 62, LEFT + FIELD_W + 34, BOTTOM + 60)
            self.path(self.soft_box(edge, 26, 16, 90), look['deep'], opacity=.55)
            self.path(self.soft_box(edge, 0, 14, 90), look['dark'])
            self.path(self.soft_box(edge, -30, 9, 90), look['ground'])
            return
        self.path(f'M0 0H{WIDTH}V{HEIGHT}H0Z', look['water'])
        edge = (LEFT - 20, BOTTOM - FIELD_H - 44, LEFT + FIELD_W + 20, BOTTOM + 34)
        self.path(self.soft_box(edge, 46, 12, 80), look['glint'], opacity=.22)
        self.path(self.soft_box(edge, 26, 9, 80), look['glint'], opacity=.4)
        waves = [(self.luck.uniform(10, WIDTH - 60), self.luck.uniform(0, HEIGHT)) for _ in range(150)]
        self.draw_waves([(x, y) for x, y in waves if not (edge[0] - 60 < x < edge[2] + 40 and edge[1] - 40 < y < edge[3] + 60)])
        shore = self.soft_box(edge, 0, 6, 80)
        self.add(f'<g transform="translate(0 20)"><path d="{shore}" fill="{look["bank"] if look["id"] == 2 else "#757b8e"}" stroke="{INK}"/></g>')
        self.path(shore, look['dark'], stroke=INK)
        self.path(self.soft_box(edge, -14, 6, 80), look['ground'])

    def draw_waves(self, places):
        places = [(x, min(max(y, 4), HEIGHT - 4)) for x, y in places]  # none is cut in two
        self.marks(places, self.look['glint'], 3, lambda x, y: f'h{num(self.luck.uniform(16, 44))}', .7)

    def draw_islets(self, places):
        for x, y in places:
            rx = self.luck.uniform(34, 48)
            self.path(self.blob(x, y + 4, rx + 16, rx * .42 + 12, .06), self.look['glint'], opacity=.35)
            self.path(self.blob(x, y + 4, rx, rx * .42, .06), self.look['dark'], stroke=INK)
            self.stand(y, self.tree(x - 9, y, self.luck.uniform(.7, .95)))
            if rx > 40:
                self.stand(y + 7, self.rock(x + 19, y + 7, .42))

    def draw_meadow(self):
        look = self.look
        middle_x, middle_y = LEFT + FIELD_W / 2, BOTTOM - FIELD_H / 2
        self.defs.append(f'<radialGradient id="sun"><stop offset="0" stop-color="{look["light"]}" stop-opacity=".75"/><stop offset="1" stop-color="{look["light"]}" stop-opacity="0"/></radialGradient>')
        self.add(f'<ellipse cx="{num(middle_x)}" cy="{num(middle_y)}" rx="330" ry="430" fill="url(#sun)"/>')
        # soft patches, darker towards the rim
        for i in range(26):
            rx = self.luck.uniform(48, 105)
            x, y = self.luck.uniform(LEFT + rx, LEFT + FIELD_W - rx), BOTTOM - FIELD_H * (i + self.luck.uniform(.3, .7)) / 26
            tone = look['dark'] if i % 2 else look['light']
            self.path(self.blob(x, y, rx, rx * .56), tone, opacity=.5)
        blades = list(self.scatter(620, 16))
        half = len(blades) // 2
        self.marks(blades[:half], look['blade'], 2, lambda x, y: f'l{num(self.luck.uniform(-2, 2))} -6', .65)
        self.marks(blades[half:], look['light'], 2, lambda x, y: f'l{num(self.luck.uniform(-2, 2))} -6', .8)

    def draw_ways(self):
        look = self.look
        # where a siege moves the keep forward, its yard reaches so many cells further, and as many back
        yard = look.get('yard', 0)
        deep = yard * self.cell[1]
        pads = [(*self.at(x, y + (yard if y < ROWS / 2 else -yard)), 1 if role == 0 else .62) for x, y, role in self.pads]
        for x, y, size in pads:
            self.taken.append((x - 100 * size, y - 56 * size - deep, x + 100 * size, y + 56 * size + deep))
        def both(color, width, grow):
            for line in self.lines:
                self.path(line, stroke=color, stroke_width=width)
            for x, y, size in pads:
                self.add(f'<ellipse cx="{num(x)}" cy="{num(y)}" rx="{num(118 * size + grow)}" ry="{num(62 * size + deep + grow)}" fill="{color}"/>')
        both(look['way_edge'], 62, 9)
        both(look['way'], 50, 0)
        for line in self.lines:
            self.path(line, stroke=look['way_light'], stroke_width=26)
        for x, y, size in pads:
            self.add(f'<ellipse cx="{num(x)}" cy="{num(y - 4)}" rx="{num(98 * size)}" ry="{num(46 * size + deep)}" fill="{look["way_light"]}"/>')
            # a ring of paving stones
            stones = []
            for i in range(round(26 * size)):
                angle = 2 * math.pi * i / round(26 * size)
                stones.append((x + math.cos(angle) * 108 * size - 4, y + math.sin(angle) * (54 * size + deep)))
            self.marks(stones, look['pebble'], 6, lambda a, b: 'h8', .55)
        # grass that hangs over the edges, ruts and pebbles
        tufts, specks = [], []
        for a, b in self.way_points:
            for side in (-1, 1):
                x, y = a + side * self.luck.uniform(24, 31), b + self.luck.uniform(-14, 14)
                if self.luck.random() < .6 and self.free(x, y, 16) and not self.near_way(x, y, 21):
                    tufts.append((x, y))
            specks.append((a + self.luck.uniform(-17, 17), b + self.luck.uniform(-14, 14)))
            specks.append((a + self.luck.uniform(-17, 17), b + self.luck.uniform(-14, 14)))
        self.marks(tufts, look['dark'], 5, lambda x, y: f'l{num(self.luck.uniform(-3, 3))} -7')
        self.marks(specks, look['pebble'], 4, lambda x, y: f'h{num(self.luck.uniform(.5, 5))}', .8)

    def draw_mine_spot(self, mine):
        """Bare earth with a few splinters, so that the place is seen before a mine stands there."""
        look, (x, y) = self.look, self.at(mine['x'], mine['y'])
        rich = mine['type'] == 2
        half = 1.5 * self.cell[0], 1.5 * self.cell[1]
        self.taken.append((x - half[0], y - half[1], x + half[0], y + half[1]))
        rx = half[0] * 1.12
        self.path(self.blob(x, y, rx + 6, half[1] * 1.2 + 6, .07), look['way_edge'])
        self.path(self.blob(x, y, rx, half[1] * 1.2, .07), look['way'])
        self.path(self.blob(x, y - 1, rx * .74, half[1] * .84, .07), look['way_light'])
        tones = ('#f7b733', '#ffe58a', '#c9781e') if rich else ('#35c4bd', '#9ff3e4', '#1d808f')
        squeeze = min(1, self.cell[0] / 28 + .15)
        for dx, dy, lean, size in ((-29, 4, -24, .7), (28, 6, 26, .66), (-17, -14, -10, .56), (19, -13, 14, .6), (2, 15, 4, .5)):
            self.stand(y + dy - 200, self.crystal(x + dx * squeeze, y + dy, lean, size * squeeze, tones))
        for dx, dy in ((-38, -6), (36, -7), (-6, 20), (12, -20)):
            self.add(f'<ellipse cx="{num(x + dx * squeeze)}" cy="{num(y + dy)}" rx="5" ry="3.4" fill="#aeb0b5" stroke="{INK}" stroke-width="1.4"/>')

    @staticmethod
    def crystal(x, y, lean, size, tones):
        main, light, dark = tones
        return (f'<g transform="translate({num(x)} {num(y)}) rotate({lean}) scale({size:.2f})"><path d="M-7 0L-8 -15L0 -28L8 -15L7 0Z" fill="{main}" stroke="{INK}"/>'
                f'<path d="M-5.500 -1L-6.500 -14.500L0 -25V-1Z" fill="{light}"/></g>')

    def draw_thicket(self, bush):
        look, box = self.look, self.box(bush)
        self.taken.append(box)
        self.path(self.soft_box(box, 12, 10, 40, 28), look['dark'])
        self.path(self.soft_box(box, 3, 8, 40, 24), look['deep'], opacity=.8)
        places = [(self.luck.uniform(box[0], box[2]), self.luck.uniform(box[1] + 6, box[3])) for _ in range(round((box[2] - box[0]) * (box[3] - box[1]) / 260))]
        self.marks(places, look['floor'], 3, lambda x, y: f'q{num(self.luck.uniform(-1, 1))} -7 {num(self.luck.uniform(-5, 5))} -12', .8)

    def draw_obstacle(self, row):
        box, kind = self.box(row), row['kind']
        self.taken.append(box)
        if kind == 'water':
            self.draw_pond(box)
        elif kind == 'rock' and self.look.get('cliffs'):
            self.draw_cliff(box)
        elif kind == 'rock':
            self.draw_rocks(box)
        elif kind == 'hill':
            self.draw_hill(box)
        elif kind == 'slope':
            self.draw_slope(box)

    def draw_pond(self, box):
        look = self.look
        a, b, c, d = box
        if look['id'] == 12:
            return self.draw_basin(box)
        state = self.luck.getstate()
        shape = lambda grow: (self.luck.setstate(state), self.soft_box(box, grow, 5, 44, 30))[1]
        self.path(shape(13), look['way_edge'])
        self.path(shape(8), look['bank'])
        self.path(shape(0), look['water_deep'], stroke=INK)
        self.add(f'<g transform="translate(0 6)">')
        self.path(shape(-9), look['water'])
        self.add('</g>')
        count = round((c - a) * (d - b) / 1500)
        glints = [(self.luck.uniform(a + 16, c - 44), self.luck.uniform(b + 18, d - 12)) for _ in range(count + 2)]
        self.marks(glints, look['glint'], 3, lambda x, y: f'h{num(self.luck.uniform(8, 26))}')
        for _ in range(max(1, count // 4)):
            x, y = self.luck.uniform(a + 20, c - 20), self.luck.uniform(b + 22, d - 14)
            self.add(f'<ellipse cx="{num(x)}" cy="{num(y)}" rx="9" ry="5" fill="#5fb548" stroke="{INK}" stroke-width="1.6"/><ellipse cx="{num(x + 2)}" cy="{num(y - 3)}" rx="3" ry="2.600" fill="#ffc9b8"/>')
        for x, y, size in ((a + 4, b + 14, .62), (c - 5, b + 20, .54), (a + 2, d - 4, .6), (c - 1, d - 1, .66)):
            self.stand(y, self.reeds(x, y, size))

    def reeds(self, x, y, size):
        return (f'<g transform="translate({num(x)} {num(y)}) scale({size})" stroke="{INK}"><path d="M-7 -6V-30M8 -6L10 -34" fill="none" stroke-width="4"/>'
                '<path d="M-7 -22V-32M10 -24V-35" fill="none" stroke-width="8"/><path d="M-7 -22V-32M10 -24V-35" fill="none" stroke="#9c6437" stroke-width="4.500"/>'
                f'<path d="M-15 0L-19 -20L-10 -9L-6 -25L0 -10L5 -27L9 -9L18 -20L15 0Q0 5 -15 0Z" fill="{self.look["deep"]}"/></g>')

    def draw_basin(self, box):
        """A walled basin with the gate across it."""
        look = self.look
        a, b, c, d = box
        rect = lambda grow, fill, more='': self.add(f'<rect x="{num(a - grow)}" y="{num(b - grow)}" width="{num(c - a + 2 * grow)}" height="{num(d - b + 2 * grow)}" rx="10" fill="{fill}"{more}/>')
        rect(16, look['way_edge'])
        rect(9, '#e2e0d8', f' stroke="{INK}"')
        rect(-4, look['water_deep'], f' stroke="{INK}"')
        self.add(f'<rect x="{num(a + 8)}" y="{num(b + 22)}" width="{num(c - a - 16)}" height="{num(d - b - 30)}" rx="7" fill="{look["water"]}"/>')
        joints = [(x, y) for x in range(int(a) + 14, int(c), 26) for y in (b - 8, d - 3)]
        self.marks(joints, '#aeb0b5', 2.4, lambda x, y: 'v10')
        self.marks([(x, y) for y in range(int(b) + 12, int(d), 24) for x in (a - 8, c - 3)], '#aeb0b5', 2.4, lambda x, y: 'h10')
        self.marks([(self.luck.uniform(a + 14, c - 50), self.luck.uniform(b + 34, d - 16)) for _ in range(16)], look['glint'], 3, lambda x, y: f'h{num(self.luck.uniform(10, 30))}')
        y = (b + d) / 2
        self.add(f'<rect x="{num(a - 14)}" y="{num(y - 15)}" width="{num(c - a + 28)}" height="34" rx="4" fill="#663e28" stroke="{INK}"/><rect x="{num(a - 14)}" y="{num(y - 15)}" width="{num(c - a + 28)}" height="22" rx="4" fill="#9c6437" stroke="{INK}"/>')
        self.marks([(x, y - 13) for x in range(int(a) - 2, int(c) + 10, 17)], '#663e28', 2, lambda u, v: 'v17')
        middle = (a + c) / 2
        self.add(f'<g transform="translate({num(middle)} {num(y - 12)})" stroke="{INK}"><rect x="-5" y="-4" width="10" height="26" fill="#757b8e"/><circle cx="0" cy="-10" r="19" fill="none" stroke-width="9"/>'
                 '<circle cx="0" cy="-10" r="19" fill="none" stroke="#d09a5c" stroke-width="4.500"/><path d="M0 -33V13M-23 -10H23M-16 -26L16 6M16 -26L-16 6" fill="none" stroke-width="3"/><circle cx="0" cy="-10" r="5" fill="#aeb0b5"/></g>')

    def rock(self, x, y, size, flip=False):
        side = '-' if flip else ''
        snow = self.look['tree'] == 'snow_pine'
        moss = '#e9f2f6' if snow else '#5fb548' if self.look['id'] != 13 else '#c6ba68'
        return (f'<g transform="translate({num(x)} {num(y)}) scale({side}{size:.2f} {size:.2f})"><ellipse cx="2" cy="0" rx="31" ry="8" fill="{INK}" opacity=".25"/>'
                f'<path d="M-24 -1L-20 -21L-7 -33L9 -30L18 -15L16 1Q-4 6 -24 -1Z" fill="#aeb0b5" stroke="{INK}"/><path d="M-19 -20L-7 -31.500L7.500 -29L-1 -18Z" fill="{"#ffffff" if snow else "#e2e0d8"}"/>'
                f'<path d="M9 -28.500L17 -15L15 0L1 2L-1 -18Z" fill="#757b8e"/><path d="M9 2L12 -9L21 -12L29 -4L27 2Z" fill="#aeb0b5" stroke="{INK}"/>'
                f'<path d="M-22 -3Q-17 -9 -12 -4Q-7 -6 -5 1Q-15 2 -22 -3Z" fill="{moss}"/></g>')

    def draw_rocks(self, box):
        """Boulders that fill the place."""
        a, b, c, d = box
        self.path(self.soft_box(box, 9, 5, 40), self.look['way_edge'])
        wide = max(1, round((c - a) / 42))
        high = max(1, round((d - b) / 30))
        for row in range(high):
            for column in range(wide):
                x = a + (column + .5) * (c - a) / wide + (row % 2 * 2 - 1) * self.luck.uniform(2, 9)
                y = b + (row + 1) * (d - b) / high - 2
                size = min(1.25, max((c - a) / wide / 40, (d - b) / high / 27)) * self.luck.uniform(.8, 1.2)
                self.stand(y, self.rock(x, y, size, self.luck.random() < .5))
        for x, y in ((a, d - 2), (c, b + (d - b) * .6)):
            self.stand(y, self.shrub(x, y, .55))

    def draw_cliff(self, box):
        """A wooded bank with a steep face."""
        look = self.look
        a, b, c, d = box
        outside = a if a < WIDTH / 2 else c
        a, c = (a - 60, c) if a < WIDTH / 2 else (a, c + 60)
        box = (a, b, c, d)
        self.path(self.soft_box((a, b + 6, c, d + 8), 8, 4, 60, 44), look['way_edge'])
        state = self.luck.getstate()
        self.path(self.soft_box((a, b, c, d), 0, 4, 60, 44), '#80593f', stroke=INK)
        self.marks([(x, d - 24 + self.luck.uniform(-3, 3)) for x in range(int(a) + 16, int(c) - 8, 15)], '#5c3d2c', 3, lambda x, y: f'v{num(self.luck.uniform(10, 17))}')
        self.luck.setstate(state)
        self.path(self.soft_box((a, b, c, d - 32), 0, 4, 60, 44), look['dark'], stroke=INK)
        self.path(self.soft_box((a, b, c, d - 32), -10, 8, 60, 44), look['floor'], opacity=.55)
        # trees of all ages wherever there is room, and shrubs along the brink
        trees = []
        for attempt in range(400):
            size = self.luck.uniform(.62, 1.2)
            x, y = self.luck.uniform(a + 24, c - 24), self.luck.uniform(b + 34, d - 46)
            if all(math.hypot(x - u, (y - v) * 1.5) > 30 * (size + other) / 2 * 1.25 for u, v, other in trees):
                trees.append((x, y, size))
                self.stand(y, self.tree(x, y, size))
        for _ in range(7):
            x, y = self.luck.uniform(a + 20, c - 20), d - 34 + self.luck.uniform(-3, 5)
            self.stand(y, self.shrub(x, y, self.luck.uniform(.6, .85)))

    def draw_hill(self, box):
        """A plateau, with stones at its open sides."""
        look = self.look
        a, b, c, d = box
        self.path(self.soft_box(box, 5, 3, 50), look['light'])
        self.path(self.blob((a + c) / 2, (b + d) / 2, (c - a) * .42, (d - b) * .4, .06), look['ground'], opacity=.7)
        ring = [((a + c) / 2 + math.cos(i * math.pi / 9) * (c - a) * .4, (b + d) / 2 + math.sin(i * math.pi / 9) * (d - b) * .4) for i in range(18)]
        self.marks(ring, '#e2e0d8', 7, lambda x, y: 'h6', .9)

    def draw_slope(self, box):
        """Broad steps."""
        a, b, c, d = box
        steps = 4
        rise = (d - b) / steps
        below = (b + d) / 2 > BOTTOM - FIELD_H / 2
        for i in range(steps):
            tone = ('#d8d5cb', '#cbc8be', '#bdbbb4', '#aeb0b5')[i if below else 3 - i]
            inset = 3 * (steps - 1 - i if below else i)
            self.add(f'<rect x="{num(a + inset)}" y="{num(b + i * rise)}" width="{num(c - a - 2 * inset)}" height="{num(rise)}" rx="3" fill="{tone}" stroke="#757b8e" stroke-width="2"/>')
        cracks = [(self.luck.uniform(a + 14, c - 14), b + rise * self.luck.randrange(steps)) for _ in range(12)]
        self.marks(cracks, '#757b8e', 2, lambda x, y: f'v{num(rise)}', .6)

    def draw_small_things(self):
        """Nothing here may look as if it were in the way."""
        look = self.look
        for x, y in self.scatter(120, 0, 10, 34):
            self.add(self.tuft(x, y))
        for x, y in list(self.scatter(64, 0, 8, 32)):
            tone = self.luck.choice(look['flowers'])
            for dx, dy in ((0, 0), (9, -5), (14, 4), (4, 8))[:self.luck.randrange(2, 5)]:
                self.add(f'<circle cx="{num(x + dx)}" cy="{num(y + dy)}" r="3.200" fill="{tone}"/><circle cx="{num(x + dx)}" cy="{num(y + dy)}" r="1.200" fill="#c9781e"/>')
        for x, y in list(self.scatter(22, 0, 10, 36)):
            self.add(f'<ellipse cx="{num(x)}" cy="{num(y)}" rx="5.500" ry="3.600" fill="#aeb0b5" stroke="{INK}" stroke-width="1.300"/><ellipse cx="{num(x + 9)}" cy="{num(y + 2)}" rx="3.600" ry="2.500" fill="#757b8e" stroke="{INK}" stroke-width="1.300"/>')
        if look['tree'] != 'snow_pine':
            for x, y in list(self.scatter(9, 0, 14, 40)):
                for dx, size in ((0, 1), (9, .7)):
                    self.add(f'<g transform="translate({num(x + dx)} {num(y + dx / 4)}) scale({size})"><path d="M-2 0V-6H2V0Z" fill="#fff6dc" stroke="{INK}" stroke-width="1.300"/><path d="M-7 -5Q-6 -13 0 -13Q6 -13 7 -5Z" fill="#e0493e" stroke="{INK}" stroke-width="1.300"/></g>')

    def tuft(self, x, y):
        look = self.look
        tone = self.luck.choice((look['dark'], look['deep'], look['blade']))
        return f'<path d="M{num(x - 7)} {num(y)}Q{num(x - 6)} {num(y - 6)} {num(x - 9)} {num(y - 10)}Q{num(x - 3)} {num(y - 8)} {num(x - 2)} {num(y - 3)}Q{num(x - 1)} {num(y - 10)} {num(x + 1)} {num(y - 15)}Q{num(x + 4)} {num(y - 9)} {num(x + 3)} {num(y - 3)}Q{num(x + 5)} {num(y - 8)} {num(x + 10)} {num(y - 9)}Q{num(x + 7)} {num(y - 5)} {num(x + 7)} {num(y)}Z" fill="{tone}"/>'

    # ---- trees
    def stand(self, y, shape):
        self.standing.append((y, shape))

    def shade(self, light, dark, edge=.58):
        """A fill that is light on the left and dark on the right."""
        name = f's{light[1:]}{dark[1:]}'
        stops = f'<stop offset="{edge}" stop-color="{light}"/><stop offset="{edge + .02:.2f}" stop-color="{dark}"/>'
        shape = f'<linearGradient id="{name}" x1="0%" y1="40%" x2="100%" y2="60%">{stops}</linearGradient>'
        if shape not in self.defs:
            self.defs.append(shape)
        return f'url(#{name})'

    def tree(self, x, y, size, depth=0, mirrored=False):
        """The deeper in the wood, the darker."""
        kind = self.look['tree']
        tones = dict(
            pine=[('#4f9a63', '#2f7355'), ('#3c8a60', '#296a51'), ('#2f7355', '#1f4f47')],
            snow_pine=[('#6aa5aa', '#44828c'), ('#548f98', '#37717d'), ('#457d88', '#2b5f6c')],
            oak=[('#74c455', '#458f42'), ('#5fb548', '#35803f'), ('#4a9c46', '#2a6b3d')],
            maple=[('#f7a64a', '#cf7030'), ('#d47c34', '#a6502b'), ('#8e5638', '#6b3c30')])[kind][min(depth, 2)]
        if kind == 'maple' and depth == 0 and self.luck.random() < .35:
            tones = ('#ffcf62', '#d9923a')
        fill, gleam = self.shade(*tones), '.45' if depth < 2 else '.15'
        start = f'<g transform="translate({num(x)} {num(y)}) scale({-size if mirrored else size:.2f} {size:.2f})" stroke="{INK}"><ellipse cx="4" cy="0" rx="26" ry="7" fill="{INK}" stroke="none" opacity=".3"/>'
        if kind in ('pine', 'snow_pine'):
            snow = '<path d="M0-84l12 22-7-3-5 4-5-4-7 3Z" fill="#fff" stroke="none"/>' if kind == 'snow_pine' and depth < 2 else ''
            return (f'{start}<path d="M-4 2v-12h9v12Z" fill="#663e28"/><path d="M0-50L27-9Q0 1-27-9Z" fill="{fill}"/>'
                    f'<path d="M0-68L21-32Q0-23-21-32Z" fill="{fill}"/><path d="M0-85L15-54Q0-47-15-54Z" fill="{fill}"/>{snow}</g>')
        return (f'{start}<path d="M-6 2Q-3-10-4-24H5Q3-10 8 2Z" fill="#663e28"/><path d="M-22-26Q-34-34-26-45Q-26-60-12-61Q-2-74 10-62Q26-62 25-47Q35-35 22-26Q0-18-22-26Z" fill="{fill}"/>'
                f'<path d="M-18-46Q-17-55-8-54" fill="none" stroke="#fff6dc" stroke-width="3.500" opacity="{gleam}"/></g>')

    def shrub(self, x, y, size):
        look = self.look
        berry = look['flowers'][0]
        return (f'<g transform="translate({num(x)} {num(y)}) scale({size:.2f})"><ellipse cx="1" cy="0" rx="25" ry="5" fill="{INK}" opacity=".22"/>'
                f'<path d="M-20 -1Q-29 -10 -18 -15Q-17 -26 -6 -23Q2 -31 9 -22Q20 -23 19 -13Q28 -8 20 -1Q0 4 -20 -1Z" fill="{look["deep"] if look["tree"] != "snow_pine" else "#7fa9a8"}" stroke="{INK}" stroke-width="2"/>'
                f'<path d="M-14 -15Q-12 -21 -6 -19Q0 -26 6 -20Q-2 -18 -5 -13Q-10 -16 -14 -15Z" fill="{look["light"]}" opacity=".7"/>'
                f'<circle cx="-9" cy="-8" r="2.400" fill="{berry}"/><circle cx="3" cy="-12" r="2.400" fill="{berry}"/><circle cx="12" cy="-7" r="2.400" fill="{berry}"/></g>')

    def draw_rim(self):
        look = self.look
        a, b, c, d = LEFT, BOTTOM - FIELD_H, LEFT + FIELD_W, BOTTOM
        if look.get('sea'):
            self.draw_shore_line(a, b, c, d)
            return
        # the wood: its first row stands at the edge, the deeper ones are darker
        def depth_at(x, y):
            far = max(a - 8 - x, x - c - 8, b - 44 - y, y - d - 88)
            on_road = look.get('cliffs') and abs(x - WIDTH / 2) < 70 and 130 < y < HEIGHT - 100
            return -1 if far <= 0 or on_road else int(far / 46)

        self.draw_wood(depth_at, WIDTH)
        for i in range(15):
            side = i % 2
            x = a - 6 - self.luck.uniform(0, 8) if side else c + 6 + self.luck.uniform(0, 8)
            y = b + 30 + i * (d - b - 30) / 15
            self.stand(y + 8, self.shrub(x, y + 8, self.luck.uniform(.7, .95)))
        for i in range(7):
            x = a + 40 + i * 102 + self.luck.uniform(-24, 24)
            if abs(x - WIDTH / 2) > 90 and i % 3 != 1:
                self.stand(b - 20, self.shrub(x, b - 20, .95) if i % 2 else self.rock(x, b - 18, .72))
                self.stand(d + 40, self.shrub(x + 30, d + 40, 1) if i % 2 == 0 else self.rock(x + 20, d + 42, .74))

    def draw_shore_line(self, a, b, c, d):
        for i in range(9):
            for x, side in ((a - 8, -1), (c + 8, 1)):
                y = b + 4 + i * (d - b) / 8.4 + self.luck.uniform(-16, 16)
                pick = self.luck.random()
                if pick < .6:
                    self.stand(y, self.tree(x + side * self.luck.uniform(0, 5), y, self.luck.uniform(.74, .95)))
                elif pick < .8:
                    self.stand(y, self.rock(x, y, .55, side > 0))
                else:
                    self.stand(y, self.shrub(x, y, .8))
        x = a + 10
        while x < c:
            if abs(x - self.at(12, 2)[0]) > 100:
                self.stand(b - 14, self.tree(x, b - 14 + self.luck.uniform(-5, 4), self.luck.uniform(.8, 1.1)))
            x += self.luck.uniform(38, 66)
        x = a + 14
        while x < c:
            y = d + 24 + self.luck.uniform(-4, 3)
            self.stand(y, self.shrub(x, y, .85) if self.luck.random() < .55 else self.rock(x, y, .56))
            x += self.luck.uniform(64, 130)
        self.draw_islets([(70, 170), (926, 330), (66, 620), (934, 700), (66, 1010), (930, 1130), (270, 1400), (720, 1420),
                          (150, 1330), (700, 110), (330, 100), (860, 1330)])


def main():
    for name in sys.argv[1:] or MAPS:
        turned = Picture(name, True).draw()
        own = Picture(name, False).draw()
        wing = Picture(name, False).draw_wing()
        for suffix, text in (('', own), ('_turned', turned), ('_wing', wing)):
            open(f'data/pictures/fields/field_{name}{suffix}.svg', 'w', encoding='utf-8').write(text)
            print(f'field_{name}{suffix}', len(text) // 1024, 'kB')


main()

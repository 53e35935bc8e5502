#!/usr/bin/python3
"""Cuts the game's pictures out of the sheets in Art/ and packs them, as Art/pictures.ini says:
    cmake --build build/release --target art"""
import configparser
import io
import re
import shutil
import subprocess
import sys
from concurrent.futures import ThreadPoolExecutor
from itertools import product
from math import ceil
from pathlib import Path

try:
    from PIL import Image, ImageChops, ImageOps
except ImportError:
    Image = None
if not Image or not shutil.which('rsvg-convert'):
    sys.exit('Drawing the pictures needs: apt-get install librsvg2-bin python3-pil')

ROOT = Path(__file__).resolve().parents[2]
ART, RESOURCES = ROOT / 'Art', ROOT / 'Resources'
SIDE = 2048  # the largest texture that every phone takes
# A picture that is shown at a quarter of its size reads this far beyond its edge. What it finds
# there is its own edge again, never a neighbour.
GAP = 4


def words(text, lists):
    """The pieces of a line: "a-{0..2}" is a-0 a-1 a-2, "a-{x,y}" is a-x a-y, "a-{name}" one for each of that list."""
    for word in text.split():
        parts = re.split(r'\{([^}]*)\}', word)
        for i in range(1, len(parts), 2):
            ends = parts[i].split('..')
            parts[i] = range(int(ends[0]), int(ends[1]) + 1) if len(ends) == 2 else lists.get(parts[i], parts[i]).replace(',', ' ').split()
        yield from (''.join(map(str, choice)) for choice in product(*([p] if isinstance(p, str) else p for p in parts)))


class Sheets:
    """Every piece is a group with an id of its own whose first element is a rectangle of its exact size."""

    def __init__(self):
        self.pieces = {}
        for sheet in sorted(ART.glob('*.svg')):
            drawing = re.sub(r'</?svg[^>]*>|<\?xml[^>]*>', '', sheet.read_text())
            for name, w, h in re.findall(r'<g id="([^"]+)"><rect x="0" y="0" width="([0-9.]+)" height="([0-9.]+)"', drawing):
                self.pieces.setdefault(name, (drawing, float(w), float(h)))

    def cut(self, piece, scale):
        if piece not in self.pieces:
            sys.exit(f'no sheet has the piece "{piece}"')
        drawing, w, h = self.pieces[piece]
        svg = (f'<svg xmlns="http://www.w3.org/2000/svg" width="{ceil(w * scale)}" height="{ceil(h * scale)}" '
               f'viewBox="0 0 {ceil(w * scale) / scale} {ceil(h * scale) / scale}"><defs>{drawing}</defs><use href="#{piece}"/></svg>')
        png = subprocess.run(['rsvg-convert'], input=svg.encode(), stdout=subprocess.PIPE, check=True).stdout
        return Image.open(io.BytesIO(png)).convert('RGBA')


class Animation:
    """One line of the list: KEY = PIECE... OPTION=VALUE..."""

    def __init__(self, key, line, lists):
        self.key = key
        options = dict(word.split('=') for word in line.split() if '=' in word)
        self.pieces = list(words(' '.join(word for word in line.split() if '=' not in word), lists))
        self.scale, self.turn = float(options.pop('scale', 1)), int(options.pop('turn', 0))
        margin = [int(n) for n in options.pop('margin', '0').split(',')]
        self.margin = tuple(margin * (4 // len(margin)))
        self.tint, self.skin = options.pop('tint', ''), options.pop('skin', '')
        self.wait, self.motion = int(options.pop('wait', 1)), options.pop('motion', '')
        self.sound = options.pop('sound', '')
        if options:
            sys.exit(f'{key}: nobody knows {" ".join(options)}')

    def pictures(self):
        """What identifies the picture of each piece: equal ones are packed once."""
        return [(piece, self.scale, self.turn, self.margin, self.tint, self.skin) for piece in self.pieces if piece != '-']


def draw(sheets, picture):
    piece, scale, turn, margin, tint, skin = picture
    image = sheets.cut(piece, scale)
    if turn:
        image = image.transpose({90: Image.Transpose.ROTATE_270, 180: Image.Transpose.ROTATE_180,
                                 270: Image.Transpose.ROTATE_90}[turn])
    if any(margin):
        image = ImageOps.expand(image, margin)
    if tint:
        image = ImageChops.multiply(image, Image.new('RGBA', image.size, f'#{tint}ff'))
    if skin:
        across, down = borders(skin)
        image = shorten(shorten(image, across).transpose(Image.Transpose.TRANSPOSE), down).transpose(Image.Transpose.TRANSPOSE)
    return image


def borders(skin):
    """"24": on all sides; "24,30": left and right, top and bottom; "24,0": a row of three pieces."""
    sides = [int(n) for n in skin.split(',')]
    return sides[0], sides[-1]


def shorten(image, border):
    """A middle that is the same all along needs only a few columns."""
    keep, middle = 8, image.crop((border, 0, image.width - border, image.height))
    if middle.width <= keep or middle.tobytes() != middle.crop((0, 0, 1, image.height)).resize(middle.size, Image.Resampling.NEAREST).tobytes():
        return image
    short = Image.new('RGBA', (image.width - middle.width + keep, image.height))
    short.paste(image.crop((0, 0, border + keep, image.height)))
    short.paste(image.crop((image.width - border, 0, image.width, image.height)), (border + keep, 0))
    return short


def skin_places(place, skin):
    x, y, width, height = place
    across, down = borders(skin)
    columns = ((x, across), (x + across, width - 2 * across), (x + width - across, across))
    rows = ((y, down), (y + down, height - 2 * down), (y + height - down, down))
    return [(cx, ry, w, h) for ry, h in rows for cx, w in columns if h > 0]


def pack(images):
    """Places for pictures by key, in shelves from the highest to the lowest; the atlas with its size."""
    def cell(image):
        return [-(-(side + 2 * GAP) // GAP) * GAP for side in image.size]

    def shelves(width):
        places, x, y, height = {}, 0, 0, 0
        for key, image in sorted(images.items(), key=lambda item: (-item[1].height, -item[1].width, item[0])):
            w, h = cell(image)
            if x + w > width:
                x, y, height = 0, y + height, 0
            places[key] = (x + GAP, y + GAP, *image.size)
            x, height = x + w, max(height, h)
        return width, y + height, places

    if len(images) == 1:  # a ground needs no neighbour's gap
        key, image = next(iter(images.items()))
        return image, {key: (0, 0, *image.size)}
    widest = max(cell(image)[0] for image in images.values())
    width, height, places = min((shelves(w) for w in (256, 512, 1024, SIDE) if w >= widest),
                                key=lambda shelf: (shelf[1] > SIDE, shelf[0] * shelf[1]))
    if height > SIDE:
        sys.exit(f'{width} x {height} is too large for one texture')
    atlas = Image.new('RGBA', (width, height))
    for key, (x, y, w, h) in places.items():
        image, (cw, ch) = images[key], cell(images[key])
        for px, pw, sx in ((x - GAP, GAP, 0), (x + w, cw - GAP - w, w - 1)):  # the edges go on into the gap
            atlas.paste(image.crop((sx, 0, sx + 1, h)).resize((pw, h), Image.Resampling.NEAREST), (px, y))
        atlas.paste(image, (x, y))
        for py, ph, sy in ((y - GAP, GAP, y), (y + h, ch - GAP - h, y + h - 1)):
            atlas.paste(atlas.crop((x - GAP, sy, x - GAP + cw, sy + 1)).resize((cw, ph), Image.Resampling.NEAREST), (x - GAP, py))
    return atlas, places


class Motion:
    """TIME:SCALE,ALPHA[,X,Y]... in frames of the screen, 60 a second; in between, straight lines."""

    def __init__(self, line):
        self.keys = [(int(time), [float(v) for v in values.split(',')] + [0] * (3 - values.count(',')))
                     for time, values in (key.split(':') for key in line.split())]

    def frames(self):
        for (start, a), (end, b) in zip(self.keys, self.keys[1:]):
            for time in range(start, end):
                yield time, [u + (v - u) * (time - start) / (end - start) for u, v in zip(a, b)]
        yield self.keys[-1]


def frames_of(animation, places, motions, texture):
    """The XML of its frames."""
    keys = animation.pictures()

    def frame(place, alpha=255, more='', sound=''):
        more += f' effect="{sound}"' if sound else ''
        return f'    <Frame texresname="{texture}" texrange="{",".join(map(str, place))}" alpha="{alpha:.0f}"{more}/>\n'

    if animation.skin:
        return ''.join(frame(place) for place in skin_places(places[keys[0]], animation.skin))
    if animation.motion:  # its pieces follow each other, the last one stays
        return ''.join(frame(places[keys[min(time // 4, len(keys) - 1)]], alpha,
                             f' scalex="{scale:.3g}" scaley="{scale:.3g}"' + (f' offset="{x:.0f},{y:.0f}"' if x or y else ''),
                             animation.sound if time == 0 else '')
                       for time, (scale, alpha, x, y) in motions[animation.motion].frames())
    remaining = iter(keys)
    wait = f' waittime="{animation.wait - 2}"' if animation.wait > 2 else ''  # it adds two of its own
    return ''.join(frame((0, 0, 1, 1), 0) if piece == '-' else
                   frame(places[next(remaining)], 255, wait, 'Ui.Press' if piece.endswith('-pressed') else '')
                   for piece in animation.pieces)


def resource_file(name, atlases):
    """One group for each first half of a key, then the animations themselves."""
    groups, bodies = {}, ''
    for atlas, animations in atlases.items():
        groups.setdefault(atlas, '')
        groups[atlas] += f'    <texture resname="Atlas" filename="Pictures/{atlas}.png"/>\n'
        for key, frames in animations.items():
            group, resource = key.split('.')
            groups[group] = groups.get(group, '') + f'    <animate resname="{resource}" filename="{name}"/>\n'
            bodies += f'<Animation name="{key}">\n{frames}</Animation>\n'
    head = '<!-- Written by Tools/MakeArt out of Art/pictures.ini: change it there. -->\n'
    return head + ''.join(f'<Group name="{group}">\n{entries}</Group>\n' for group, entries in groups.items()) + bodies


def main():
    listing = configparser.ConfigParser(delimiters=['='], comment_prefixes=['#'], interpolation=None)
    listing.optionxform = str  # keys keep their capitals
    listing.read(ART / 'pictures.ini')
    motions = {name: Motion(line) for name, line in listing['motions'].items()}
    sheets, atlases = Sheets(), {}
    (RESOURCES / 'Pictures').mkdir(exist_ok=True)
    for atlas in listing.sections():
        if atlas in ('files', 'alone', 'lists', 'motions'):
            continue
        animations = [Animation(key, line, listing['lists']) for key, line in listing[atlas].items()]
        pictures = sorted({picture for animation in animations for picture in animation.pictures()})
        with ThreadPoolExecutor() as pool:
            images = dict(zip(pictures, pool.map(lambda picture: draw(sheets, picture), pictures)))
        picture, places = pack(images)
        picture.save(RESOURCES / 'Pictures' / f'{atlas}.png', optimize=True)
        print(f'{atlas}: {len(images)} pictures, {picture.width} x {picture.height}')
        atlases[atlas] = {animation.key: frames_of(animation, places, motions, f'{atlas}.Atlas') for animation in animations}
    for name, line in listing['alone'].items():
        draw(sheets, Animation(name, line, {}).pictures()[0]).save(RESOURCES / name, optimize=True)
    for name, needed in listing['files'].items():
        (RESOURCES / name).write_text(resource_file(name, {atlas: atlases[atlas] for atlas in needed.split()}))


if __name__ == '__main__':
    main()

#!/usr/bin/python3
"""Makes the bitmap fonts Resources/Fonts/font.fnt and bold.fnt of the characters in characters.txt, which names,
rooms and talk are written with. The game draws every other character itself, a little slower."""
from itertools import product
from pathlib import Path
from string import ascii_letters

from make_art import RESOURCES, pack  # first: it says what is missing
from PIL import Image, ImageDraw, ImageFont

SIZE = 48  # as large as the largest of these texts, so that none is blown up
LINE, BASE = 60, 45  # less air than the font itself asks for


def make(name, bold):
    cut = 'Bold' if bold else 'Regular'
    sans = ImageFont.truetype(f'/usr/share/fonts/opentype/noto/NotoSansCJK-{cut}.ttc', SIZE, index=2)
    listed = (Path(__file__).parent / 'characters.txt').read_text()
    characters = sorted({chr(code) for code in range(0x21, 0x7f)} | set(''.join(listed.split())))
    glyphs, corners = {}, {}
    for character in characters:
        ink = Image.new('L', (2 * SIZE, 2 * SIZE))
        ImageDraw.Draw(ink).text((SIZE // 2, BASE + SIZE // 2), character, 255, sans, anchor='ls')
        left, top, right, bottom = ink.getbbox()
        corners[character] = left - SIZE // 2, top - SIZE // 2
        ink = ink.crop((left, top, right, bottom))
        glyphs[character] = Image.merge('RGBA', [Image.new('L', ink.size, 255)] * 3 + [ink])
    atlas, places = pack(glyphs)
    atlas.save(RESOURCES / f'Fonts/{name}.png', optimize=True)

    lines = [f'info face="Noto Sans CJK SC" size={SIZE} bold={bold} italic=0 charset="" unicode=1 stretchH=100 smooth=1 aa=1 padding=0,0,0,0 spacing=1,1 outline=0',
             f'common lineHeight={LINE} base={BASE} scaleW={atlas.width} scaleH={atlas.height} pages=1 packed=0',
             f'page id=0 file="{name}.png"', f'chars count={len(characters) + 1}',
             f'char id=32 x=0 y=0 width=0 height=0 xoffset=0 yoffset=0 xadvance={round(sans.getlength(" "))} page=0 chnl=15']
    for character in characters:
        (x, y, w, h), (left, top) = places[character], corners[character]
        lines.append(f'char id={ord(character)} x={x} y={y} width={w} height={h} xoffset={left} yoffset={top} '
                     f'xadvance={round(sans.getlength(character))} page=0 chnl=15')
    large = sans.font_variant(size=16 * SIZE)  # where rounding does not count
    pairs = [(a, b, round((large.getlength(a + b) - large.getlength(a) - large.getlength(b)) / 16)) for a, b in product(ascii_letters, repeat=2)]
    pairs = [f'kerning first={ord(a)} second={ord(b)} amount={amount}' for a, b, amount in pairs if amount]
    (RESOURCES / f'Fonts/{name}.fnt').write_text('\n'.join(lines + [f'kernings count={len(pairs)}'] + pairs) + '\n')


if __name__ == '__main__':
    make('font', 0)
    make('bold', 1)

#!/usr/bin/python3
"""Makes Content/Fonts/Cove.ttf, the game's one typeface: Baloo 2 Bold, plus the Chinese that the crew speaks.

    apt-get install python3-fontforge python3-fonttools python3-brotli
    npm install --ignore-scripts --prefix /tmp/fonts @fontsource/baloo-2@5.3.0 @fontsource/noto-sans-sc@5.3.0
    Tools/fonts.py /tmp/fonts/node_modules/@fontsource

A test tells when a text needs a character that is not there: add it to Chinese and run this again.

The Chinese is Noto Sans SC ExtraLight, drawn over with a round pen. Each glyph's pen is as thick
as gives it the blackness of the Bold: strokes end as round as the Latin, and dense glyphs stay open.
"""
import os
import sys
import tempfile

import fontforge
from fontTools import subset
from fontTools.pens.areaPen import AreaPen
from fontTools.pens.perimeterPen import PerimeterPen
from fontTools.ttLib import TTFont
from fontTools.varLib.instancer import setMacOverlapFlags

ChineseSize = 0.94      # Chinese beside Latin of the same type size
ChineseDrop = -10

Chinese = (
    '。一上下不世业东个为丽么之乐了事于亏些人什仓他以们价任伐休会伸但何作你修倦值做偶儿充免入全兴再准减出分划利到加'
    '助卡厌去及发受口可台吃吗吧员周命和品哥商喜回团囤围土在地坐坚堂境备复多够天太好如子存它安家寸对寻将小就展屿岛工'
    '希带帮年庄库应店建开当很得忙快恩息想意感愧成我或手找把担持探援搁收放救料新方无明是更有望材村条来松样梯棒次欢正'
    '此每气永池法泳浅港游源点然片物环现用由电界白的看真知砍示离种空立等箱索终给美能自船艘藏补西要见计让议该说谢负货'
    '费资走起趣足跟轻还这远迪造道那酷采里重错锤间队集零需顿食饭饿高！，？')

source = sys.argv[1]
target = os.path.join(os.path.dirname(__file__), '../Content/Fonts/Cove.ttf')
folder = tempfile.mkdtemp()
chinese = set(Chinese)


def unpack(name, characters=None):
    font = TTFont(f'{source}/{name}.woff2')
    if characters:
        subsetter = subset.Subsetter(subset.Options(layout_features=[]))
        subsetter.populate(text=''.join(characters))
        subsetter.subset(font)
    font.flavor = None
    path = f'{folder}/{name.rsplit("/")[-1]}.ttf'
    font.save(path)
    return path


def measure(path, Pen):
    font = TTFont(path)
    glyphs, sizes = font.getGlyphSet(), {}
    for character, name in font.getBestCmap().items():
        pen = Pen(glyphs)
        glyphs[name].draw(pen)
        sizes[character] = abs(pen.value)
    return sizes


light = unpack('noto-sans-sc/files/noto-sans-sc-chinese-simplified-200-normal', chinese)
bold = unpack('noto-sans-sc/files/noto-sans-sc-chinese-simplified-700-normal', chinese)
thin, black, outline = measure(light, AreaPen), measure(bold, AreaPen), measure(light, PerimeterPen)

han = fontforge.open(light)
han.is_quadratic = False
for glyph in list(han.glyphs()):
    if chr(max(glyph.unicode, 0)) not in chinese:
        han.removeGlyph(glyph)
        continue
    glyph.unlinkRef()
    pen = 2 * (black[glyph.unicode] - thin[glyph.unicode]) / outline[glyph.unicode]
    glyph.stroke('circular', pen, removeinternal=True, removeoverlap='none')
    width = round(glyph.width * ChineseSize)
    glyph.transform((ChineseSize, 0, 0, ChineseSize, 0, ChineseDrop))
    glyph.round()
    glyph.width = width
han.save(f'{folder}/han.sfd')

font = fontforge.open(unpack('baloo-2/files/baloo-2-latin-700-normal'))
font.mergeFonts(f'{folder}/han.sfd')
pointer = font.createChar(0x25BA)
pen = pointer.glyphPen()
pen.moveTo((120, 130))
pen.lineTo((120, 490))
pen.lineTo((480, 310))
pen.closePath()
pen = None
pointer.stroke('circular', 100, removeinternal=True)
pointer.width = 600
font.fontname, font.familyname, font.fullname, font.weight = 'Cove-Bold', 'Cove', 'Cove Bold', 'Bold'
font.copyright = 'Copyright 2019 The Baloo 2 Project Authors. Copyright 2014-2021 Adobe. SIL Open Font License 1.1. Changed.'
font.sfnt_names = ()
for name, height in (('hhea_ascent', 900), ('os2_winascent', 900), ('os2_typoascent', 900),
                     ('hhea_descent', -300), ('os2_windescent', 300), ('os2_typodescent', -300)):
    setattr(font, name + '_add', False)
    setattr(font, name, height)
font.hhea_linegap = font.os2_typolinegap = 0
font.generate(target, flags=('old-kern',))      # the kerning that FreeType reads

made = TTFont(target)
setMacOverlapFlags(made['glyf'])                # strokes overlap: FreeType then draws no seams
made.save(target)
missing = [c for c in chinese if ord(c) not in made.getBestCmap()]
print(f'{len(made.getBestCmap())} characters, {len(chinese)} of them Chinese, missing: {missing or "none"}')

"""The music."""
import numpy as np

from kit.sound import BRASS, arrange, chord, drum, echo, fade, lowpass, noise, ogg

BEAT = 0.625
CHORDS = "D3 A3 F4", "Bb2 F3 D4", "F3 A3 C4", "C3 G3 E4"
MELODY = [(0, "D4", 1.5), (1.5, "A4", 2.5), (4, "Bb4", 1.5), (5.5, "A4", 0.5), (6, "F4", 2),
          (8, "A4", 1.5), (9.5, "C5", 2.5), (12, "G4", 2), (14, "E4", 2)]  # beat, note, beats


def bar(start, notes):
    yield start, 0.5 * fade(chord(notes, 5 * BEAT), 0.5, 1)
    bass = notes.split()[0][:-1] + "2"
    for eighth in range(8):
        yield start + eighth * BEAT / 2, 0.25 * fade(chord(bass, BEAT / 2, BRASS), 0.01, BEAT / 2)
    for beat in 0, 2, 2.5:
        yield start + beat * BEAT, 0.45 * drum()
    for beat in 1, 3, 3.5, 3.75:
        yield start + beat * BEAT, 0.13 * fade(lowpass(noise(0.15), 5000), 0.002, 0.15)


def march():
    """Four bars that loop."""
    length = 4 * BEAT * len(CHORDS)
    horn = [(beat * BEAT, fade(chord(note, beats * BEAT + 0.2, BRASS), 0.08, 0.4)) for beat, note, beats in MELODY]
    band = [event for i, notes in enumerate(CHORDS) for event in bar(4 * BEAT * i, notes)]
    return arrange(length, band) + 0.4 * echo(arrange(length, horn), 0.75 * BEAT)


def calm():
    """The march's chords and melody at half its pace, without the band."""
    beat = 2 * BEAT
    length = 4 * beat * len(CHORDS)
    chords = [(4 * beat * i, fade(chord(notes, 5 * beat), 1.5, 2)) for i, notes in enumerate(CHORDS)]
    melody = [(start * beat, fade(chord(note, beats * beat), 0.02, beats * beat)) for start, note, beats in MELODY]
    return arrange(length, chords) + 0.6 * echo(arrange(length, melody), 0.75 * beat)


def files():
    yield "Android/pt_audio.bd/bgm_city.ogg", lambda: ogg(calm(), peak=0.25)
    yield "Android/pt_audio.bd/bgm_worldmap.ogg", lambda: ogg(calm() + 0.25 * np.tile(march(), 2), peak=0.25)
    yield "Android/pt_audio.bd/bgm_battle.ogg", lambda: ogg(march(), peak=0.35)
    yield "Android/pt_audio.bd/bgm_loding.ogg", lambda: ogg(march(), peak=0.5)

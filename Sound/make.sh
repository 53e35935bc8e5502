#!/bin/sh
# Builds all sounds of the game into Resources/Sounds, the same bytes each time. About a minute.
# Needs: apt-get install abcmidi fluidsynth fluid-soundfont-gm sox vorbis-tools python3-numpy praat
set -e
cd "$(dirname "$0")"
sounds=../Resources/Sounds
python=/usr/bin/python3     # Debian's own, which knows python3-numpy
work=$(mktemp -d)
trap 'kill $players 2> /dev/null || :; rm -rf "$work"' EXIT
mkdir "$work/music" "$work/voices" "$work/effects"
export PYTHONDONTWRITEBYTECODE=1

for piece in menu table; do
    abc2midi "music/$piece.abc" -o "$work/$piece.mid" > "$work/$piece.log"
    if grep -i -e error -e warning "$work/$piece.log"; then exit 1; fi
    $python tools/music.py "$work/$piece.mid" "$work/music/$piece.wav" &
    players="$players $!"
done

# The recorded syllables: installed, or fetched from the package registry for this build alone.
syllables=/usr/share/gcin-voice/ogg
if [ ! -d "$syllables" ]; then
    (cd "$work" && apt-get -qq download gcin-voice 2> apt.log && dpkg-deb -x gcin-voice_*.deb package) ||
        { cat "$work/apt.log"; echo "Install the package gcin-voice."; exit 1; }
    syllables=$work/package/usr/share/gcin-voice/ogg
fi
$python tools/voices.py "$syllables" voices.tsv "$work/voices"
$python tools/effects.py effects.tsv "$work/effects"
for player in $players; do wait "$player"; done

rm -f "$sounds"/*.ogg
encode() {  # quality, files
    quality=$1
    shift
    for file; do
        name=$(basename "$file" .wav)
        oggenc -Q -q "$quality" --serial 1 -o "$sounds/$name.ogg" "$file"
    done
}
encode 3.5 "$work"/music/*.wav
encode 4 "$work"/voices/*.wav "$work"/effects/*.wav
# What a person has recorded goes before what is built.
if [ -d recordings ]; then cp recordings/*.ogg "$sounds"; fi
du -sh "$sounds"

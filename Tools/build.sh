#!/usr/bin/env bash
# build.sh PRESET [TARGET...]: installs what is missing, configures once, builds.
# ./play, ./test and .ci/run call it.
set -euo pipefail
cd "$(dirname "$(readlink -f "$0")")/.."

preset=${1:?is missing}
shift

missing=()
if command -v apt-get >/dev/null; then
    while read -r package; do
        dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done < Tools/packages.txt
elif [[ ! -f build/$preset/build.ninja ]]; then
    echo "There is no apt-get here: install yourself what Tools/packages.txt lists by Debian's names."
fi
if ((${#missing[@]})); then
    echo "Installing: ${missing[*]}"
    as_root=()
    if ((EUID != 0)); then
        command -v sudo >/dev/null ||
            { echo "There is no sudo here. As root: apt-get update; apt-get install ${missing[*]}" >&2; exit 1; }
        as_root=(sudo)
    fi
    "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
        apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
fi

if ! mkdir -p "build/$preset" || [[ -n $(find "build/$preset" ! -writable -print -quit) ]]; then
    echo "Some of this folder isn't yours, perhaps after a start with sudo. Start a copy of it," \
        "or as root: chown -R $(id -un) '$PWD'" >&2
    exit 1
fi
# A folder that was moved or copied would still build the sources of the old place.
place=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$preset/CMakeCache.txt" 2>/dev/null || :)
[[ $place -ef . ]] || rm -rf "build/$preset"
options=()
if [[ -n ${CI:-} ]]; then options+=(-DWARNINGS_AS_ERRORS=ON); fi
if [[ ! -f build/$preset/build.ninja || -n ${CI:-} ]]; then
    cmake --preset "$preset" "${options[@]}" >/dev/null
fi
targets=()
for target in "$@"; do targets+=(--target "$target"); done
cmake --build "build/$preset" "${targets[@]}"

#!/usr/bin/env bash
# build.sh PRESET [TARGET...]: installs what is missing, configures once, builds.
# ./play, ./test and .ci/run call it.
set -euo pipefail
cd "$(dirname "$0")/.."

missing=()
while read -r package; do
    dpkg-query -W -f='${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
done < Tools/packages.txt
if ((${#missing[@]})); then
    echo "Installing: ${missing[*]}"
    as_root=()
    if ((EUID != 0)); then as_root=(sudo); fi
    "${as_root[@]}" apt-get update -qq
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
        apt-get install -y -qq --no-install-recommends "${missing[@]}" >/dev/null
fi

preset=$1
shift
options=()
if [[ -n ${CI:-} ]]; then options+=(-DWARNINGS_AS_ERRORS=ON); fi
if [[ ! -f build/$preset/build.ninja || -n ${CI:-} ]]; then
    cmake --preset "$preset" "${options[@]}" >/dev/null
fi
targets=()
for target in "$@"; do targets+=(--target "$target"); done
cmake --build "build/$preset" "${targets[@]}"

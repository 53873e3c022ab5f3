# Sourced by ./play and ./test: installs what is missing, configures the build folder, builds targets.
# The folder is `build` unless MAPLE_BUILD names another; every checkout shares one ccache.
set -euo pipefail
ROOT=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
BUILD=${MAPLE_BUILD:-$ROOT/build}

install_packages() {
    local wanted missing=()
    wanted=$(grep -v '^#' "$ROOT/tools/packages.txt")
    local installed
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' 2>/dev/null | sed -n 's/^installed //p')
    for package in $wanted; do
        # npm comes with some node packages and then is no package of its own.
        if [ "$package" = npm ] || [ "$package" = nodejs ]; then
            command -v "${package/nodejs/node}" >/dev/null && continue
        fi
        grep -qx "$package" <<<"$installed" || missing+=("$package")
    done
    [ ${#missing[@]} -eq 0 ] && return
    echo "Installing from Debian: ${missing[*]}"
    local sudo=()
    [ "$(id -u)" -eq 0 ] || sudo=(sudo)
    "${sudo[@]}" apt-get update -q
    DEBIAN_FRONTEND=noninteractive "${sudo[@]}" apt-get install -y -q --no-install-recommends "${missing[@]}"
}

configure() { # extra cmake arguments
    [ -f "$BUILD/build.ninja" ] && [ $# -eq 0 ] && return
    cmake -S "$ROOT" -B "$BUILD" -G Ninja "$@" >"$BUILD.log" 2>&1 || { cat "$BUILD.log"; return 1; }
    rm -f "$BUILD.log"
}

build() { # targets
    export CCACHE_BASEDIR=$ROOT CCACHE_NOHASHDIR=1
    export CCACHE_SLOPPINESS=pch_defines,time_macros,include_file_mtime,include_file_ctime
    cmake --build "$BUILD" --target "$@" -- ${MAPLE_JOBS:+-j "$MAPLE_JOBS"}
}

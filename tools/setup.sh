# Sourced by ./play, ./test and the commands in tools/: installs what is missing, configures the build folder, builds.
# The folder is `build` unless MAPLE_BUILD names another. MAPLE_JOBS limits the compilers that run at once.
set -euo pipefail
ROOT=$(cd "$(dirname "${BASH_SOURCE[0]}")/.." && pwd)
BUILD=${MAPLE_BUILD:-$ROOT/build}

missing_packages() {
    local installed package
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
    for package in $(grep -v '^#' "$ROOT/tools/packages.txt"); do
        case $package in # These two often come from elsewhere, in one package of another name.
        nodejs) command -v node >/dev/null && continue ;;
        npm) command -v npm >/dev/null && continue ;;
        esac
        grep -qx "$package" <<<"$installed" || echo "$package"
    done
}

install_packages() {
    local missing as_root=()
    mapfile -t missing < <(missing_packages)
    [ ${#missing[@]} -eq 0 ] && return
    echo "Installing from Debian: ${missing[*]}"
    if [ "$(id -u)" -ne 0 ]; then
        command -v sudo >/dev/null || { echo "That needs root, and sudo is not there. As root: apt-get install ${missing[*]}" >&2; exit 1; }
        as_root=(sudo)
    fi
    # Old package lists name files that are gone, so they are renewed first; a mirror that fails is no reason to stop.
    "${as_root[@]}" apt-get -q -o DPkg::Lock::Timeout=600 update || echo "Going on with the package lists there are."
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive \
        apt-get -q -y -o DPkg::Lock::Timeout=600 install --no-install-recommends "${missing[@]}"
}

configure() { # extra cmake arguments
    local log home fresh=()
    home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "$BUILD/CMakeCache.txt" 2>/dev/null || true)
    # A folder that was copied or moved with its build would go on building what lies at the old place.
    [ -z "$home" ] || [ "$home" -ef "$ROOT" ] || fresh=(--fresh)
    [ -f "$BUILD/build.ninja" ] && [ ${#fresh[@]} -eq 0 ] && return
    log=$(cmake "${fresh[@]}" -S "$ROOT" -B "$BUILD" -G Ninja "$@" 2>&1) || { echo "$log" >&2; exit 1; }
}

build() { # targets
    cmake --build "$BUILD" --target "$@" -- ${MAPLE_JOBS:+-j "$MAPLE_JOBS"}
}

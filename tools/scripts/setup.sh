# Installs the system packages that are missing; sourced by ./play and ./check with the packages they need.

packages_for_window="fonts-dosis fonts-noto-core fonts-noto-color-emoji libfontconfig1 libx11-6 libxext6 libxcursor1 libxi6 libxfixes3 libxrandr2 libxss1 libxkbcommon0"
packages_for_check="xvfb xdotool imagemagick libgl1 libgl1-mesa-dri clang"

# Where a build for this machine lies; others that were published lie beside it.
[ "$(uname -m)" = aarch64 ] && machine=linux-arm64 || machine=linux-x64

install_missing() {
    command -v dpkg-query >/dev/null || return 0
    local missing="" package installed
    installed=$(dpkg-query -W -f='${Package}:${Status}\n' "$@" 2>/dev/null)
    for package in "$@"; do
        grep -qx "$package:install ok installed" <<<"$installed" || missing="$missing $package"
    done
    [ -n "$missing" ] || return 0
    local as_root=""
    if [ "$(id -u)" != 0 ]; then
        as_root="sudo"
        command -v sudo >/dev/null || refuse "$missing" || return 1
    fi
    echo "Installing:$missing"
    # Lists that can't be renewed may still do.
    mkdir -p artifacts
    $as_root apt-get update -qq >artifacts/install.log 2>&1
    $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq $missing >>artifacts/install.log 2>&1 || refuse "$missing"
}

refuse() {
    echo "These could not be installed: somebody with the rights can do it with apt-get install$1" >&2
    return 1
}

# Builds, and says in one sentence what a new machine can lack for it.
build() {
    command -v dotnet >/dev/null || { echo "The .NET 10 SDK is missing, with which Lexora is built: https://dotnet.microsoft.com/download" >&2; return 1; }
    mkdir -p artifacts
    dotnet build "$@" -c Release --nologo -clp:ErrorsOnly >artifacts/build.log 2>&1 && return 0
    if grep -q "error NU1301" artifacts/build.log; then
        echo "The packages with which Lexora is built can't be fetched. Is there a network?" >&2
    else
        cat artifacts/build.log >&2
    fi
    return 1
}

# Installs the system packages that are missing; sourced by ./play and ./check with the packages they need.

packages_for_window="fonts-dosis fonts-noto-core fonts-noto-color-emoji libfontconfig1 libx11-6 libxext6 libxcursor1 libxi6 libxfixes3 libxrandr2 libxss1 libxkbcommon0"
packages_for_check="xvfb xdotool imagemagick libgl1 libgl1-mesa-dri"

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
    echo "Installing:$missing"
    local as_root=""
    [ "$(id -u)" = 0 ] || as_root="sudo"
    # Lists that can't be renewed may still do.
    $as_root apt-get update -qq
    $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -y -qq $missing >/dev/null && return 0
    echo "They could not be installed. Somebody with the rights can do it: apt-get install$missing" >&2
    return 1
}

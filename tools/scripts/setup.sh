# Installs the system packages that are missing; sourced by ./play and ./check with the packages they need.

# What .NET needs to fetch packages and to run at all, Fontconfig and the typefaces: without them nothing can be built.
packages_for_build="ca-certificates libicu libfontconfig1 fonts-dosis fonts-noto-core fonts-noto-color-emoji"
packages_for_window="libx11-6 libxext6 libxcursor1 libxi6 libxfixes3 libxrandr2 libxss1 libxkbcommon0"
packages_for_check="xvfb xdotool imagemagick libgl1 libgl1-mesa-dri clang"

# Where a build for this machine lies; others that were published lie beside it.
[ "$(uname -m)" = aarch64 ] && machine=linux-arm64 || machine=linux-x64

no_sdk="The .NET 10 SDK is missing, with which Lexora is built: https://dotnet.microsoft.com/download"

# Says in one sentence when there is nothing to build with.
find_sdk() {
    local root
    command -v dotnet >/dev/null || { echo "$no_sdk" >&2; return 1; }

    # What was built looks for .NET only where the system installs it, not in the player's own folder.
    root=$(dirname "$(readlink -f "$(command -v dotnet)")")
    [ -n "$DOTNET_ROOT" ] || [ ! -d "$root/shared" ] || export DOTNET_ROOT=$root
}

# Tells which of these packages are missing. A system that has others is asked for what is in them.
missing() {
    local package installed
    if command -v dpkg-query >/dev/null; then
        # ICU's package has its version in its name, which no two systems share.
        installed=$(dpkg-query -W -f='${Package}:${Status}\n' "$@" 'libicu[0-9]*' 2>/dev/null)
        for package in "$@"; do
            grep -qx "$package[0-9]*:[a-z]* ok installed" <<<"$installed" && continue
            [ "$package" != libicu ] || package=$(apt-cache pkgnames libicu | grep -x 'libicu[0-9]*' | sort -V | tail -n 1)
            echo "${package:-libicu-dev}"
        done
        return
    fi
    installed=$(PATH="$PATH:/usr/sbin:/sbin" ldconfig -p; fc-list : family 2>/dev/null)
    for package in "$@"; do
        case $package in
            ca-certificates | libgl1-mesa-dri | fonts-dosis | fonts-noto-core) ;;
            libicu) grep -q "libicuuc\.so" <<<"$installed" ;;
            fonts-noto-color-emoji) grep -q "Noto Color Emoji" <<<"$installed" ;;
            lib*) grep -qi "$(sed 's/-\?[0-9]$//' <<<"$package")\.so" <<<"$installed" ;;
            xvfb) command -v Xvfb >/dev/null ;;
            imagemagick) command -v import >/dev/null ;;
            *) command -v "$package" >/dev/null ;;
        esac || echo "$package"
    done 2>/dev/null
}

# Installs what is missing. Who refuses is asked only once; whatever else fails is named, and tried again the next time.
install_missing() {
    local lacking lists output error refused=artifacts/refused apt="env LC_ALL=C DEBIAN_FRONTEND=noninteractive apt-get -qq"
    lacking=$(missing "$@")
    [ -n "$lacking" ] || return 0
    command -v apt-get >/dev/null || refuse $lacking || return 1
    if [ "$(id -u)" != 0 ]; then
        grep -qvxFf <(cat $refused 2>/dev/null) <<<"$lacking" || refuse $lacking || return 1
        mkdir -p artifacts
        if ! LC_ALL=C sudo -v -p "Lexora needs some packages. To install them, type the password of %p: " 2>artifacts/sudo.log; then
            if grep -q "incorrect password attempts" artifacts/sudo.log; then
                echo "That isn't the password. The next start asks again." >&2
                return 1
            fi

            # Without sudo or a terminal, nobody was asked.
            ! { command -v sudo && : </dev/tty; } &>/dev/null || echo "$lacking" >>$refused
            refuse $lacking || return 1
        fi
        apt="sudo $apt"
    fi
    echo "Installing:" $lacking
    # Lists that can't be renewed may still do. Where there are none, apt knows no package, and why there are none is the error.
    # Each further try may take a silent host a minute.
    lists=$($apt -o Acquire::Retries=0 update 2>&1)
    output=$($apt -o Acquire::Retries=1 install -y $lacking 2>&1) && return 0
    error=$(grep -m 1 "^E: " <<<"$output" || tail -n 1 <<<"$output")
    [[ $error != *"Unable to locate"* && $error != *"no installation candidate"* ]] || error=$(grep -m 1 "^[EW]: " <<<"$lists" || echo "$error")
    echo "Some packages can't be installed: ${error#?: }" >&2
    echo "The next start tries again." >&2
    return 1
}

refuse() {
    if command -v apt-get >/dev/null; then
        echo "Some packages are missing. Somebody with the rights installs them with: apt-get install $*" >&2
    else
        echo "Some packages are missing. Debian calls them: $*" >&2
    fi
    return 1
}

# Builds, and says in one sentence what a new machine can lack for it.
build() {
    mkdir -p artifacts
    dotnet build "$@" -c Release --nologo -clp:ErrorsOnly >artifacts/build.log 2>&1 && return 0
    if grep -q "error NU1301" artifacts/build.log; then
        echo "The packages with which Lexora is built can't be fetched. Is there a network?" >&2
    elif grep -q "compatible .NET SDK was not found" artifacts/build.log; then
        echo "$no_sdk" >&2
    else
        cat artifacts/build.log >&2
    fi
    return 1
}

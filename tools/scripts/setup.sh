# Functions to install missing system packages and build the game. Sourced by ./play and ./check.

# Certificates and ICU for .NET, the fonts that the build copies, and the recorded instruments that play the game's sounds.
packages_for_build="ca-certificates libicu libfontconfig1 fonts-dosis fonts-noto-core fonts-noto-color-emoji fluidr3mono-gm-soundfont"
packages_for_window="libx11-6 libxext6 libxcursor1 libxi6 libxfixes3 libxrandr2 libxss1 libxkbcommon0"
packages_for_check="xvfb xdotool imagemagick libgl1 libgl1-mesa-dri clang
    aspell aspell-ar aspell-de aspell-en aspell-es aspell-fr aspell-hi unicode-cldr-core"

# The runtime identifier of this machine, which is part of the output path.
[ "$(uname -m)" = aarch64 ] && machine=linux-arm64 || machine=linux-x64

no_sdk="Lexora needs the .NET 10 SDK. Install it from https://dotnet.microsoft.com/download"

# Checks that the .NET SDK is installed and prints how to get it otherwise.
find_sdk() {
    local root
    command -v dotnet >/dev/null || { echo "$no_sdk" >&2; return 1; }

    # Built programs search for .NET only in the system folders, so set its location if it is elsewhere.
    root=$(dirname "$(readlink -f "$(command -v dotnet)")")
    [ -n "$DOTNET_ROOT" ] || [ ! -d "$root/shared" ] || export DOTNET_ROOT=$root
}

# Prints which of these packages are missing. On systems without dpkg, checks for the files that they contain.
missing() {
    local package installed
    if command -v dpkg-query >/dev/null; then
        # The name of the ICU package contains its version, which depends on the system.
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
            ca-certificates | libgl1-mesa-dri | fonts-dosis | fonts-noto-core | fluidr3mono-gm-soundfont) ;;
            libicu) grep -q "libicuuc\.so" <<<"$installed" ;;
            fonts-noto-color-emoji) grep -q "Noto Color Emoji" <<<"$installed" ;;
            lib*) grep -qi "$(sed 's/-\?[0-9]$//' <<<"$package")\.so" <<<"$installed" ;;
            xvfb) command -v Xvfb >/dev/null ;;
            aspell-*) aspell dicts 2>/dev/null | grep -qx "${package#aspell-}" ;;
            unicode-cldr-core) [ -d /usr/share/unicode/cldr/common ] ;;
            imagemagick) command -v import >/dev/null ;;
            *) command -v "$package" >/dev/null ;;
        esac || echo "$package"
    done 2>/dev/null
}

# Installs the missing packages. A user who cancels the password prompt is not asked again. Other errors are retried next time.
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
                echo "Wrong password. Start again to retry." >&2
                return 1
            fi

            # Remember the refusal only if the user could be asked, which needs sudo and a terminal.
            ! { command -v sudo && : </dev/tty; } &>/dev/null || echo "$lacking" >>$refused
            refuse $lacking || return 1
        fi
        apt="sudo $apt"
    fi
    echo "Installing:" $lacking
    # If updating the package lists fails, the existing lists may still be sufficient. If the packages are then unknown, report
    # the error of the update. Retries are limited, because each can take a minute if the server doesn't respond.
    lists=$($apt -o Acquire::Retries=0 update 2>&1)
    output=$($apt -o Acquire::Retries=1 install -y $lacking 2>&1) && return 0
    error=$(grep -m 1 "^E: " <<<"$output" || tail -n 1 <<<"$output")
    [[ $error != *"Unable to locate"* && $error != *"no installation candidate"* ]] || error=$(grep -m 1 "^[EW]: " <<<"$lists" || echo "$error")
    echo "Can't install some packages: ${error#?: }" >&2
    echo "Start again to retry." >&2
    return 1
}

# Prints how to install the missing packages manually.
refuse() {
    if command -v apt-get >/dev/null; then
        echo "Some packages are missing. Ask an administrator to run: apt-get install $*" >&2
    else
        echo "Some packages are missing. Their Debian names are: $*" >&2
    fi
    return 1
}

# Builds projects. Prints a short explanation for common setup problems, or else the build errors.
build() {
    mkdir -p artifacts
    dotnet build "$@" -c Release --nologo -clp:ErrorsOnly >artifacts/build.log 2>&1 && return 0
    if grep -q "error NU1301.*certificate" artifacts/build.log; then
        echo "Can't download the NuGet packages, because the server's certificate isn't trusted." >&2
        echo "Check the system's date and certificates. For details, see $PWD/artifacts/build.log" >&2
    elif grep -q "error NU1301" artifacts/build.log; then
        echo "Can't download the NuGet packages. Check the network connection." >&2
        echo "For details, see $PWD/artifacts/build.log" >&2
    elif grep -q "compatible .NET SDK was not found" artifacts/build.log; then
        echo "$no_sdk" >&2
    else
        cat artifacts/build.log >&2
    fi
    return 1
}

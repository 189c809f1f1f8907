# Functions for ./play, ./check and ./bench. They check the .NET SDK, install missing libraries, build, and provide a screen.

# The packages that the game needs. Names that depend on the version of the system are regular expressions.
debian_packages=(libgl1 libgl1-mesa-dri libx11-6 libxrandr2 libxcursor1 '^libasound2(t64)?$' '^libicu[0-9]+$' '^libssl3(t64)?$' ca-certificates procps)
# Without a screen, a virtual one is used.
[ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || debian_packages+=(xvfb xauth)
# On a desktop with Wayland and without an X server, the game also needs these packages. libdecor draws the window's title bar if the desktop doesn't.
[ -n "${DISPLAY:-}" ] || [ -z "${WAYLAND_DISPLAY:-}" ] ||
    debian_packages+=(libegl1 libwayland-client0 libwayland-cursor0 libwayland-egl1 libxkbcommon0 libdecor-0-0 libdecor-0-plugin-1-cairo)

# Prints a message to the error stream.
say() { echo "$*" >&2; }

# Checks that the .NET SDK is installed. On systems with Debian packages, installs the missing ones; on others, only lists missing libraries.
machine_ready() {
    local sdk found
    if ! sdk=$(dotnet --list-sdks 2>/dev/null | grep '^[1-9][0-9]\.' | tail -n 1); then
        found=$(command -v dotnet) && found=". If you have it, put its folder before $(dirname "$found") in the PATH"
        say "Install the .NET SDK 10 or newer first: https://dotnet.microsoft.com/download$found"
        exit 1
    fi
    # the built programs don't search for .NET in the PATH, but in DOTNET_ROOT; variables for a single kind of processor would come first
    sdk=${sdk#*[}
    export DOTNET_ROOT=${sdk%/sdk]}
    unset DOTNET_ROOT_X64 DOTNET_ROOT_ARM64
    export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_CLI_UI_LANGUAGE=en
    # some systems switch off the number formats of languages, which the game needs
    export DOTNET_SYSTEM_GLOBALIZATION_INVARIANT=0
    # a temporary folder that is gone would stop the build
    [ -w "${TMPDIR:-/tmp}" ] || unset TMPDIR
    command -v apt-cache >/dev/null || { libraries_ready; return 0; }
    local missing=()
    local installed
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' | sed -n 's/^installed //p')
    for package in "${debian_packages[@]}"; do
        grep -qxE -- "$package" <<<"$installed" || missing+=("$package")
    done
    [ ${#missing[@]} = 0 ] && return 0
    local root=() may_install=
    [ "$(id -u)" = 0 ] || root=(sudo -n)
    if "${root[@]}" true 2>/dev/null; then
        may_install=1
        "${root[@]}" apt-get update >/dev/null 2>&1 || true
    fi
    # Replaces the regular expressions with the names on this system. Packages that it doesn't have are left out, because they would stop the installation.
    missing=($(apt-cache pkgnames | grep -xE -- "$(IFS='|'; echo "${missing[*]}")" | sort)) || true
    # without package lists, the system knows only installed packages
    [ ${#missing[@]} = 0 ] && { libraries_ready; return 0; }
    if [ -n "$may_install" ]; then
        say "Installing ${missing[*]}"
        "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}" >/dev/null 2>&1 && return 0
    fi
    say "These packages are missing. To install them, run: sudo apt-get install ${missing[*]}"
}

# Prints the missing libraries on Linux systems without Debian packages. It installs nothing, because the packages have other names there.
libraries_ready() {
    [ "$(uname)" = Linux ] && command -v ldconfig >/dev/null || return 0
    local known missing=()
    known=$(ldconfig -p)
    for library in libGL.so.1 libicuuc.so; do
        [[ $known == *"$library"* ]] || missing+=("$library")
    done
    [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || command -v xvfb-run >/dev/null || missing+=(xvfb-run)
    [ ${#missing[@]} = 0 ] || say "These libraries or programs are missing. Please install the packages that contain them: ${missing[*]}"
}

# Returns whether the user may build the game. If not, says what to do: after a start with sudo, the files of the build or of NuGet can belong to root.
can_build() {
    local folder=$PWD nuget_config=~/.nuget/NuGet/NuGet.Config
    if [ -e "$nuget_config" ] && [ ! -r "$nuget_config" ]; then
        folder=~/.nuget
    elif [ -w . ] && [ -z "$(find . -type d -regex '.*/\(bin\|obj\)\(/.*\)?' ! -writable -print -quit 2>/dev/null)" ]; then
        return 0
    fi
    say "The game isn't built, because you can't use all files in $folder. To change that, run: sudo chown -R $(id -un) $(printf %q "$folder")"
    return 1
}

# Builds a project without the code analyzers. After the first build, a single process is used, because starting several would take longer.
build_quickly() {
    local at_once=
    if [ -e content/pictures/models/.drawn ]; then
        at_once=-m:1
    else
        say "Building the game first. This takes a few minutes, but only once."
    fi
    dotnet build "$1" -c Release -p:RunAnalyzers=false $at_once -v quiet -nologo
}

# Runs a command on the machine's screen or, where there is none, on a virtual one.
with_screen() {
    if [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || [ "$(uname)" != Linux ]; then
        "$@"
    elif command -v xvfb-run >/dev/null; then
        say "There is no screen, so a virtual one is used. ./play --picture FILE saves what the game shows."
        xvfb-run -a -s "-screen 0 1920x1080x24 -noreset" "$@"
    else
        "$@"
    fi
}

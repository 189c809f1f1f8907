# What the commands need of this machine: the .NET SDK, a screen, and the libraries that a window stands on.

debian_packages=(libgl1 libgl1-mesa-dri libx11-6 libxrandr2 libxinerama1 libxcursor1 libxi6 libasound2 libfontconfig1 xvfb xauth)

say() { echo "$*" >&2; }

machine_ready() {
    command -v dotnet >/dev/null || { say "Install the .NET 10 SDK first: https://dotnet.microsoft.com/download"; exit 1; }
    export DOTNET_CLI_TELEMETRY_OPTOUT=1 DOTNET_NOLOGO=1 DOTNET_CLI_UI_LANGUAGE=en
    command -v dpkg-query >/dev/null || return 0
    local missing=()
    for package in "${debian_packages[@]}"; do
        dpkg-query -W -f '${Status}' "$package" 2>/dev/null | grep -q 'ok installed' || missing+=("$package")
    done
    [ ${#missing[@]} = 0 ] && return 0
    local root=()
    [ "$(id -u)" = 0 ] || root=(sudo -n)
    if [ "$(id -u)" = 0 ] || sudo -n true 2>/dev/null; then
        say "Installing ${missing[*]}"
        { "${root[@]}" apt-get update && "${root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -y --no-install-recommends "${missing[@]}"; } >/dev/null 2>&1 && return 0
    fi
    say "These packages are missing and could not be installed: ${missing[*]}"
}

# Runs a command on the machine's screen or, where there is none, on a virtual one.
with_screen() {
    if [ -n "${DISPLAY:-}${WAYLAND_DISPLAY:-}" ] || [ "$(uname)" != Linux ]; then
        "$@"
    elif command -v xvfb-run >/dev/null; then
        say "There is no screen here: using a virtual one."
        xvfb-run -a -s "-screen 0 1920x1080x24 -noreset" "$@"
    else
        "$@"
    fi
}

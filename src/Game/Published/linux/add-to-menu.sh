#!/bin/sh
# Puts Lexora into this user's menu and lets it open its links. With --remove all that goes, and so do its reminders.
here=$(cd "$(dirname "$0")" && pwd)
id=com.orrerygames.lexora
menu=${XDG_DATA_HOME:-$HOME/.local/share}/applications
settings=${XDG_CONFIG_HOME:-$HOME/.config}

forget() {
    rm -f "$menu/$id.desktop" "$menu/$id"
    [ ! -f "$settings/mimeapps.list" ] || sed -i "\|^x-scheme-handler/$id=|d" "$settings/mimeapps.list"
}

needs_quotes() {
    case $1 in *[!A-Za-z0-9/._+-]*) ;; *) return 1 ;; esac
}

if [ "$1" = --remove ]; then
    forget
    for timer in "$settings"/systemd/user/lexora-*.timer; do
        [ -f "$timer" ] || continue
        systemctl --user disable --quiet --now "$(basename "$timer")"
        systemctl --user stop "$(basename "$timer" .timer).service"
        rm -f "$timer" "${timer%.timer}.service"
    done
    echo "Lexora has left the menu. Your progress stays."
else
    forget
    mkdir -p "$menu"
    program=$here/Lexora

    # Where xdg-open works alone, it takes quotes for a part of the name: a link leads to the game by a name that needs none.
    if needs_quotes "$program"; then
        ln -s "$program" "$menu/$id"
        program=$menu/$id
    fi
    opens=", and opens its links"
    if needs_quotes "$program"; then
        program="\"$(printf %s "$program" | sed 's/[\\"`$]/\\\\&/g; s/%/%%/g')\""
        opens=""
    fi
    cat >"$menu/$id.desktop" <<END
[Desktop Entry]
Type=Application
Name=Lexora
Comment=Find the words that belong together
Exec=$program %u
Icon=$here/game/content/icon.png
Categories=Game;LogicGame;
MimeType=x-scheme-handler/$id;
StartupWMClass=$id
END
    xdg-mime default "$id.desktop" "x-scheme-handler/$id" 2>/dev/null
    if [ "$(xdg-mime query default "x-scheme-handler/$id" 2>/dev/null)" = "$id.desktop" ]; then
        echo "Lexora is in the menu$opens."
    else
        echo "Lexora is in the menu. Its links open nothing here: that takes the package xdg-utils."
    fi
fi
command -v update-desktop-database >/dev/null && update-desktop-database -q "$menu"
exit 0

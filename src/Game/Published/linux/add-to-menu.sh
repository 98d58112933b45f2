#!/bin/sh
# Adds Lexora to this user's menu and registers it for its links. --remove undoes this and cancels its reminders.
here=$(cd "$(dirname "$0")" && pwd)
id=com.orrerygames.lexora
menu=${XDG_DATA_HOME:-$HOME/.local/share}/applications
settings=${XDG_CONFIG_HOME:-$HOME/.config}

remove_from_menu() {
    rm -f "$menu/$id.desktop" "$menu/$id"
    [ ! -f "$settings/mimeapps.list" ] || sed -i "\|^x-scheme-handler/$id=|d" "$settings/mimeapps.list"
}

needs_quotes() {
    case $1 in *[!A-Za-z0-9/._+-]*) ;; *) return 1 ;; esac
}

if [ "$1" = --remove ]; then
    remove_from_menu
    for timer in "$settings"/systemd/user/lexora-*.timer; do
        [ -f "$timer" ] || continue
        systemctl --user disable --quiet --now "$(basename "$timer")"
        systemctl --user stop "$(basename "$timer" .timer).service"
        rm -f "$timer" "${timer%.timer}.service"
    done
    echo "Lexora was removed from the menu. Your progress is kept."
else
    remove_from_menu
    mkdir -p "$menu"
    program=$here/Lexora

    # Without a desktop environment, xdg-open treats quotes as a part of the path. Use a symbolic link whose path needs none.
    if needs_quotes "$program"; then
        ln -s "$program" "$menu/$id"
        program=$menu/$id
    fi
    links_message=", and opens its links"
    if needs_quotes "$program"; then
        program="\"$(printf %s "$program" | sed 's/[\\"`$]/\\\\&/g; s/%/%%/g')\""
        links_message=""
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
        echo "Lexora is now in the menu$links_message."
    else
        echo "Lexora is now in the menu. To let it open its links, install the package xdg-utils and run this again."
    fi
fi
command -v update-desktop-database >/dev/null && update-desktop-database -q "$menu"
exit 0

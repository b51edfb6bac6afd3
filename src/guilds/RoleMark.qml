import QtQuick
import Kit

// What somebody is in his guild.
Ribbon {
    property int rank: 2        // as `GuildMemberRole`
    color: [Theme.gold, Theme.sky, Theme.slate][rank]
    scale: 0.8
    transformOrigin: Item.Left
}

import QtQuick
import Kit

// One quest of the guild: what there is to do, how far all are, and what it brings to whoever claims it.
TaskRow {
    property var quest              // a `GuildQuestEntry`
    picture: quest?.picture ?? ""; title: quest?.title ?? ""; text: quest?.text ?? ""; kind: quest?.kind ?? ""
    reached: quest?.reached ?? 0; target: quest?.target ?? 1; rewards: quest?.rewards ?? []
    done: !!quest?.isClaimed; ready: !!quest?.canClaim; claimText: qsTr("Claim")
    waitText: qsTr("In progress")
}

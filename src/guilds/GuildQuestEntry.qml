import QtQuick
import Kit

// A guild quest: the task, the progress of all members, and the rewards.
TaskRow {
    property var quest              // a `GuildQuestEntry`
    picture: quest?.picture ?? ""; title: quest?.title ?? ""; text: quest?.text ?? ""; kind: quest?.kind ?? ""
    reached: quest?.reached ?? 0; target: quest?.target ?? 1; rewards: quest?.rewards ?? []
    done: !!quest?.isClaimed; ready: !!quest?.canClaim; claimText: qsTr("Claim")
    waitText: qsTr("In progress")
}

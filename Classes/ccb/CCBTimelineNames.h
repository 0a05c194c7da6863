#pragma once

// Timelines that every screen's layout has.
inline constexpr char CCB_TIMELINE_SCENEIN[] = "SceneIn";
inline constexpr char CCB_TIMELINE_SCENEIDLE[] = "SceneIdle";
inline constexpr char CCB_TIMELINE_SCENEOUT[] = "SceneOut";
inline constexpr char CCB_TIMELINE_SCENEOUTQUEST[] = "SceneOutQuest";

// Of the screens that the quest map leads to, and of those that show a card's status.
inline constexpr char CCB_TIMELINE_SCENEINQUEST[] = "SceneInQuest";
inline constexpr char CCB_TIMELINE_SCENETOSTATUS[] = "SceneToStatus";
inline constexpr char CCB_TIMELINE_SCENEFROMSTATUS[] = "SceneFromStatus";

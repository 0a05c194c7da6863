#pragma once

// Timelines that every screen's layout has.
inline constexpr char CCB_TIMELINE_SCENEIN[] = "SceneIn";
inline constexpr char CCB_TIMELINE_SCENEIDLE[] = "SceneIdle";
inline constexpr char CCB_TIMELINE_SCENEOUT[] = "SceneOut";
inline constexpr char CCB_TIMELINE_SCENEOUTQUEST[] = "SceneOutQuest";

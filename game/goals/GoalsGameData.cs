namespace Vantor;

/// <summary>Adds names to <see cref="GameData"/> for the player's missions and tasks, and for their settings.</summary>
public static class GoalsGameData
{
    extension(GameData)
    {
        /// <summary>The player's current mission and its progress.</summary>
        public static PlayerMissionData PlayerMission => GameData.Player.playerMission;

        /// <summary>The player's tasks for the season and for the day. The daily tasks on the notice board are in <c>PlayerDailyTasks</c>.</summary>
        public static PlayerTaskData PlayerTasks => GameData.Player.playerTasks;

        /// <summary>The player's daily tasks, and the points that the player has got for them.</summary>
        public static PlayerDailyTasksData PlayerDailyTasks => GameData.Player.playerDailyTasks;

        /// <summary>The tasks that unlock Big 5 auctions.</summary>
        public static PlayerAuctionsBigTasksData PlayerBigTasks => GameData.Player.playerAuctionsBigTasks;

        public static SettingsTaskData TaskSettings => GameData.Get<SettingsTaskScriptable>().Data;

        public static SettingsDailyTasksData DailyTaskSettings => GameData.Get<SettingsDailyTasksScriptable>().Data;

        /// <summary>The state of the notice board that other pages read or change.</summary>
        public static RuntimeHubTasksData NoticeBoard => GameData.Get<RuntimeHubTasksScriptable>().Data;
    }
}

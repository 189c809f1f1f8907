namespace Vantor.Events;

public record OnAddNewTask(TaskItem[] newTasks) : GameEvent;

/// <summary>A task with its configuration.</summary>
public record TaskItem(TaskConfigType taskConfigType, TaskSaveData taskSaveData, TaskConfigData taskConfigData);

public record OnAddNewDailyTasks(DailyTaskSaveData[] newDailyTasks) : GameEvent;

public record OnCompleteTask(TaskConfigType taskConfigType, TaskSaveData completedTask, TaskConfigData taskConfigData) : GameEvent;

public record OnCompleteDailyTask(DailyTaskSaveData completedTask) : GameEvent;

public record OnUpdateTasks : GameEvent;

public record OnUpdateDailyTasks : GameEvent;

public record OnBigTaskAdvanceOrder(string pinId, AuctionBigTasksData auctionBigTasksData) : GameEvent;

public record OnBigTaskCompleted(string pinId, string bigTaskId, BigTaskData bigTaskData) : GameEvent;

public record OnBigTaskCollected(string pinId, string bigTaskId) : GameEvent;

public record OnBigTasksChange : GameEvent;

public record OnMissionStarted(int chapterOrder, int missionOrder) : GameEvent;

public record OnMissionCollected(int chapterOrder, int missionOrder, TimeSpan timeToComplete) : GameEvent;

public record OnPlayerMissionChange(PlayerMissionData playerMissionData) : GameEvent;

/// <summary>Sent before the season pass takes over the new values from the server.</summary>
public record WillUpdateSeasonPass(PlayerSeasonPassData oldSeasonPass, PlayerSeasonPassData newSeasonPass) : GameEvent;

/// <summary>Sent when the season pass was updated. The flags say what has changed.</summary>
public record OnUpdateSeasonPass(bool changeId, bool changePoints, bool changePremium, bool changeSeasonStatus) : GameEvent;

public record OnUnlockSeasonPassMilestones(SeasonPassData seasonPassData, List<SeasonPassMilestone> unlockedMilestones) : GameEvent;

public record OnSeasonPassPremiumBought : GameEvent;

namespace Vantor;

/// <summary>Data of a toast notification about the progress of a mission.</summary>
/// <param name="mission">The mission with its new progress.</param>
public class MissionsToastNotificationData(PlayerMissionData mission, int previousProgress) : ToastNotificationData(ToastNotificationType.MISSIONS)
{
    public readonly PlayerMissionData mission = mission;
    public readonly int previousProgress = previousProgress;

    public override string subject => mission.GetPlayerMissionID();
}

/// <summary>Data of a toast notification about the progress of a task for the day or for the season.</summary>
/// <param name="task">The task with its new progress.</param>
public class TasksToastNotificationData(TaskConfigType taskConfigType, TaskSaveData task, int previousProgress)
    : ToastNotificationData(taskConfigType == TaskConfigType.SEASON ? ToastNotificationType.SEASON_TASKS : ToastNotificationType.TASKS)
{
    public readonly TaskConfigType taskConfigType = taskConfigType;
    public readonly TaskSaveData task = task;
    public readonly int previousProgress = previousProgress;

    public override string subject => task.id;
}

/// <summary>Data of a toast notification about the progress of a daily task.</summary>
/// <param name="task">The task with its new progress.</param>
public class DailyTaskToastNotificationData(DailyTaskSaveData task, int previousProgress) : ToastNotificationData(ToastNotificationType.DAILY_TASKS)
{
    public readonly DailyTaskSaveData task = task;
    public readonly int previousProgress = previousProgress;

    public override string subject => task.id;
}

/// <summary>Data of a toast notification about the progress of a task that unlocks a Big 5 auction.</summary>
/// <param name="bigTasksId">The ID of the set to which the task belongs. All tasks of a set unlock the same auction.</param>
/// <param name="task">The task with its new progress.</param>
public class BigTasksToastNotificationData(string bigTasksId, BigTaskData task, int previousProgress) : ToastNotificationData(ToastNotificationType.BIG_TASKS)
{
    public readonly string bigTasksId = bigTasksId;
    public readonly BigTaskData task = task;
    public readonly int previousProgress = previousProgress;

    public override string subject => task.id;
}

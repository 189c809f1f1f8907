using Vantor.DailyTasks;

namespace Vantor.RuntimeData;

/// <summary>Extension methods for the player's daily tasks.</summary>
public static class PlayerDailyTasksExtensions
{
    /// <summary>Key of the tasks that were last announced on this device.</summary>
    const string KEY_PREFS_LAST_DAILY_TASKS = "last_daily_tasks";

    extension(DailyTaskSaveData task)
    {
        /// <summary>True until the player has seen the task.</summary>
        public bool IsNew() => NotificationHelper.CheckNotificationIsNew(task.id, DailyTaskSaveData.KEY_PREFS_NEW_DAILY_TASKS_NOTIFICATION, addIfNew: false);
    }

    extension(PlayerDailyTasksData record)
    {
        /// <summary>Creates the tasks in their order. A task that can't be created is reported and left out.</summary>
        public List<DailyTaskBase> CreateDailyTasks()
        {
            var tasks = new List<DailyTaskBase>();
            foreach (var task in record.tasks.OrderBy(static task => task.order))
                GoalErrorHandler.RunAndReport(task.dailyTaskConfigId, () => tasks.Add(DailyTasksFactory.CreateDailyTaskBase(task)));
            return tasks;
        }

        /// <summary>Announces the tasks that the received record contains and this one doesn't.</summary>
        public void CheckChanges(PlayerDailyTasksData received)
        {
            DailyTaskSaveData[] added = [.. received.tasks.Where(task => !record.tasks.Exists(known => known.id == task.id))];
            if (added.Length == 0)
                return;
            Send(new OnAddNewDailyTasks(added));
            PlayerPrefs.SetObject(KEY_PREFS_LAST_DAILY_TASKS, received);
        }

        /// <summary>Announces tasks that are new since the last run of the game.</summary>
        public void CheckHasNewTasks() => PlayerPrefs.GetObject<PlayerDailyTasksData>(KEY_PREFS_LAST_DAILY_TASKS, new()).CheckChanges(record);

        /// <summary>Copies changed tasks to this record, and shows a toast notification for each one with new progress.</summary>
        public void UpdateValues(IEnumerable<DailyTaskSaveData> changed)
        {
            foreach (var task in changed)
                if (record.tasks.FindIndex(held => held.id == task.id) is >= 0 and var place)
                {
                    if (record.tasks[place].progress != task.progress)
                        Send(new TriggerToastNotification(new DailyTaskToastNotificationData(task, record.tasks[place].progress)));
                    record.tasks[place] = task;
                }
                else
                    record.tasks.Add(task);
        }

        public void MarkTheNewDailyTasks()
        {
            NotificationHelper.MarkShown(record.tasks.Select(static task => task.id), DailyTaskSaveData.KEY_PREFS_NEW_DAILY_TASKS_NOTIFICATION);
            Send(new OnUpdateDailyTasks());
        }

        public async Task<bool> CollectDailyTask(string taskId) =>
            Tell(record.tasks.FindAll(task => task.id == taskId), (await GoalRequests.PostCollectDailyTask(taskId)).isSuccess);

        public async Task<bool> CollectAllDailyTasks() =>
            Tell(record.tasks.FindAll(static task => task.IsCompleted()), (await GoalRequests.PostCollectAllDailyTasks()).isSuccess);

        public async Task<bool> CollectDailyTaskBox(int tier) => (await GoalRequests.PostCollectDailyTaskBox(tier)).isSuccess;
    }

    static bool Tell(List<DailyTaskSaveData> collected, bool isSuccess)
    {
        if (isSuccess)
            collected.ForEach(static task => Send(new OnCompleteDailyTask(task)));
        return isSuccess;
    }
}

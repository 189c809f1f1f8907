using Vantor.DailyTasks;

namespace Vantor.RuntimeData;

/// <summary>Extension methods that load, compare and collect the player's daily tasks.</summary>
public static class PlayerDailyTasksExtensions
{
    /// <summary>Preference key for a copy of the daily tasks. At the start of the game, the comparison with this copy shows which tasks are new.</summary>
    const string KEY_PREFS_LAST_DAILY_TASKS = "last_daily_tasks";

    extension(DailyTaskSaveData task)
    {
        /// <summary>Returns whether the player hasn't seen the task yet.</summary>
        public bool IsNew() => NotificationHelper.CheckNotificationIsNew(task.id, DailyTaskSaveData.KEY_PREFS_NEW_DAILY_TASKS_NOTIFICATION, addIfNew: false);
    }

    extension(PlayerDailyTasksData record)
    {
        /// <summary>Creates an object for each daily task, in their order. Reports tasks that can't be created and leaves them out.</summary>
        public List<DailyTaskBase> CreateDailyTasks()
        {
            var tasks = new List<DailyTaskBase>();
            foreach (var task in record.tasks.OrderBy(static task => task.order))
                GoalErrorHandler.RunAndReportErrors(task.dailyTaskConfigId, () => tasks.Add(DailyTasksFactory.CreateDailyTaskBase(task)));
            return tasks;
        }

        /// <summary>Sends an event with the daily tasks that the server's record contains, but this record doesn't.</summary>
        public void CheckChanges(PlayerDailyTasksData received)
        {
            DailyTaskSaveData[] added = [.. received.tasks.Where(task => !record.tasks.Exists(current => current.id == task.id))];
            if (added.Length == 0)
                return;

            Send(new OnAddNewDailyTasks(added));

            // at its next start, the game compares the player's tasks with this copy
            PlayerPrefs.SetObject(KEY_PREFS_LAST_DAILY_TASKS, received);
        }

        /// <summary>Sends an event about tasks that were added since the game was last running.</summary>
        public void CheckHasNewTasks() => PlayerPrefs.GetObject<PlayerDailyTasksData>(KEY_PREFS_LAST_DAILY_TASKS, new()).CheckChanges(record);

        /// <summary>Copies changed tasks to this record. Shows a toast notification for each task whose progress has changed.</summary>
        public void UpdateValues(IEnumerable<DailyTaskSaveData> changed)
        {
            foreach (var task in changed)
            {
                var index = record.tasks.FindIndex(current => current.id == task.id);
                if (index < 0)
                {
                    record.tasks.Add(task);
                    continue;
                }

                var previousProgress = record.tasks[index].progress;
                if (previousProgress != task.progress)
                    Send(new TriggerToastNotification(new DailyTaskToastNotificationData(task, previousProgress)));
                record.tasks[index] = task;
            }
        }

        /// <summary>Marks all daily tasks as seen, so that they are no longer shown as new.</summary>
        public void MarkTheNewDailyTasks()
        {
            NotificationHelper.SaveSeenIds(record.tasks.Select(static task => task.id), DailyTaskSaveData.KEY_PREFS_NEW_DAILY_TASKS_NOTIFICATION);
            Send(new OnUpdateDailyTasks());
        }

        /// <summary>Collects the reward of a completed task, and returns whether this was successful.</summary>
        public async Task<bool> CollectDailyTask(string taskId)
        {
            // finds the task before the request, because the response replaces it
            var collectedTasks = record.tasks.FindAll(task => task.id == taskId);
            var result = await GoalRequests.PostCollectDailyTask(taskId);
            if (result.isSuccess)
                SendCompletionEvents(collectedTasks);
            return result.isSuccess;
        }

        /// <summary>Collects the rewards of all completed tasks, and returns whether this was successful.</summary>
        public async Task<bool> CollectAllDailyTasks()
        {
            // finds the tasks before the request, because the response replaces them
            var completedTasks = record.tasks.FindAll(static task => task.IsCompleted());
            var result = await GoalRequests.PostCollectAllDailyTasks();
            if (result.isSuccess)
                SendCompletionEvents(completedTasks);
            return result.isSuccess;
        }

        /// <summary>Opens a mystery box that the player has earned with the points of daily tasks, and returns whether this was successful.</summary>
        public async Task<bool> CollectDailyTaskBox(int tier)
        {
            var result = await GoalRequests.PostCollectDailyTaskBox(tier);
            return result.isSuccess;
        }
    }

    static void SendCompletionEvents(List<DailyTaskSaveData> collectedTasks)
    {
        foreach (var task in collectedTasks)
            Send(new OnCompleteDailyTask(task));
    }
}

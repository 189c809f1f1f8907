namespace Vantor.RuntimeData;

/// <summary>Extension methods that compare, complete and replace the player's tasks.</summary>
public static class PlayerTaskExtensions
{
    static TaskConfigData? GetConfig(TaskSaveData task) => GameData.TaskSettings.FindTaskConfig(task.taskConfigId);

    /// <summary>Stores the player's tasks. At its next start, the game reports only tasks that aren't among them.</summary>
    static void StoreKnownTasks(PlayerTaskData record) => PlayerPrefs.SetObject(PlayerTaskData.LAST_SAVED_TASKS_KEY, record);

    /// <summary>Replaces a task in the list of its scope. The tasks of the day and those of the season are in separate lists.</summary>
    static void ReplaceInList(PlayerTaskData record, TaskConfigType scope, TaskSaveData oldTask, TaskSaveData newTask)
    {
        var tasksOfSameScope = record.GetTasksDataByType(scope).tasks;
        tasksOfSameScope[tasksOfSameScope.IndexOf(oldTask)] = newTask;
    }

    extension(TaskSaveData task)
    {
        /// <summary>Returns whether the player hasn't seen the task yet.</summary>
        public bool IsNew() => NotificationHelper.CheckNotificationIsNew(task.id, TaskSaveData.KEY_PREFS_NEW_TASKS_NOTIFICATION, addIfNew: false);
    }

    extension(PlayerTaskData record)
    {
        public void MarkAllTasksAsSeen() =>
            NotificationHelper.SaveSeenIds(record.GetAllTasks().Select(static task => task.id), TaskSaveData.KEY_PREFS_NEW_TASKS_NOTIFICATION);

        /// <summary>Sends an event with the tasks that the server's record contains, but this record doesn't.</summary>
        public void CheckChanges(PlayerTaskData received)
        {
            TaskItem[] newTasks = [.. FindNewTasks(TaskConfigType.DAILY), .. FindNewTasks(TaskConfigType.SEASON)];
            if (newTasks.Length == 0)
                return;

            Send(new OnAddNewTask(newTasks));
            StoreKnownTasks(received);

            IEnumerable<TaskItem> FindNewTasks(TaskConfigType scope)
            {
                var knownTasks = record.GetTasksDataByType(scope).tasks;
                return received.GetTasksDataByType(scope).tasks
                    .Where(task => !knownTasks.Exists(known => known.id == task.id))
                    .Select(task => new TaskItem(scope, task, GetConfig(task)!));
            }
        }

        /// <summary>Sends an event about tasks that were added since the game was last running.</summary>
        public void CheckHasNewTasks() => PlayerPrefs.GetObject<PlayerTaskData>(PlayerTaskData.LAST_SAVED_TASKS_KEY, new()).CheckChanges(record);

        /// <summary>Copies changed tasks to this record. Shows a toast notification for each task whose progress has changed.</summary>
        public void UpdateTask(IEnumerable<TaskSaveData> changedTasks)
        {
            foreach (var newTask in changedTasks)
            {
                var (scope, oldTask) = record.GetTaskById(newTask.id);
                if (oldTask is null)
                {
                    Log.Exception(new InvalidOperationException($"This task id {newTask.id} does not exist"));
                    continue;
                }

                if (oldTask.progress != newTask.progress)
                    Send(new TriggerToastNotification(new TasksToastNotificationData(scope, newTask, oldTask.progress)));

                ReplaceInList(record, scope, oldTask, newTask);
            }
        }

        /// <summary>Collects the reward of a completed task, and returns whether this was successful.</summary>
        public async Task<bool> CompleteTask(TaskConfigType scope, TaskSaveData task)
        {
            var result = await GoalRequests.CompleteTask(task.id);
            if (result.isSuccess)
                Send(new OnCompleteTask(scope, task, GetConfig(task)!));
            return result.isSuccess;
        }

        /// <summary>Replaces a task with a new one. The player pays for this.</summary>
        public async Task ReplaceTask(string taskId)
        {
            var result = await GoalRequests.ReplaceTask(taskId);
            if (!result.TryGetResponse(out var response) || response.newTask is null)
                return;

            // the response can have replaced the record on which this method was called
            var latestRecord = GameData.PlayerTasks;
            var newTask = response.newTask;
            var (scope, oldTask) = latestRecord.GetTaskById(taskId);

            // does nothing if the old task has expired during the request, or if the server has returned the same task again
            if (oldTask is null || oldTask.id == newTask.id)
                return;

            ReplaceInList(latestRecord, scope, oldTask, newTask);
            Send(new OnAddNewTask([new(scope, newTask, GetConfig(newTask)!)]));
            StoreKnownTasks(latestRecord);
        }
    }
}

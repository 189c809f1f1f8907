namespace Vantor.RuntimeData;

/// <summary>Extension methods that compare, complete and replace the player's tasks.</summary>
public static class PlayerTaskExtensions
{
    static TaskConfigData? GetConfig(TaskSaveData task) => GameData.Get<SettingsTaskScriptable>().Data.GetTaskConfigDataById(task.taskConfigId);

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
            TaskItem[] added = [.. from scope in (TaskConfigType[])[TaskConfigType.DAILY, TaskConfigType.SEASON]
                                   from task in received.GetTasksDataByType(scope).tasks
                                   where !record.GetTasksDataByType(scope).tasks.Exists(current => current.id == task.id)
                                   select new TaskItem(scope, task, GetConfig(task)!)];
            if (added.Length == 0)
                return;

            Send(new OnAddNewTask(added));
            PlayerPrefs.SetObject(PlayerTaskData.LAST_SAVED_TASKS_KEY, received);
        }

        /// <summary>Sends an event about tasks that were added since the game was last running.</summary>
        public void CheckHasNewTasks() => PlayerPrefs.GetObject<PlayerTaskData>(PlayerTaskData.LAST_SAVED_TASKS_KEY, new()).CheckChanges(record);

        /// <summary>Copies changed tasks to this record. Shows a toast notification for each task whose progress has changed.</summary>
        public void UpdateTask(IEnumerable<TaskSaveData> changed)
        {
            foreach (var task in changed)
            {
                var (scope, current) = record.GetTaskById(task.id);
                if (current is null)
                {
                    Log.Exception(new InvalidOperationException($"This task id {task.id} does not exist"));
                    continue;
                }

                if (current.progress != task.progress)
                    Send(new TriggerToastNotification(new TasksToastNotificationData(scope, task, current.progress)));
                var tasks = record.GetTasksDataByType(scope).tasks;
                tasks[tasks.IndexOf(current)] = task;
            }
        }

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
            if (!result.isSuccess || result.Result?.newTask is not { } task)
                return;

            var latestRecord = GameData.Get<RuntimePlayerTasksScriptable>().Data;
            var (scope, oldTask) = latestRecord.GetTaskById(taskId);

            // does nothing if the old task has expired during the request, or if the server has returned the same task again
            if (oldTask is null || oldTask.id == task.id)
                return;

            var tasks = latestRecord.GetTasksDataByType(scope).tasks;
            tasks[tasks.IndexOf(oldTask)] = task;
            Send(new OnAddNewTask([new(scope, task, GetConfig(task)!)]));
            PlayerPrefs.SetObject(PlayerTaskData.LAST_SAVED_TASKS_KEY, latestRecord);
        }
    }
}

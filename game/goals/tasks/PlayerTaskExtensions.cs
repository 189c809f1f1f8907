namespace Vantor.RuntimeData;

/// <summary>Extension methods for the player's tasks.</summary>
public static class PlayerTaskExtensions
{
    static TaskConfigData? GetConfig(TaskSaveData task) => DataContainers.Get<SettingsTaskScriptable>().Data.GetTaskConfigDataById(task.taskConfigId);

    extension(TaskSaveData task)
    {
        /// <summary>True until the player has seen the task.</summary>
        public bool IsNew() => NotificationHelper.CheckNotificationIsNew(task.id, TaskSaveData.KEY_PREFS_NEW_TASKS_NOTIFICATION, addIfNew: false);
    }

    extension(PlayerTaskData record)
    {
        public void MarkAllSeen() =>
            NotificationHelper.MarkShown(record.GetAllTasks().Select(static task => task.id), TaskSaveData.KEY_PREFS_NEW_TASKS_NOTIFICATION);

        /// <summary>Announces the tasks that the received record contains and this one doesn't.</summary>
        public void CheckChanges(PlayerTaskData received)
        {
            TaskItem[] added = [.. from scope in (TaskConfigType[])[TaskConfigType.DAILY, TaskConfigType.SEASON]
                                   from task in received.GetTasksDataByType(scope).tasks
                                   where !record.GetTasksDataByType(scope).tasks.Exists(known => known.id == task.id)
                                   select new TaskItem(scope, task, GetConfig(task)!)];
            if (added.Length == 0)
                return;
            Send(new OnAddNewTask(added));
            PlayerPrefs.SetObject(PlayerTaskData.LAST_SAVED_TASKS_KEY, received);
        }

        /// <summary>Announces tasks that are new since the last run of the game.</summary>
        public void CheckHasNewTasks() => PlayerPrefs.GetObject<PlayerTaskData>(PlayerTaskData.LAST_SAVED_TASKS_KEY, new()).CheckChanges(record);

        /// <summary>Copies changed tasks to this record, and shows a toast notification for each one with new progress.</summary>
        public void UpdateTask(IEnumerable<TaskSaveData> changed)
        {
            foreach (var task in changed)
            {
                var (scope, held) = record.GetTaskById(task.id);
                if (held is null)
                {
                    Log.Exception(new InvalidOperationException($"This task id {task.id} does not exist"));
                    continue;
                }
                if (held.progress != task.progress)
                    Send(new TriggerToastNotification(new TasksToastNotificationData(scope, task, held.progress)));
                var tasks = record.GetTasksDataByType(scope).tasks;
                tasks[tasks.IndexOf(held)] = task;
            }
        }

        public async Task<bool> CompleteTask(TaskConfigType scope, TaskSaveData task)
        {
            var result = await GoalRequests.CompleteTask(task.id);
            if (result.isSuccess)
                Send(new OnCompleteTask(scope, task, GetConfig(task)!));
            return result.isSuccess;
        }

        /// <summary>Pays for replacing a task, and puts the new task in its place.</summary>
        public async Task ReplaceTask(string taskId)
        {
            var result = await GoalRequests.ReplaceTask(taskId);
            if (!result.isSuccess || result.Result?.newTask is not { } task)
                return;
            var now = DataContainers.Get<RuntimePlayerTasksScriptable>().Data;
            var (scope, old) = now.GetTaskById(taskId);
            // the old task may have expired during the request
            if (old is null || old.id == task.id)
                return;
            var tasks = now.GetTasksDataByType(scope).tasks;
            tasks[tasks.IndexOf(old)] = task;
            Send(new OnAddNewTask([new(scope, task, GetConfig(task)!)]));
            PlayerPrefs.SetObject(PlayerTaskData.LAST_SAVED_TASKS_KEY, now);
        }
    }
}

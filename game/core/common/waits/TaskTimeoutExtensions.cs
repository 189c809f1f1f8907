namespace Vantor.Utils;

public static class TaskTimeoutExtensions
{
    /// <summary>Waits for a task, but not longer than some seconds. If the task fails, the error is logged and the wait ends.</summary>
    public static async Task WithTimeout(this Task task, float seconds)
    {
        var firstCompleted = await Task.WhenAny(task, Wait.Seconds(seconds));
        if (firstCompleted == task && task.Exception is { } failure)
            VtrLogger.LogException(failure.Message, failure);
    }
}

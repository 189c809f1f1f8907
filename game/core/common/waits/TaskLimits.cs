namespace Vantor.Utils;

public static class TaskLimits
{
    /// <summary>Ends with a task or after some seconds, whichever comes first. A task that fails has ended too.</summary>
    public static async Task OrAfter(this Task task, float seconds)
    {
        if (await Task.WhenAny(task, Wait.Seconds(seconds)) == task && task.Exception is { } failure)
            VtrLogger.LogException(failure.Message, failure);
    }
}

namespace Vantor.Extensions;

/// <summary>Waits until every task has ended, well or with a failure. One that was abandoned keeps it waiting.</summary>
public sealed class WaitForTasks(params Task[] tasks) : IWait
{
    public bool KeepWaiting => !Array.TrueForAll(tasks, static task => task.IsCompletedSuccessfully || task.IsFaulted);
}

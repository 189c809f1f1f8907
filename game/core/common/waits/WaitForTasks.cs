namespace Vantor.Extensions;

/// <summary>Waits until all tasks have succeeded or failed. A cancelled task never ends the wait.</summary>
public sealed class WaitForTasks(params Task[] tasks) : IWaitCondition
{
    public bool ShouldKeepWaiting => !Array.TrueForAll(tasks, static task => task.IsCompletedSuccessfully || task.IsFaulted);
}

namespace Vantor.Utils;

/// <summary>Waits for the next event of a class, in a task or a coroutine.
/// Create it before the action that causes the event, because it doesn't receive earlier events.</summary>
public sealed class WaitForEvent<T> : IEventWait where T : GameEvent
{
    readonly TaskCompletionSource<T> taskCompletionSource = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public WaitForEvent() => EventManager.Instance.AddListenerOnce<T>(OnEvent);

    /// <summary>The received event, or null while waiting.</summary>
    public T? gameEvent { get; private set; }

    public bool eventOccurred { get; private set; }
    public bool keepWaiting => !eventOccurred;
    public Task<T> Task => taskCompletionSource.Task;

    bool IWaitCondition.ShouldKeepWaiting => keepWaiting;

    void OnEvent(T received)
    {
        gameEvent = received;
        eventOccurred = true;
        taskCompletionSource.TrySetResult(received);
    }

    /// <summary>Stops waiting for the event. The task is then never completed.</summary>
    public void Cancel() => EventManager.InstanceOrNull?.RemoveListener<T>(OnEvent);
}

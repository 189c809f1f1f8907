namespace Vantor.Utils;

/// <summary>The next event of a class, to be awaited by a task or a routine. It counts from its creation:
/// make it before starting what will send the event.</summary>
public sealed class WaitForEvent<T> : IEventWait where T : GameEvent
{
    readonly TaskCompletionSource<T> taskCompletionSource = new(TaskCreationOptions.RunContinuationsAsynchronously);

    public WaitForEvent() => EventManager.Instance.AddListenerOnce<T>(OnEvent);

    /// <summary>The event, once it came.</summary>
    public T? gameEvent { get; private set; }

    public bool eventOccurred { get; private set; }
    public bool keepWaiting => !eventOccurred;
    public Task<T> Task => taskCompletionSource.Task;

    bool IWait.KeepWaiting => keepWaiting;

    void OnEvent(T received)
    {
        gameEvent = received;
        eventOccurred = true;
        taskCompletionSource.TrySetResult(received);
    }

    /// <summary>Stops listening; the task is never completed.</summary>
    public void Cancel() => EventManager.InstanceOrNone?.RemoveListener<T>(OnEvent);
}

namespace Engine;

/// <summary>Makes code continue on the world's thread after it has awaited a task.</summary>
sealed class MainThreadContext(World world) : SynchronizationContext
{
    readonly Queue<(SendOrPostCallback Call, object? State)> dueCalls = [];

    /// <summary>Calls from other threads. They wait until the current step is over.</summary>
    readonly List<(int Order, SendOrPostCallback Call, object? State)> callsFromOtherThreads = [];
    readonly int threadId = Environment.CurrentManagedThreadId;

    public override void Post(SendOrPostCallback call, object? state)
    {
        if (Environment.CurrentManagedThreadId == threadId)
            dueCalls.Enqueue((call, state));
        else
            PostBetweenGameSteps(int.MaxValue, call, state);
    }

    /// <summary>Runs a call between two steps. Any thread may use this.</summary>
    /// <param name="executionOrder">Calls that arrive together run in this order.</param>
    public void PostBetweenGameSteps(int executionOrder, SendOrPostCallback call, object? state)
    {
        lock (callsFromOtherThreads)
            callsFromOtherThreads.Add((executionOrder, call, state));
    }

    public override void Send(SendOrPostCallback call, object? state)
    {
        ThrowIfNotOnMainThread();
        call(state);
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Throws if the caller runs on another thread than the world's, because the resulting errors would be hard to find. Also makes sure
    /// that the caller continues on this thread after an await.</summary>
    public void ThrowIfNotOnMainThread()
    {
        if (Environment.CurrentManagedThreadId != threadId)
            throw new InvalidOperationException("Only the thread that steps a world touches it: what others work out comes home when it is awaited there");
        if (Current != this)
            SetSynchronizationContext(this);
    }

    bool IsOver => !World.IsRunning || World.Current != world;

    /// <summary>Runs all calls that are due, and the calls that are added meanwhile.</summary>
    public void RunDueCalls()
    {
        while (!IsOver && dueCalls.TryDequeue(out var next))
            Call(next);
    }

    /// <summary>Runs all calls that are due, including those from other threads. Call this only between two game steps.</summary>
    public void RunAllCalls()
    {
        RunDueCalls();
        (int Order, SendOrPostCallback Call, object? State)[] together;
        lock (callsFromOtherThreads)
        {
            if (callsFromOtherThreads.Count == 0)
                return;
            together = [.. callsFromOtherThreads.OrderBy(static one => one.Order)];
            callsFromOtherThreads.Clear();
        }

        foreach (var (_, call, state) in together)
        {
            if (IsOver)
                return;
            Call((call, state));
            RunDueCalls();
        }
    }

    static void Call((SendOrPostCallback Call, object? State) next)
    {
        try
        {
            next.Call(next.State);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, "task");
        }
    }
}

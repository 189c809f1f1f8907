namespace Engine;

/// <summary>Makes code continue on the world's thread after it has awaited a task.</summary>
sealed class MainThreadContext(World world) : SynchronizationContext
{
    /// <summary>Calls that were posted on the world's thread. They can run during a step.</summary>
    readonly Queue<PostedCall> dueCalls = [];

    /// <summary>Calls from other threads. They wait until the current step is over.</summary>
    readonly List<(int ExecutionOrder, PostedCall Call)> callsFromOtherThreads = [];
    readonly int mainThreadId = Environment.CurrentManagedThreadId;

    bool IsOnMainThread => Environment.CurrentManagedThreadId == mainThreadId;

    /// <summary>Adds a call that continues an asynchronous method. The runtime uses this when an awaited task is complete.</summary>
    public override void Post(SendOrPostCallback call, object? state)
    {
        if (IsOnMainThread)
        {
            dueCalls.Enqueue(new PostedCall(call, state));
            return;
        }

        // runs last, after the results of background work
        PostBetweenGameSteps(executionOrder: int.MaxValue, call, state);
    }

    /// <summary>Runs a call between two steps. Any thread may use this.</summary>
    /// <param name="executionOrder">Calls that arrive together run in this order.</param>
    public void PostBetweenGameSteps(int executionOrder, SendOrPostCallback call, object? state)
    {
        lock (callsFromOtherThreads)
            callsFromOtherThreads.Add((executionOrder, new PostedCall(call, state)));
    }

    /// <summary>Runs a call at once.</summary>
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
        if (!IsOnMainThread)
            throw new InvalidOperationException("A world can only be used on its own thread. Await the results of other threads there.");
        if (Current != this)
            SetSynchronizationContext(this);
    }

    /// <summary>True if the world has ended, or if a newer one has replaced it. Its remaining calls are then dropped.</summary>
    bool HasWorldEnded => !World.IsRunning || World.Current != world;

    /// <summary>Runs all calls that are due, and the calls that are added meanwhile.</summary>
    public void RunCallsFromMainThread()
    {
        while (!HasWorldEnded && dueCalls.TryDequeue(out var call))
            Run(call);
    }

    /// <summary>Runs all calls that are due, including those from other threads. Call this only between two game steps.</summary>
    public void RunCallsFromAllThreads()
    {
        RunCallsFromMainThread();
        foreach (var call in TakeCallsFromOtherThreads())
        {
            if (HasWorldEnded)
                return;

            Run(call);

            // the call may have posted others on this thread, which run before the next call from another thread
            RunCallsFromMainThread();
        }
    }

    /// <summary>Returns the calls from other threads in the order in which they must run, and removes them from the list.</summary>
    PostedCall[] TakeCallsFromOtherThreads()
    {
        lock (callsFromOtherThreads)
        {
            // most steps end here, without allocating memory
            if (callsFromOtherThreads.Count == 0)
                return [];

            PostedCall[] calls = [.. callsFromOtherThreads.OrderBy(static entry => entry.ExecutionOrder).Select(static entry => entry.Call)];
            callsFromOtherThreads.Clear();
            return calls;
        }
    }

    static void Run(PostedCall call)
    {
        try
        {
            call.Callback(call.State);
        }
        catch (Exception failure)
        {
            Log.Exception(failure, "task");
        }
    }

    readonly record struct PostedCall(SendOrPostCallback Callback, object? State);
}

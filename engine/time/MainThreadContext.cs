namespace Engine;

/// <summary>Makes code continue on the world's thread after it has awaited a task.</summary>
sealed class MainThreadContext(World world) : SynchronizationContext
{
    readonly Queue<(SendOrPostCallback Call, object? State)> due = [];

    /// <summary>Calls from other threads. They wait until the current step is over.</summary>
    readonly List<(int Order, SendOrPostCallback Call, object? State)> arrived = [];
    readonly int thread = Environment.CurrentManagedThreadId;

    public override void Post(SendOrPostCallback call, object? state)
    {
        if (Environment.CurrentManagedThreadId == thread)
            due.Enqueue((call, state));
        else
            PostBetweenSteps(int.MaxValue, call, state);
    }

    /// <summary>Runs a call between two steps. Any thread may use this.</summary>
    /// <param name="order">Calls that arrive together run in this order.</param>
    public void PostBetweenSteps(int order, SendOrPostCallback call, object? state)
    {
        lock (arrived)
            arrived.Add((order, call, state));
    }

    public override void Send(SendOrPostCallback call, object? state)
    {
        VerifyThread();
        call(state);
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Throws if the caller runs on another thread than the world's, because the resulting errors would be hard to find. Also makes sure
    /// that the caller continues on this thread after an await.</summary>
    public void VerifyThread()
    {
        if (Environment.CurrentManagedThreadId != thread)
            throw new InvalidOperationException("Only the thread that steps a world touches it: what others work out comes home when it is awaited there");
        if (Current != this)
            SetSynchronizationContext(this);
    }

    bool IsOver => !World.IsRunning || World.Current != world;

    /// <summary>Runs all calls that are due, and those that they cause.</summary>
    public void Run()
    {
        while (!IsOver && due.TryDequeue(out var next))
            Call(next);
    }

    /// <summary>Runs all calls that are due, including those from other threads. Call it only between two steps.</summary>
    public void RunAll()
    {
        Run();
        (int Order, SendOrPostCallback Call, object? State)[] together;
        lock (arrived)
        {
            if (arrived.Count == 0)
                return;
            together = [.. arrived.OrderBy(static one => one.Order)];
            arrived.Clear();
        }
        foreach (var (_, call, state) in together)
        {
            if (IsOver)
                return;
            Call((call, state));
            Run();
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

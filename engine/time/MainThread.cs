namespace Engine;

/// <summary>Brings the continuations of tasks back to the thread that steps the world, between two steps.</summary>
sealed class MainThread(World world) : SynchronizationContext
{
    readonly Queue<(SendOrPostCallback Call, object? State)> due = [];

    /// <summary>What other threads have brought. It waits until a step is over, however early it is there.</summary>
    readonly List<(int Order, SendOrPostCallback Call, object? State)> arrived = [];
    readonly int thread = Environment.CurrentManagedThreadId;

    public override void Post(SendOrPostCallback call, object? state)
    {
        if (Environment.CurrentManagedThreadId == thread)
            due.Enqueue((call, state));
        else
            Bring(int.MaxValue, call, state);
    }

    /// <summary>Has something done between two steps; any thread may ask.</summary>
    /// <param name="order">What arrives together is done in this order.</param>
    public void Bring(int order, SendOrPostCallback call, object? state)
    {
        lock (arrived)
            arrived.Add((order, call, state));
    }

    public override void Send(SendOrPostCallback call, object? state)
    {
        Require();
        call(state);
    }

    public override SynchronizationContext CreateCopy() => this;

    /// <summary>Stops other threads at the door: what they touched would break later and elsewhere. What is awaited from here on comes home, whoever calls.</summary>
    public void Require()
    {
        if (Environment.CurrentManagedThreadId != thread)
            throw new InvalidOperationException("Only the thread that steps a world touches it: what others work out comes home when it is awaited there");
        if (Current != this)
            SetSynchronizationContext(this);
    }

    bool IsOver => !World.IsRunning || World.Current != world;

    /// <summary>Runs all that is due, and what that brings forth at once.</summary>
    public void Run()
    {
        while (!IsOver && due.TryDequeue(out var next))
            Call(next);
    }

    /// <summary>Between two steps: goes on with what other threads have brought by now, too.</summary>
    public void RunArrived()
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

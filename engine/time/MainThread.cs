using System.Collections.Concurrent;

namespace Engine;

/// <summary>Brings the continuations of tasks back to the thread that steps the world, between two steps.</summary>
sealed class MainThread(World world) : SynchronizationContext
{
    readonly ConcurrentQueue<(SendOrPostCallback Call, object? State)> queue = [];
    readonly int thread = Environment.CurrentManagedThreadId;

    public override void Post(SendOrPostCallback call, object? state) => queue.Enqueue((call, state));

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

    /// <summary>Runs all that is due, and what that brings forth at once.</summary>
    public void Run()
    {
        while (World.IsRunning && World.Current == world && queue.TryDequeue(out var next))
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

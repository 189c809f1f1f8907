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
        if (Environment.CurrentManagedThreadId != thread)
            throw new NotSupportedException("only the main thread calls the game directly");
        call(state);
    }

    public override SynchronizationContext CreateCopy() => this;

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

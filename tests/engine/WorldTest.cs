namespace Tests.Engine;

/// <summary>
/// Base class for tests with a world whose clock the test controls. Time stands still during background work, so that a slow machine gives the same results.
/// </summary>
public abstract class WorldTest : IDisposable
{
    const int mostSteps = 20_000;

    protected ManualClock Clock { get; } = new();
    protected World World { get; }

    protected WorldTest() => World = new World(Clock, seed: 1);

    public virtual void Dispose() => World.Dispose();

    protected void Step(int times = 1)
    {
        for (; times > 0; times--)
        {
            Clock.Advance(TimeSpan.FromSeconds(GameTime.StepLength));
            World.Step();
            World.EndFrame();
            WaitForBackgroundTasks();
        }
    }

    /// <summary>Waits until the background tasks that the world expects are finished.</summary>
    protected virtual void WaitForBackgroundTasks() => World.WaitForBackgroundTasks(() => World.TrackedTasks > 0);

    /// <summary>Runs steps until the condition is true. Fails after too many steps.</summary>
    protected void RunUntil(Func<bool> isDone)
    {
        for (var steps = 0; !isDone(); steps++)
        {
            if (steps >= mostSteps)
                Assert.Fail($"it never came; the page is \"{DataContainers.Get<RuntimePagesScriptable>().Data.currentPage}\", the popup \"{DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup()}\"");
            Step();
            OnStepWhileWaiting();
        }
    }

    /// <summary>Called by <see cref="RunUntil"/> after each step.</summary>
    protected virtual void OnStepWhileWaiting() { }

    /// <summary>Runs frames without advancing the clock, because advancing it allocates memory.</summary>
    protected void RunFramesWithoutTime(int count)
    {
        for (; count > 0; count--)
        {
            World.Step();
            World.EndFrame();
        }
    }

    /// <summary>
    /// Returns the bytes that an action allocates. The runtime sometimes allocates memory on its own, so the lowest of three measurements counts.
    /// </summary>
    protected static long MeasureAllocation(Action work)
    {
        var least = long.MaxValue;
        for (var time = 0; time < 3; time++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            work();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        return least;
    }
}

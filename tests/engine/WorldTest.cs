namespace Tests.Engine;

/// <summary>Base class for tests with a world whose clock only the test advances. The clock stands still during background work, so slow machines give the same
/// results.</summary>
public abstract class WorldTest : IDisposable
{
    const int MaxStepsUntilCondition = 20_000;

    /// <summary>How often <see cref="MeasureAllocatedBytes"/> runs its action.</summary>
    protected const int MemoryMeasurementCount = 3;

    /// <summary>Its local time is UTC on every machine, because the game schedules no notifications at night.</summary>
    protected ManualClock Clock { get; } = new(localTimeZone: TimeZoneInfo.Utc);
    protected World World { get; }

    protected WorldTest() => World = new World(Clock, seed: 1);

    public virtual void Dispose() => World.Dispose();

    /// <summary>Advances the clock and the world by a number of steps. Each step is a 60th of a second. Waits for background tasks after each step.</summary>
    protected void StepWorld(int count = 1)
    {
        for (; count > 0; count--)
        {
            Clock.Advance(TimeSpan.FromSeconds(GameTime.StepSeconds));
            World.Step();
            World.EndFrame();
            WaitForBackgroundTasks();
        }
    }

    /// <summary>Waits until the background tasks that the world expects are finished.</summary>
    protected virtual void WaitForBackgroundTasks() => World.WaitForBackgroundTasks(() => World.PendingResultCount > 0);

    /// <summary>Steps the world until the condition is true. Fails the test after too many steps.</summary>
    protected void RunUntil(Func<bool> isDone)
    {
        for (var steps = 0; !isDone(); steps++)
        {
            if (steps >= MaxStepsUntilCondition)
                Assert.Fail($"The condition is still false. The page is \"{GameData.Pages.currentPage}\", the popup \"{GameData.Pages.GetCurrentPopup()}\"");

            StepWorld();
            OnStepWhileWaiting();
        }
    }

    /// <summary>Called after each step of <see cref="RunUntil"/>. Derived classes can react to what has happened in the step.</summary>
    protected virtual void OnStepWhileWaiting() { }

    /// <summary>Runs frames without advancing the clock. Use it to measure memory, because advancing the clock allocates some.</summary>
    protected void RunFramesWithoutTime(int count)
    {
        for (; count > 0; count--)
        {
            World.Step();
            World.EndFrame();
        }
    }

    /// <summary>Returns how many bytes an action allocates. Takes the lowest of several measurements, because the runtime sometimes allocates memory on its
    /// own.</summary>
    protected static long MeasureAllocatedBytes(Action action)
    {
        var leastBytes = long.MaxValue;
        for (var measurement = 0; measurement < MemoryMeasurementCount; measurement++)
        {
            var bytesBefore = GC.GetAllocatedBytesForCurrentThread();
            action();
            leastBytes = Math.Min(leastBytes, GC.GetAllocatedBytesForCurrentThread() - bytesBefore);
        }

        return leastBytes;
    }
}

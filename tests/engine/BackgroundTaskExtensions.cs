namespace Tests.Engine;

public static class BackgroundTaskExtensions
{
    const int MaxWaitMilliseconds = 120_000;

    /// <summary>
    /// Waits for all background tasks that the world expects, without advancing its time. The code that awaits them continues in the same order on every
    /// machine.
    /// </summary>
    /// <param name="countHeldTasks">Returns the number of expected tasks that can't finish yet, because the test holds them back.</param>
    public static void WaitForBackgroundTasks(this World world, Func<bool> isTaskExpected, Func<int>? countHeldTasks = null)
    {
        var pause = new SpinWait();
        for (var since = Environment.TickCount64; isTaskExpected() || world.RunningTaskCount < world.TrackedTaskCount;)
        {
            Assert.True(Environment.TickCount64 - since < MaxWaitMilliseconds, $"another thread hangs: the world expects {world.TrackedTaskCount} of them");
            if (world.RunningTaskCount <= (countHeldTasks?.Invoke() ?? 0))
                world.RunContinuations();
            pause.SpinOnce();
        }
    }
}

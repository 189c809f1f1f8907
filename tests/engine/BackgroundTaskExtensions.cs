namespace Tests.Engine;

public static class BackgroundTaskExtensions
{
    const int MaxWaitMilliseconds = 120_000;

    /// <summary>Waits for all background tasks that the world expects, without advancing its time. The code that awaits them continues in the same order on
    /// every machine.</summary>
    /// <param name="countHeldTasks">Returns the number of expected tasks that can't finish yet, because the test holds them back.</param>
    public static void WaitForBackgroundTasks(this World world, Func<bool> isTaskExpected, Func<int>? countHeldTasks = null)
    {
        var startMilliseconds = Environment.TickCount64;
        var pause = new SpinWait();
        while (isTaskExpected() || world.RunningTaskCount < world.TrackedTaskCount)
        {
            var isTooLate = Environment.TickCount64 - startMilliseconds >= MaxWaitMilliseconds;
            Assert.False(isTooLate, $"another thread hangs: the world still waits for {world.TrackedTaskCount} tasks");

            // continues only when all tasks are finished, so that their order doesn't depend on the speed of the machine
            var heldTaskCount = countHeldTasks?.Invoke() ?? 0;
            if (world.RunningTaskCount <= heldTaskCount)
                world.RunContinuations();
            pause.SpinOnce();
        }
    }
}

namespace Tests.Engine;

public static class BackgroundTaskExtensions
{
    const int MaxWaitMilliseconds = 120_000;

    /// <summary>Waits for the world's background tasks, and runs the code that awaits them. The world's time stands still meanwhile.</summary>
    /// <param name="mustWait">Returns whether the test must still wait for a task.</param>
    /// <param name="countBlockedTasks">Returns the number of tasks that can't end yet, because the test blocks them.</param>
    public static void WaitForBackgroundTasks(this World world, Func<bool> mustWait, Func<int>? countBlockedTasks = null)
    {
        var startMilliseconds = Environment.TickCount64;
        var pause = new SpinWait();
        while (mustWait() || HasEndedTask())
        {
            var isTooLate = Environment.TickCount64 - startMilliseconds >= MaxWaitMilliseconds;
            Assert.False(isTooLate, $"another thread hangs: the world still waits for {world.PendingResultCount} tasks");

            // the results of all tasks are delivered together, because the order in which tasks end depends on the speed of the machine
            if (!CanAnotherTaskEnd())
                world.RunContinuations();
            pause.SpinOnce();
        }

        // the world also counts ended tasks, until the code that awaits them has received their results
        bool HasEndedTask() => world.RunningTaskCount < world.PendingResultCount;

        bool CanAnotherTaskEnd()
        {
            var blockedTaskCount = countBlockedTasks?.Invoke() ?? 0;
            return world.RunningTaskCount > blockedTaskCount;
        }
    }
}

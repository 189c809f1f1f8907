namespace Tests.Engine;

public static class BackgroundTaskExtensions
{
    const int MaxWaitMilliseconds = 120_000;

    /// <summary>Waits for the world's background tasks, without advancing its time. The code that awaits them continues in the same order on every
    /// machine.</summary>
    /// <param name="isTaskExpected">Returns whether the test must still wait for a task.</param>
    /// <param name="countHeldTasks">Returns the number of tasks that can't finish yet, because the test holds them back.</param>
    public static void WaitForBackgroundTasks(this World world, Func<bool> isTaskExpected, Func<int>? countHeldTasks = null)
    {
        var startMilliseconds = Environment.TickCount64;
        var pause = new SpinWait();
        while (isTaskExpected() || HasUnusedResult())
        {
            var isTooLate = Environment.TickCount64 - startMilliseconds >= MaxWaitMilliseconds;
            Assert.False(isTooLate, $"another thread hangs: the world still waits for {world.TrackedTaskCount} tasks");

            // the awaiting code continues only when no task is running any more, so that its order doesn't depend on the speed of the machine
            var heldTaskCount = countHeldTasks?.Invoke() ?? 0;
            var areOtherTasksFinished = world.RunningTaskCount <= heldTaskCount;
            if (areOtherTasksFinished)
                world.RunContinuations();
            pause.SpinOnce();
        }

        // a task counts as tracked until the code that awaits it has continued
        bool HasUnusedResult() => world.RunningTaskCount < world.TrackedTaskCount;
    }
}

namespace Tests.Engine;

public static class OtherThreads
{
    const int LongestWait = 120_000;

    /// <summary>Lets them bring what a world expects, while no time passes in it. All come home together, so that nothing depends on who is quicker.</summary>
    /// <param name="countHeld">How much of it nobody brings yet.</param>
    public static void AwaitOthers(this World world, Func<bool> isSomethingComing, Func<int>? countHeld = null)
    {
        var pause = new SpinWait();
        for (var since = Environment.TickCount64; isSomethingComing() || world.Unfinished < world.Expected;)
        {
            Assert.True(Environment.TickCount64 - since < LongestWait, $"another thread hangs: the world expects {world.Expected} of them");
            if (world.Unfinished <= (countHeld?.Invoke() ?? 0))
                world.RunContinuations();
            pause.SpinOnce();
        }
    }
}

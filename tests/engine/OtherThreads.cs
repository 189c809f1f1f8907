namespace Tests.Engine;

public static class OtherThreads
{
    const int LongestWait = 120_000;

    /// <summary>Lets them bring what a world expects, while no time passes in it.</summary>
    public static void AwaitOthers(this World world, Func<bool> isSomethingComing)
    {
        var pause = new SpinWait();
        for (var since = Environment.TickCount64; isSomethingComing(); world.RunContinuations())
        {
            Assert.True(Environment.TickCount64 - since < LongestWait, $"another thread hangs: the world expects {world.Expected} of them");
            pause.SpinOnce();
        }
    }
}

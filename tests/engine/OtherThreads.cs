namespace Tests.Engine;

public static class OtherThreads
{
    /// <summary>Where nobody answers for so long, the game goes on as it would for a player.</summary>
    const int LongestWait = 60_000;

    /// <summary>Lets them bring what a world expects, while no time passes in it.</summary>
    public static void AwaitOthers(this World world, Func<bool> isSomethingComing)
    {
        for (var since = Environment.TickCount64; isSomethingComing() && Environment.TickCount64 - since < LongestWait; world.RunContinuations())
            Thread.Sleep(0);
    }
}

namespace Vantor;

/// <summary>Waits for some seconds, or until the player taps.</summary>
public sealed class WaitForSecondsOrTap(float seconds) : IWait
{
    readonly World world = World.Current;
    readonly double end = World.Current.Time.Now + seconds;

    public bool KeepWaiting => world.Time.Now < end - GameTime.StepLength / 2 && !IsTapped(world);

    /// <summary>Checks whether a tap has ended the wait. Call it directly after waiting.</summary>
    public static bool IsTapped(World world) => world.Input.Touches is [{ State: TouchState.Began }, ..];

    /// <summary>Waits for some seconds, or until the player taps. For async methods.</summary>
    public static async Task AsTask(float seconds)
    {
        for (var wait = new WaitForSecondsOrTap(seconds); wait.KeepWaiting;)
            await Wait.NextFrame();
    }
}

namespace Vantor;

/// <summary>Waits for some seconds, or until the player taps.</summary>
public sealed class WaitForSecondsOrTap(float seconds) : IWaitCondition
{
    readonly World world = World.Current;
    readonly double endTime = World.Current.Time.ScaledSeconds + seconds;

    // ends up to half a step early; otherwise, a rounding error could make the wait a whole step longer
    public bool ShouldKeepWaiting => world.Time.ScaledSeconds < endTime - GameTime.StepSeconds / 2 && !HasTapBegun(world);

    /// <summary>Checks whether a tap has ended a WaitForSecondsOrTap. Call it directly after waiting.</summary>
    public static bool HasTapBegun(World world) => world.Input.Touches is [{ State: TouchState.Began }, ..];

    /// <summary>Waits for some seconds, or until the player taps. For async methods.</summary>
    public static async Task WaitAsync(float seconds)
    {
        var wait = new WaitForSecondsOrTap(seconds);
        while (wait.ShouldKeepWaiting)
            await Wait.NextFrame();
    }
}

namespace Vantor;

/// <summary>Waits so many seconds, or until the player taps: he has seen enough.</summary>
public sealed class WaitOrTap(float seconds) : IWait
{
    readonly World world = World.Current;
    readonly double end = World.Current.Time.Now + seconds;

    public bool KeepWaiting => world.Time.Now < end - GameTime.StepLength / 2 && !IsTapped(world);

    /// <summary>Right after such a wait: whether a tap has cut it short.</summary>
    public static bool IsTapped(World world) => world.Input.Touches is [{ State: TouchState.Began }, ..];

    /// <summary>The same for a task.</summary>
    public static async Task For(float seconds)
    {
        for (var wait = new WaitOrTap(seconds); wait.KeepWaiting;)
            await Wait.NextFrame();
    }
}

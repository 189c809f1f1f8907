namespace Engine;

/// <summary>Waits of tasks; they end on the world's clock and continue between two steps.</summary>
public static class Wait
{
    public static Task Seconds(float seconds) => Task.Delay(TimeSpan.FromSeconds(seconds), World.Current.Clock);

    public static Task Milliseconds(int milliseconds) => Task.Delay(TimeSpan.FromMilliseconds(milliseconds), World.Current.Clock);

    /// <summary>Until the next step has begun.</summary>
    public static Task NextFrame() => World.Current.NextStep();
}

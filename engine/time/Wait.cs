namespace Engine;

/// <summary>Waits of tasks; they count the world's steps and continue between two of them.</summary>
public static class Wait
{
    public static Task Seconds(float seconds) => World.Current.After(seconds);

    public static Task Milliseconds(int milliseconds) => World.Current.After(milliseconds / 1000f);

    /// <summary>Until the next step has begun.</summary>
    public static Task NextFrame() => World.Current.NextStep();
}

namespace Engine;

/// <summary>Pauses for asynchronous methods. The length of a pause is measured in game steps, of which there are 60 per second.</summary>
public static class Wait
{
    public static Task Seconds(float seconds) => World.Current.Delay(seconds);

    public static Task Milliseconds(int milliseconds) => World.Current.Delay(milliseconds / 1000f);

    /// <summary>Waits until the next step has begun.</summary>
    public static Task NextFrame() => World.Current.WaitForNextStep();
}

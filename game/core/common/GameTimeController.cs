namespace Vantor;

/// <summary>The server's time: the last one received and what has passed since. Every timer and date looks here.</summary>
public static class GameTimeController
{
    sealed class Reference
    {
        public DateTime currentServerDateTime;
        public double starTime;
    }

    static Reference Clock => World.Current.Slot<Reference>();

    /// <summary>Sets the clock; without a time it runs on as it was.</summary>
    public static void SetServerCurrentTime(DateTime? serverDateTime)
    {
        if (serverDateTime is { } received)
        {
            Clock.currentServerDateTime = received;
            Clock.starTime = World.Current.Time.Real;
        }
    }

    public static DateTime GetServerCurrentTime() =>
        Clock.currentServerDateTime.AddMilliseconds((long)((World.Current.Time.Real - Clock.starTime) * 1000));
}

namespace Vantor;

/// <summary>Provides the server's current time. It is calculated from the last time that the server sent and the seconds that have passed since then.</summary>
public static class GameTimeController
{
    static Reference LastServerTime => World.Current.GetSingleton<Reference>();

    /// <summary>Stores a time that was received from the server. Null is ignored.</summary>
    public static void SetServerCurrentTime(DateTime? serverDateTime)
    {
        if (serverDateTime is { } received)
        {
            LastServerTime.currentServerDateTime = received;
            LastServerTime.starTime = World.Current.Time.RealSeconds;
        }
    }

    public static DateTime GetServerCurrentTime() =>
        LastServerTime.currentServerDateTime.AddMilliseconds((long)((World.Current.Time.RealSeconds - LastServerTime.starTime) * 1000));

    sealed class Reference
    {
        public DateTime currentServerDateTime;
        public double starTime;
    }
}

namespace Vantor;

/// <summary>Provides the server's current time. It is calculated from the last time that the server sent and the seconds that have passed since then.</summary>
public static class GameTimeController
{
    static Reference LastServerTime => World.Current.GetSingleton<Reference>();

    /// <summary>Stores a time that was received from the server. Null is ignored.</summary>
    public static void SetServerCurrentTime(DateTime? serverDateTime)
    {
        if (serverDateTime is null)
            return;

        LastServerTime.currentServerDateTime = serverDateTime.Value;
        LastServerTime.starTime = World.Current.Time.RealSeconds;
    }

    public static DateTime GetServerCurrentTime()
    {
        var secondsSinceThen = World.Current.Time.RealSeconds - LastServerTime.starTime;
        return LastServerTime.currentServerDateTime.AddMilliseconds((long)(secondsSinceThen * 1000));
    }

    /// <summary>The last time that the server sent, and the moment at which it was received, in seconds of the world's clock.</summary>
    sealed class Reference
    {
        public DateTime currentServerDateTime;
        public double starTime;
    }
}

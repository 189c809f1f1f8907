namespace Vantor;

/// <summary>Shortly before a season ends, its last points count more than news from elsewhere.</summary>
sealed class LastMinutes : IQueuePause
{
    static readonly TimeSpan time = TimeSpan.FromMinutes(10);

    public bool IsOn => false;

    public bool KeepsOutcomes => Season.IsOn && Season.Data!.endDate - GameTimeController.GetServerCurrentTime() is var left && left > TimeSpan.Zero && left < time;
}

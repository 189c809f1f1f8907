namespace Vantor;

/// <summary>Holds back the results of seasons and leagues during a season's last ten minutes, in which the player may still earn points.</summary>
sealed class LastMinutes : IQueuePause
{
    static readonly TimeSpan time = TimeSpan.FromMinutes(10);

    public bool IsOn => false;

    public bool KeepsOutcomes => Season.IsOn && Season.Data!.endDate - GameTimeController.GetServerCurrentTime() is var left && left > TimeSpan.Zero && left < time;
}

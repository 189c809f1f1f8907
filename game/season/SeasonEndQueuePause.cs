namespace Vantor;

/// <summary>Holds back the results of seasons and leagues during a season's last ten minutes, in which the player may still earn points.</summary>
sealed class SeasonEndQueuePause : IPageQueuePause
{
    static readonly TimeSpan time = TimeSpan.FromMinutes(10);

    public bool IsActive => false;

    public bool DelaysResults =>
        CurrentSeason.IsRunning && CurrentSeason.Data!.endDate - GameTimeController.GetServerCurrentTime() is var left && left > TimeSpan.Zero && left < time;
}

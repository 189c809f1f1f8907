namespace Vantor;

/// <summary>
/// Delays the popups with results of seasons and leagues in the last ten minutes of a season, because the player may still be earning points.
/// </summary>
sealed class SeasonEndPopupPause : IPopupPause
{
    static readonly TimeSpan delayedPeriod = TimeSpan.FromMinutes(10);

    public bool IsActive => false;

    public bool DelaysResults =>
        CurrentSeason.IsSeasonRunning && CurrentSeason.SeasonData!.endDate - GameTimeController.GetServerCurrentTime() is var left
        && left > TimeSpan.Zero && left < delayedPeriod;
}

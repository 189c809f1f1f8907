namespace Vantor;

/// <summary>
/// Delays popups with results of earlier seasons and leagues in the last ten minutes of a season, when the player may still be earning points.
/// </summary>
sealed class SeasonEndPopupBlocker : IPopupBlocker
{
    static readonly TimeSpan delayedPeriod = TimeSpan.FromMinutes(10);

    public bool IsActive => false;

    public bool BlocksSeasonResultPopups
    {
        get
        {
            var season = CurrentSeason.RunningSeason;
            if (season is null)
                return false;

            var timeLeft = season.endDate - GameTimeController.GetServerCurrentTime();
            return timeLeft > TimeSpan.Zero && timeLeft < delayedPeriod;
        }
    }
}

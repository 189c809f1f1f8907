namespace Vantor.RuntimeData;

/// <summary>One week of the league.</summary>
public class LeagueData : BaseData
{
    public DateTime startDate;
    public DateTime endDate;

    /// <summary>When regular registration ends. After that, players can still register while openDivisions is true for their division.</summary>
    public DateTime lateRegistrationDate;

    /// <summary>The number of the calendar week in which this season of the league starts. Each season lasts one week.</summary>
    public int season;
    public bool maintenance;

    /// <summary>The rules of the league as JSON. The client converts them to <see cref="settingsLeagueData" />, and then empties this text.</summary>
    public string config = "";

    /// <summary>Whether each division still accepts players, by the division's id.</summary>
    public Dictionary<string, bool> openDivisions = [];

    [JsonIgnore] public SettingsLeagueData settingsLeagueData = new();

    public LeagueStatus GetLeagueStatus(DateTime now)
    {
        if (now < startDate)
            return LeagueStatus.SCHEDULED;

        return now < endDate ? LeagueStatus.ACTIVE : LeagueStatus.ENDED;
    }

    /// <summary>Returns the time from which new registrations are completed immediately. Earlier registrations stay pending for a while.</summary>
    public DateTime GetDateToRegisterSync() => lateRegistrationDate.AddMinutes(-settingsLeagueData.syncRegisterMinsBeforeLateReg);
}

namespace Vantor.RuntimeData;

/// <summary>One week of the league.</summary>
public class LeagueData : BaseData
{
    public DateTime startDate;
    public DateTime endDate;

    /// <summary>Then registration closes; where there is room, later joins are a last chance.</summary>
    public DateTime lateRegistrationDate;

    /// <summary>The week of the year.</summary>
    public int season;
    public bool maintenance;

    /// <summary>The rules as a text, read once.</summary>
    public string config = "";

    /// <summary>Whether a division still takes somebody in.</summary>
    public Dictionary<string, bool> openDivisions = [];

    [JsonIgnore] public SettingsLeagueData settingsLeagueData = new();

    public LeagueStatus GetLeagueStatus(DateTime now) =>
        now < startDate ? LeagueStatus.SCHEDULED : now < endDate ? LeagueStatus.ACTIVE : LeagueStatus.ENDED;

    /// <summary>From then on, who registers waits until he is in.</summary>
    public DateTime GetDateToRegisterSync() => lateRegistrationDate.AddMinutes(-settingsLeagueData.syncRegisterMinsBeforeLateReg);
}

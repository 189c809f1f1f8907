namespace Vantor.RuntimeData;

/// <summary>How a player stands in the league, with the table of his group.</summary>
public class PlayerLeagueData : BaseData
{
    public string leagueId = "";
    public string groupId = "";
    public int groupPos;

    /// <summary>His final place.</summary>
    public int endPosition;
    public int season;
    public int divisionOrder;
    public int groupNumber;

    /// <summary>Where he goes next.</summary>
    public PlayerLeagueAllocation nextAllocation = PlayerLeagueAllocation.NONE;
    public RegisterLeagueStatus status = RegisterLeagueStatus.NONE;
    public List<PlayerLeagueRankingData> scores = [];

    /// <summary>The division of next week, if the allocation doesn't say it.</summary>
    public string newDivision = "";

    /// <summary>What he has won.</summary>
    public List<RewardValueDataWithString> rewards = [];
    public DivisionData? currentDivision;

    [JsonIgnore] public SettingsLeagueData settingsLeagueData = new();

    public PlayerLeagueData() { }

    public PlayerLeagueData(SettingsLeagueData rules) => settingsLeagueData = rules;

    public DivisionData? GetCurrentDivision() => settingsLeagueData.GetDivisionByOrder(divisionOrder);

    /// <summary>Who has never played begins in the lowest one.</summary>
    public DivisionData? GetNextDivision() => newDivision.Length > 0 ? settingsLeagueData.GetDivisionById(newDivision)
        : settingsLeagueData.GetDivisionByOrder(divisionOrder + GetNumberToTheNextDivision(nextAllocation)) ?? GetCurrentDivision();

    public static int GetNumberToTheNextDivision(PlayerLeagueAllocation allocation) => allocation switch
    {
        PlayerLeagueAllocation.STAY => 0,
        PlayerLeagueAllocation.DOWN => -1,
        _ => 1,
    };
}

namespace Vantor.RuntimeData;

/// <summary>A player's state in one week of the league, with the table of the group in which the player competes.</summary>
public class PlayerLeagueData : BaseData
{
    public string leagueId = "";
    public string groupId = "";
    public int groupPos;

    /// <summary>The player's position in the league group at the end of the week.</summary>
    public int endPosition;
    public int season;
    public int divisionOrder;
    public int groupNumber;

    /// <summary>Whether the player moves to another division after this week.</summary>
    public PlayerLeagueAllocation nextAllocation = PlayerLeagueAllocation.NONE;
    public RegisterLeagueStatus status = RegisterLeagueStatus.NONE;
    public List<PlayerLeagueRankingData> scores = [];

    /// <summary>The id of the division in which the player starts the next week. If it is empty, nextAllocation determines the division.</summary>
    public string newDivision = "";

    /// <summary>The rewards that the player has won in this week of the league.</summary>
    public List<RewardValueDataWithString> rewards = [];
    public DivisionData? currentDivision;

    [JsonIgnore] public SettingsLeagueData settingsLeagueData = new();

    public PlayerLeagueData() { }

    public PlayerLeagueData(SettingsLeagueData rules) => settingsLeagueData = rules;

    public DivisionData? GetCurrentDivision() => settingsLeagueData.GetDivisionByOrder(divisionOrder);

    /// <summary>Returns the division in which the player starts the next week.</summary>
    public DivisionData? GetNextDivision()
    {
        if (newDivision.Length > 0)
            return settingsLeagueData.GetDivisionById(newDivision);

        var nextDivisionOrder = divisionOrder + GetDivisionOrderChange(nextAllocation);
        var nextDivision = settingsLeagueData.GetDivisionByOrder(nextDivisionOrder);

        // a player in the highest division can't move up, and stays there
        return nextDivision ?? GetCurrentDivision();
    }

    /// <summary>Returns 1 if the player moves up a division, -1 for a move down, and 0 if the player stays.</summary>
    public static int GetDivisionOrderChange(PlayerLeagueAllocation allocation) => GetNumberToTheNextDivision(allocation);

    /// <summary>Returns the difference between the orders of the player's next and current division.
    /// New players also move up by one, from the order 0 to the lowest division.</summary>
    public static int GetNumberToTheNextDivision(PlayerLeagueAllocation allocation) => allocation switch
    {
        PlayerLeagueAllocation.STAY => 0,
        PlayerLeagueAllocation.DOWN => -1,
        _ => 1,
    };
}

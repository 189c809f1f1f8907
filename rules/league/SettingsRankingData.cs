namespace Vantor.SettingsData;

/// <summary>The requirements for seeing the ranking of all players, and the number of players in it.</summary>
public class SettingsRankingData : BaseData
{
    public RequirementData[] rankingRequirements = [];
    public int maxPlayerInRanking;
}

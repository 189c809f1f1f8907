namespace Vantor.SettingsData;

/// <summary>The requirements that a player must meet to see the ranking of all players, and how many players it lists.</summary>
public class SettingsRankingData : BaseData
{
    public RequirementData[] rankingRequirements = [];
    public int maxPlayerInRanking;
}

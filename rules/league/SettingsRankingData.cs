namespace Vantor.SettingsData;

/// <summary>Who may see the ranking of all players.</summary>
public class SettingsRankingData : BaseData
{
    public RequirementData[] rankingRequirements = [];
    public int maxPlayerInRanking;
}

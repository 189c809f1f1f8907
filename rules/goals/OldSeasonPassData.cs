namespace Vantor.RuntimeData;

/// <summary>What a player left behind in the season before.</summary>
public class OldSeasonPassData : BaseData
{
    public List<int> missingRewards = [];
    public List<int> missingPremium = [];
    public bool premium;
    public int points;

    /// <summary>Looked up by the id.</summary>
    [JsonIgnore] public SeasonPassData? oldSeasonPassSettings;
}

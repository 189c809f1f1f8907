namespace Vantor.RuntimeData;

/// <summary>A player's season pass; it bears the season's id.</summary>
[PlayerRecord("PlayerSeasonPassData")]
public class PlayerSeasonPassData : BaseData
{
    /// <summary>Levels of which the free reward was collected.</summary>
    public List<int> rewardsCollected = [];

    /// <summary>Levels of which the premium reward was collected.</summary>
    public List<int> premiumCollected = [];
    public bool premium;
    public int points;

    /// <summary>Items whose points were collected.</summary>
    public List<string> relicsCollected = [];
    public OldSeasonPassData? oldSeason;
    public LastChancePurchaseSeasonPassData? lastChancePurchase;
}

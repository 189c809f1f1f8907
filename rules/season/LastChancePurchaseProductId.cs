namespace Vantor.SettingsData;

/// <summary>What a player of some level may still buy after a season.</summary>
public class LastChancePurchaseProductId
{
    public string gameProductId = "";

    /// <summary>The lowest and the highest level.</summary>
    public int[] levelRange = [];
}

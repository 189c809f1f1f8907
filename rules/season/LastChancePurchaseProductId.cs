namespace Vantor.SettingsData;

/// <summary>A store product that players can still buy after a season has ended.</summary>
public class LastChancePurchaseProductId
{
    public string gameProductId = "";

    /// <summary>The lowest and the highest level of the season pass for which this product is offered.</summary>
    public int[] levelRange = [];

    public bool IsForLevel(int level) => levelRange is [var lowest, var highest] && lowest <= level && level <= highest;
}

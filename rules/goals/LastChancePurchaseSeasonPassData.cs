namespace Vantor.RuntimeData;

/// <summary>The last chance to buy what a finished season offered.</summary>
public class LastChancePurchaseSeasonPassData
{
    public string id = "";
    public int level;
}

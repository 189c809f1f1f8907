namespace Vantor.SettingsData;

/// <summary>One chance of success that a repair offers, and its price.</summary>
public class SuccessRate
{
    public string id = "";
    public string costType = "";

    /// <summary>NONE for a free one.</summary>
    public CurrencyType costSubType;

    /// <summary>An amount or a share of the item's price, by <see cref="costPriceCalc"/>.</summary>
    public float price;
    public CostPriceCalculate costPriceCalc;

    /// <summary>The chance: 0.5 is 50 %.</summary>
    public float value;

    /// <summary>What it costs for an item.</summary>
    public int GetPrice(RuntimeItemData item) => costPriceCalc switch
    {
        CostPriceCalculate.NONE or CostPriceCalculate.VALUE => (int)price,
        CostPriceCalculate.PERCENT => (int)MathF.Floor(price * item.price),
        _ => throw new InvalidOperationException("Not find Cost Price Calculate!"),
    };

    /// <param name="benefit">What the player's shop makes of each chance.</param>
    public float GetChance(float benefit) => MathF.Min(1, value * benefit);
}

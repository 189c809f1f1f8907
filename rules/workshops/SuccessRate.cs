namespace Vantor.SettingsData;

/// <summary>A probability of success that the player can choose for a repair, and its price.</summary>
public class SuccessRate
{
    public string id = "";
    public string costType = "";

    /// <summary>NONE if it costs nothing.</summary>
    public CurrencyType costSubType;

    /// <summary>A fixed amount or a share of the item's price, depending on <see cref="costPriceCalc" />.</summary>
    public float price;
    public CostPriceCalculate costPriceCalc;

    /// <summary>The probability of success: 0.5 is 50 %.</summary>
    public float value;

    /// <summary>Returns the price for repairing this item.</summary>
    public int GetPrice(RuntimeItemData item) => costPriceCalc switch
    {
        CostPriceCalculate.NONE or CostPriceCalculate.VALUE => (int)price,
        CostPriceCalculate.PERCENT => (int)MathF.Floor(price * item.price),
        _ => throw new InvalidOperationException("Not find Cost Price Calculate!"),
    };

    /// <param name="benefit">The factor for the probability of success in the player's shop.</param>
    public float GetChance(float benefit) => MathF.Min(1, value * benefit);
}

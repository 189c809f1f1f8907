namespace Vantor.SettingsData;

/// <summary>A probability of success that the player can choose for a repair, and its price.</summary>
public class SuccessRate
{
    public string id = "";
    public string costType = "";

    /// <summary>The currency of the price, or NONE if it costs nothing.</summary>
    public CurrencyType costSubType;

    /// <summary>How much the player pays for this probability of success: a fixed amount, or a fraction of the repaired item's value.
    /// <see cref="costPriceCalc" /> says which.</summary>
    public float price;
    public CostPriceCalculate costPriceCalc;

    /// <summary>The probability that the repair succeeds. For example, 0.5 means 50 %.</summary>
    public float value;

    /// <summary>Returns the price for repairing this item, if the player chooses this <see cref="SuccessRate" />.</summary>
    public int GetPrice(RuntimeItemData item) => costPriceCalc switch
    {
        CostPriceCalculate.NONE or CostPriceCalculate.VALUE => (int)price,
        CostPriceCalculate.PERCENT => (int)MathF.Floor(price * item.price),
        _ => throw new InvalidOperationException("Not find Cost Price Calculate!"),
    };

    /// <summary>Returns the probability that a repair in the player's shop succeeds.</summary>
    /// <param name="benefit">The factor for the probability. It depends on the level of the player's repair shop.</param>
    public float GetSuccessProbability(float benefit) => MathF.Min(1, value * benefit);
}

namespace Vantor;

/// <summary>Calculates what the player is paid for items that don't fit on the car.</summary>
public static class HaulSaleCalculator
{
    /// <param name="profitModifier">The bonus on the items' value: 0 pays exactly their value, -0.5 pays half of it.</param>
    public static int GetValue(int baseValue, float profitModifier) => (int)MathF.Ceiling((profitModifier + 1) * baseValue);
}

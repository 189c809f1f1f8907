namespace Vantor;

/// <summary>Calculates the price for items that don't fit on the player's car and are sold right after the auction.</summary>
public static class LeftoverItemSaleCalculator
{
    /// <param name="valueBonusFraction">The bonus on the value of the items: 0 pays exactly their value, -0.5 pays half of it.</param>
    public static int GetSalePrice(int totalItemValue, float valueBonusFraction) => (int)MathF.Ceiling((valueBonusFraction + 1) * totalItemValue);
}

namespace Vantor;

/// <summary>What is earned with items that stay behind.</summary>
public static class HaulSale
{
    /// <param name="profitModifier">0 gives the items' value, -0.5 half of it.</param>
    public static int GetValue(int baseValue, float profitModifier) => (int)MathF.Ceiling((profitModifier + 1) * baseValue);
}

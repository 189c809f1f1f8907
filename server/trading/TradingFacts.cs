namespace Vantor.Server;

/// <summary>Somebody bought a find at the pawnshop.</summary>
/// <param name="Profit">How far the sum was above the find's price: 0.25 is 25 %.</param>
public sealed record FindSold(RuntimeItemData Item, int Sum, float Profit) : Fact;

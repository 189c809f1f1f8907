namespace Vantor.Server;

/// <summary>Reported when the player has sold an item at the pawnshop.</summary>
/// <param name="ProfitFraction">How far the paid sum was above the item's price; 0.25 means 25 %.</param>
public sealed record PawnshopItemSoldEvent(RuntimeItemData Item, int PaidSum, float ProfitFraction) : PlayerEvent;

namespace Vantor;

/// <summary>An item that the player can choose for a new deal, with the method to call when the player taps it.</summary>
public record GlobalMarketItemCellData(RuntimeItemData item, Action<GlobalMarketItemCellData> callbackSelectItem);

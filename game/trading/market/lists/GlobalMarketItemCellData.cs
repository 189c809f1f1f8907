namespace Vantor;

/// <summary>An item that can be chosen for a deal, and the callback for a tap on it.</summary>
public record GlobalMarketItemCellData(RuntimeItemData item, Action<GlobalMarketItemCellData> callbackSelectItem);

namespace Vantor;

/// <summary>An item to choose for a trade, and who is told of the choice.</summary>
public record GlobalMarketItemCellData(RuntimeItemData item, Action<GlobalMarketItemCellData> callbackSelectItem);

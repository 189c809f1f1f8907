namespace Vantor;

/// <summary>A storage unit of the price quiz, with one item. A player who guesses its price gets the item without paying.</summary>
public class GuessThePriceUnitModel(List<RuntimeItemData> itemsData, AsyncItemViewList itemViews, int unitIndex)
    : GameplayUnitModel(itemsData, itemViews, unitIndex)
{
    public bool playerPassed;

    /// <summary>The price that the player has chosen.</summary>
    public int paidValue;

    public RuntimeItemData GetFirstItem() => itemsData[0];

    public bool GuessedPriceCorrectly() => paidValue == GetFirstItem().price;

    public override bool IsOwnedByPlayer() => !playerPassed && GuessedPriceCorrectly();

    public override int GetBuyer() => playerPassed ? -1 : 0;

    public override int GetPaidValue() => playerPassed ? 0 : paidValue;

    public override int GetOwnedValue() => IsOwnedByPlayer() ? GetTotalValue(useFullPrice: false) : 0;

    public override int GetProfit() => IsOwnedByPlayer() ? GetOwnedValue() - GetPaidValue() : 0;
}

namespace Vantor.UI;

/// <summary>Button that opens the store at the section for a currency.</summary>
public class StoreButtonUI : ButtonUIBase
{
    /// <summary>True if the player returns to the current page when the store closes.</summary>
    public bool backToCurrentPage;

    /// <summary>True if the button opens the store; false if it opens the small popup that sells only as much of the currency as the player lacks.</summary>
    public bool goDirectlyToStore = true;
    public CurrencyType currencyType;

    public override void OnClick()
    {
        base.OnClick();
        Send(new TriggerBuyMoreStore(backToCurrentPage ? DataContainers.Get<RuntimePagesScriptable>().Data.currentPage : "", "",
            currencyType is CurrencyType.SC or CurrencyType.HC or CurrencyType.ENERGY ? currencyType.ToString() : "", goDirectlyToStore));
    }
}

namespace Vantor.UI;

/// <summary>Opens the store where it sells a currency.</summary>
public class StoreButtonUI : ButtonUIBase
{
    /// <summary>Leads back to the page on which it was pressed.</summary>
    public bool backToCurrentPage;

    /// <summary>Otherwise a popup offers what is missing.</summary>
    public bool goDirectlyToStore = true;
    public CurrencyType currencyType;

    public override void OnClick()
    {
        base.OnClick();
        Send(new TriggerBuyMoreStore(backToCurrentPage ? Containers.Get<RuntimePagesScriptable>().Data.currentPage : "", "",
            currencyType is CurrencyType.SC or CurrencyType.HC or CurrencyType.ENERGY ? currencyType.ToString() : "", goDirectlyToStore));
    }
}

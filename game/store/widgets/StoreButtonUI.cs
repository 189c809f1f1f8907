namespace Vantor.UI;

/// <summary>Button that opens the store at the section for a currency.</summary>
public class StoreButtonUI : ButtonUIBase
{
    /// <summary>True if the request to the store names the current page as the one from which the player comes.</summary>
    public bool backToCurrentPage;

    /// <summary>True if the button opens the store. With false, nothing opens, because this button doesn't say how much of the currency is missing.</summary>
    public bool goDirectlyToStore = true;
    public CurrencyType currencyType;

    public override void OnClick()
    {
        base.OnClick();
        var sourcePage = backToCurrentPage ? GameData.Pages.currentPage : "";

        // for a currency without a section of its own, the store opens at its start
        var hasOwnSection = currencyType is CurrencyType.SC or CurrencyType.HC or CurrencyType.ENERGY;
        var storeSection = hasOwnSection ? $"{currencyType}" : "";
        Send(new TriggerBuyMoreStore(sourcePage, sourcePopupPage: "", storeSection, goDirectlyToStore));
    }
}

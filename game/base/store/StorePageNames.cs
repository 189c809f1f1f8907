namespace Vantor;

/// <summary>The names of the store's popups.</summary>
public static class StorePageNames
{
    public const string
        Store = "IN_GAME_STORE",
        Offer = "OFFER_POPUP",
        MissingCurrency = "POPUP_BUY_MORE",
        PurchaseConfirmation = "POPUP_BUY_QUESTION",
        BuySuccess = "POPUP_BUY_SUCCESS",
        FailedOrLatePurchase = "POPUP_BUY_ERROR",
        ExternalPurchases = "EXTERNAL_PURCHASES_POPUP",
        SupportRefunds = "SUPPORT_REFUNDS_POPUP";
}

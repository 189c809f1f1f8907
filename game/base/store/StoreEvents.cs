namespace Vantor.Events;

/// <summary>Opens the store, or a popup that sells the currency that the player lacks. Afterwards, the page that was open before is shown again.</summary>
/// <param name="sourcePage">The page that is shown again afterwards.</param>
/// <param name="sourcePopupPage">The popup that is opened again afterwards, or an empty name.</param>
/// <param name="storeSession">The name of the currency whose part of the store opens. Empty for the start of the store.</param>
/// <param name="goDirectlyToStore">True skips the popup.</param>
/// <param name="costData">The amount that the player lacks.</param>
/// <param name="enterBuildingDirectly">True enters the building again on return.</param>
/// <param name="onReturnToSource">Called when the player has returned.</param>
public record TriggerBuyMoreStore(
    string sourcePage,
    string sourcePopupPage,
    string storeSession,
    bool goDirectlyToStore = false,
    bool closeReturnSource = false,
    CostData? costData = null,
    Component? lastSelectedBuilding = null,
    bool enterBuildingDirectly = false,
    Action? onReturnToSource = null) : GameEvent;

/// <summary>Sent when a payment with real money has succeeded or failed.</summary>
public record OnBoughtIAP(bool successful, string productID, string gameProductID, StoreProduct? product) : GameEvent;

/// <param name="nativeProduct">The product of the payment service, or null if it wasn't bought for real money.</param>
public record OnBoughtAnyPurchaseCompleted(
    StoreProduct? nativeProduct, ProductData gameProduct, List<RewardValueData> rewards) : GameEvent;

/// <summary>Sent when the server has delivered a product that was paid with real money, at once or late.</summary>
public record OnPurchaseDelivered(string gameProductId, GameResponseBase answer) : GameEvent;

public record OnIAPInitializationSuccessful : GameEvent;

/// <summary>Sent when the amount of money on the player's payment account has changed.</summary>
public record OnPaymentAccountChanged : GameEvent;

public record TriggerIAPAnalytics(
    StoreProduct product, string gameProductId, Dictionary<string, object>? extraAttributes = null) : GameEvent;

public record OnStoreBuySuccessPopupClosed : GameEvent;

public record OnStoreBuyErrorPopupClosed : GameEvent;

public record OnManagerBuffBought(DateTime? endDate) : GameEvent;

public record TriggerOpenBundle(OfferBannerData offerBannerData) : GameEvent;

namespace Vantor.Events;

/// <summary>Opens the store, or a popup that sells the missing amount, and knows the way back.</summary>
/// <param name="goDirectlyToStore">Without the popup.</param>
/// <param name="costData">What is missing.</param>
/// <param name="enterBuildingDirectly">On the way back, the building is entered again.</param>
/// <param name="onReturnToSource">Called when the player is back.</param>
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

/// <summary>The outcome of a purchase for real money.</summary>
public record OnBoughtIAP(bool successful, string productID, string gameProductID, StoreProduct? product) : GameEvent;

/// <param name="nativeProduct">None unless it was bought for real money.</param>
public record OnBoughtAnyPurchaseCompleted(
    StoreProduct? nativeProduct, ProductData gameProduct, List<RewardValueData> rewards) : GameEvent;

/// <summary>What was paid with money has come: at once, or late.</summary>
public record OnPurchaseDelivered(string gameProductId, GameResponseBase answer) : GameEvent;

public record OnIAPInitializationSuccessful : GameEvent;

/// <summary>There is more or less money on the player's account.</summary>
public record OnPaymentAccountChanged : GameEvent;

public record TriggerIAPAnalytics(
    StoreProduct product, string gameProductId, Dictionary<string, object>? extraAttributes = null) : GameEvent;

public record OnStoreBuySuccessPopupClosed : GameEvent;

public record OnStoreBuyErrorPopupClosed : GameEvent;

public record OnManagerBuffBought(DateTime? endDate) : GameEvent;

public record TriggerOpenBundle(OfferBannerData offerBannerData) : GameEvent;

namespace Vantor.UI;

/// <summary>Opens the store for other parts of the game, or the popup that sells just the missing currency.</summary>
public sealed class StoreOpener : Component
{
    readonly Listeners listeners = new();
    (MissingCurrencyOffer Need, TriggerBuyMoreStore Reference)? pendingRequest;
    Action? onReturnToStore;

    /// <summary>The store section to show first; empty for any.</summary>
    public string Session { get; private set; } = "";

    protected override void OnCreated() => listeners.Add<TriggerBuyMoreStore>(BuyMoreStore);

    protected override void OnDestroyed() => listeners.RemoveAll();

    void BuyMoreStore(TriggerBuyMoreStore request)
    {
        if (!request.goDirectlyToStore)
        {
            OfferMissing(request);
            return;
        }
        Session = request.storeSession;
        if (DataContainers.Get<RuntimePagesScriptable>().Data.popupStack.Contains(StorePages.Store))
        {
            // keeps the callback with which the store was opened
            World.Scenes.Find<StoreController>()?.GoToStoreSession(Session);
            return;
        }
        onReturnToStore = request.onReturnToSource;
        Send(new TriggerOpenPopup(StorePages.Store));
    }

    void OfferMissing(TriggerBuyMoreStore request)
    {
        if (request.costData is not { } cost || MissingCurrencyOffer.Find(cost) is not { } need)
        {
            // there is no single pack for missing materials, but the store sells them
            if (request.costData is { currencyType: EnumType.MATERIAL } material
                && !DataContainers.Get<RuntimePlayerWalletScriptable>().Data.CheckCost(material))
                BuyMoreStore(new("", "", "ResourcePackages", goDirectlyToStore: true, onReturnToSource: request.onReturnToSource));
            return;
        }
        if (DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == StorePages.BuyMore)
            return;
        pendingRequest = (need, request);
        Send(new TriggerOpenPopup(StorePages.BuyMore));
    }

    /// <summary>Returns what the popup was opened for, but only once. null if the popup is only visible again after another one covered it.</summary>
    public (MissingCurrencyOffer Need, TriggerBuyMoreStore Reference)? TakeRequest()
    {
        var taken = pendingRequest;
        pendingRequest = null;
        return taken;
    }

    public void Leave()
    {
        var back = onReturnToStore;
        (onReturnToStore, Session) = (null, "");
        // everything else must know first that the store is closed
        if (back is not null)
            World.Post(back);
    }
}

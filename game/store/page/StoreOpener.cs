namespace Vantor.UI;

/// <summary>Opens the store when another part of the game requests it, or only the popup that sells a missing currency.</summary>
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
            // only scrolls to the section, because the store is already open
            World.Scenes.Find<StoreController>()?.GoToStoreSession(Session);
            return;
        }
        onReturnToStore = request.onReturnToSource;
        Send(new TriggerOpenPopup(StorePages.Store));
    }

    void OfferMissing(TriggerBuyMoreStore request)
    {
        if (request.costData is not { } cost || MissingCurrencyOffer.Find(cost) is not { } missing)
        {
            // opens the store for missing materials, because there is no offer for exactly the missing amount
            if (request.costData is { currencyType: EnumType.MATERIAL } material
                && !DataContainers.Get<RuntimePlayerWalletScriptable>().Data.CheckCost(material))
                BuyMoreStore(new("", "", "ResourcePackages", goDirectlyToStore: true, onReturnToSource: request.onReturnToSource));
            return;
        }
        if (DataContainers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == StorePages.BuyMore)
            return;
        pendingRequest = (missing, request);
        Send(new TriggerOpenPopup(StorePages.BuyMore));
    }

    /// <summary>Returns the request for which the popup was opened, and forgets it. Further calls return null.</summary>
    public (MissingCurrencyOffer Need, TriggerBuyMoreStore Reference)? TakeRequest()
    {
        var request = pendingRequest;
        pendingRequest = null;
        return request;
    }

    public void Leave()
    {
        var onReturn = onReturnToStore;
        (onReturnToStore, Session) = (null, "");
        // returns to the source only after all other code knows that the store is closed
        if (onReturn is not null)
            World.Post(onReturn);
    }
}

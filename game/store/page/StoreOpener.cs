namespace Vantor.UI;

/// <summary>Opens the store when another part of the game requests it, or only the popup that sells a missing currency.</summary>
public sealed class StoreOpener : Component
{
    /// <summary>The store's section with the packs of materials.</summary>
    const string MaterialSection = "ResourcePackages";

    readonly Listeners listeners = new();
    (MissingCurrencyOffer Offer, TriggerBuyMoreStore StoreRequest)? pendingRequest;
    Action? onStoreLeft;

    /// <summary>The store section to show first; empty for any.</summary>
    public string StoreSectionToShow { get; private set; } = "";

    protected override void OnCreated() => listeners.Add<TriggerBuyMoreStore>(HandleRequest);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Opens the store, or only offers the missing currency if the request doesn't ask for the whole store.</summary>
    void HandleRequest(TriggerBuyMoreStore request)
    {
        if (request.goDirectlyToStore)
            OpenStore(section: request.storeSession, onLeft: request.onReturnToSource);
        else
            OfferMissingCurrency(request);
    }

    /// <summary>Opens the store and shows one of its sections. If the store is already open, only scrolls to the section.</summary>
    /// <param name="section">The name of the section; empty for any.</param>
    /// <param name="onLeft">Called when the player leaves the store again.</param>
    void OpenStore(string section, Action? onLeft)
    {
        StoreSectionToShow = section;
        var isAlreadyOpen = GameData.Pages.popupStack.Contains(StorePageNames.Store);
        if (isAlreadyOpen)
        {
            World.Scenes.Find<StoreController>()?.ScrollToSection(section);
            return;
        }

        onStoreLeft = onLeft;
        Send(new TriggerOpenPopup(StorePageNames.Store));
    }

    /// <summary>Opens a popup that sells exactly what the player lacks. If there is no such offer for missing materials, opens the store instead.</summary>
    void OfferMissingCurrency(TriggerBuyMoreStore request)
    {
        if (request.costData is not { } cost)
            return;

        var offer = MissingCurrencyOffer.FindOffer(cost);
        if (offer is null)
        {
            var lacksMaterials = cost.currencyType == EnumType.MATERIAL && !GameData.Wallet.CheckCost(cost);
            if (lacksMaterials)
                OpenStore(MaterialSection, onLeft: request.onReturnToSource);
            return;
        }

        var isAlreadyOpen = GameData.Pages.IsTopPopup(StorePageNames.MissingCurrency);
        if (isAlreadyOpen)
            return;

        pendingRequest = (offer, request);
        Send(new TriggerOpenPopup(StorePageNames.MissingCurrency));
    }

    /// <summary>Returns the request for which the popup was opened, and forgets it. Further calls return null.</summary>
    public (MissingCurrencyOffer Offer, TriggerBuyMoreStore StoreRequest)? TakePendingCurrencyOffer()
    {
        var request = pendingRequest;
        pendingRequest = null;
        return request;
    }

    /// <summary>Called when the player leaves the store. Informs the code that has opened it.</summary>
    public void OnStoreClosed()
    {
        StoreSectionToShow = "";
        var callback = onStoreLeft;
        onStoreLeft = null;

        // calls it a moment later, because all other code must learn first that the store is closed
        if (callback is not null)
            World.PostToMainThread(callback);
    }
}

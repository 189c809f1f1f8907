namespace Vantor.UI;

/// <summary>Opens the store for whoever sends the player there, or offers just what he lacks. What he was doing rests below.</summary>
public sealed class StoreDoor : Component
{
    readonly Listeners listeners = new();
    (StoreNeed Need, TriggerBuyMoreStore Reference)? wish;
    Action? onReturnToStore;

    /// <summary>The section that is to be seen first; empty when it doesn't matter.</summary>
    public string Session { get; private set; } = "";

    protected override void OnCreated() => listeners.Add<TriggerBuyMoreStore>(BuyMoreStore);

    protected override void OnDestroyed() => listeners.RemoveAll();

    void BuyMoreStore(TriggerBuyMoreStore wish)
    {
        if (!wish.goDirectlyToStore)
        {
            OfferMissing(wish);
            return;
        }
        Session = wish.storeSession;
        if (Containers.Get<RuntimePagesScriptable>().Data.popupStack.Contains(StorePages.Store))
        {
            // the way back stays what it was
            World.Scenes.Find<StoreController>()?.GoToStoreSession(Session);
            return;
        }
        onReturnToStore = wish.onReturnToSource;
        Send(new TriggerOpenPopup(StorePages.Store));
    }

    void OfferMissing(TriggerBuyMoreStore request)
    {
        if (request.costData is not { } cost || StoreNeed.Of(cost) is not { } need)
        {
            // some things have no pack, but a shop
            if (request.costData is { currencyType: EnumType.MATERIAL } material && !Containers.Get<RuntimePlayerWalletScriptable>().Data.CheckCost(material))
                BuyMoreStore(new("", "", "ResourcePackages", goDirectlyToStore: true, onReturnToSource: request.onReturnToSource));
            return;
        }
        if (Containers.Get<RuntimePagesScriptable>().Data.GetCurrentPopup() == StorePages.BuyMore)
            return;
        wish = (need, request);
        Send(new TriggerOpenPopup(StorePages.BuyMore));
    }

    /// <summary>What the popup was opened for; none when it was only covered for a while.</summary>
    public (StoreNeed Need, TriggerBuyMoreStore Reference)? TakeWish()
    {
        var taken = wish;
        wish = null;
        return taken;
    }

    public void Leave()
    {
        var back = onReturnToStore;
        (onReturnToStore, Session) = (null, "");
        // all have to hear first that the store is closed
        if (back is not null)
            World.Post(back);
    }
}

namespace Vantor;

/// <summary>The offers that will open by themselves, and the number of those that have done so since the start of the game.</summary>
public sealed class StoreOfferQueue
{
    readonly List<OfferBannerData> waitingOffers = [];
    OfferBannerData? selectedOffer, shownOffer;

    public static StoreOfferQueue Current => World.Current.GetSingleton<StoreOfferQueue>();

    public int OfferCountThisSession { get; private set; }

    /// <summary>Lets an offer open by itself in the city, after all other waiting pages and only while the player isn't busy.</summary>
    public void AddOffer(OfferBannerData offer)
    {
        OfferCountThisSession++;
        waitingOffers.Add(offer);
        QueueOfferPopup(canAccumulate: true);
    }

    static void QueueOfferPopup(bool canAccumulate) =>
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(StorePageNames.Offer, canAccumulate));

    /// <summary>Queues the offer popup again if some offers haven't been shown yet. Needed after the game has been reloaded.</summary>
    public void QueuePopupForWaitingOffers()
    {
        if (waitingOffers.Count > 0)
            QueueOfferPopup(canAccumulate: false);
    }

    /// <summary>Counts how often an offer has opened by itself, and stores the time of the last opening.</summary>
    static void RecordOpening(OfferBannerData offer)
    {
        var seen = GameData.Get<RuntimePlayerStoreScriptable>().Data.RegisterSeenBannerData(offer.groupId);
        (seen.amountSeen, seen.lastSeenDate) = (seen.amountSeen + 1, GameTimeController.GetServerCurrentTime());
    }

    /// <summary>Removes an offer from the queue, because it has ended or the player has opened it.</summary>
    public void RemoveOffer(OfferBannerData offer)
    {
        if (waitingOffers.Remove(offer) && waitingOffers.Count == 0)
            Send(new TriggerCancelQueuedUIPage(StorePageNames.Offer));
    }

    /// <summary>Opens the offer that the player has chosen.</summary>
    public void OpenOffer(OfferBannerData offer)
    {
        RemoveOffer(offer);
        selectedOffer = offer;
        Send(new TriggerOpenPopup(StorePageNames.Offer));
    }

    /// <summary>
    /// Returns the offer that the popup should show: the one that the player has selected, otherwise the next available one in the queue, otherwise the offer
    /// that the popup showed last. Returns null if there is none.
    /// </summary>
    public OfferBannerData? TakeNextOffer(Func<OfferBannerData, bool> isAvailable)
    {
        var next = selectedOffer;
        selectedOffer = null;
        while (next is null && waitingOffers is [var offer, ..])
        {
            waitingOffers.RemoveAt(0);
            if (isAvailable(offer))
                RecordOpening(next = offer);
        }

        return shownOffer = next ?? (shownOffer is { } last && isAvailable(last) ? last : null);
    }

    /// <summary>Marks all offers as already shown. After an offer was shown, some time must pass before its popup opens by itself again.</summary>
    sealed class StoreOfferOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen()
        {
            foreach (var offer in GameData.StoreSettings.storeData.offerBanners)
            {
                var seen = GameData.Get<RuntimePlayerStoreScriptable>().Data.RegisterSeenBannerData(offer.groupId);
                (seen.amountSeen, seen.lastSeenDate) = (1, GameTimeController.GetServerCurrentTime());
            }
        }
    }
}

namespace Vantor;

/// <summary>The offers that will open by themselves, and the number of those that have done so since the start of the game.</summary>
public sealed class StoreOfferQueue
{
    readonly List<OfferBannerData> waitingOffers = [];

    /// <summary>The offer that the player has chosen, until its popup opens.</summary>
    OfferBannerData? selectedOffer;

    /// <summary>The offer that the popup showed last.</summary>
    OfferBannerData? previousOffer;

    public static StoreOfferQueue Current => World.Current.GetSingleton<StoreOfferQueue>();

    /// <summary>How many offers have been put into the queue since the start of the game.</summary>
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

    /// <summary>Returns the record of how often an offer has opened by itself, and when it did so last.</summary>
    public static BannersSeen GetOpeningRecord(OfferBannerData offer) =>
        GameData.Get<RuntimePlayerStoreScriptable>().Data.RegisterSeenBannerData(offer.groupId);

    /// <summary>Counts how often an offer has opened by itself, and stores the time of the last opening.</summary>
    static void RecordOpening(OfferBannerData offer)
    {
        var record = GetOpeningRecord(offer);
        record.amountSeen++;
        record.lastSeenDate = GameTimeController.GetServerCurrentTime();
    }

    /// <summary>Stores that each offer has just opened by itself, so that none of them does so soon.</summary>
    static void RecordOpeningOfAllOffers()
    {
        foreach (var offer in GameData.StoreSettings.storeData.offerBanners)
        {
            var record = GetOpeningRecord(offer);
            record.amountSeen = 1;
            record.lastSeenDate = GameTimeController.GetServerCurrentTime();
        }
    }

    /// <summary>Removes an offer from the queue, because it has ended or the player has opened it.</summary>
    public void RemoveOffer(OfferBannerData offer)
    {
        var wasWaiting = waitingOffers.Remove(offer);
        if (wasWaiting && waitingOffers.Count == 0)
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
    /// Returns the offer that the popup should show: the one that the player has selected, otherwise the next available one in the queue, otherwise the
    /// previous one, if it hasn't ended. Returns null if there is none.
    /// </summary>
    public OfferBannerData? TakeNextOffer(Func<OfferBannerData, bool> isAvailable)
    {
        var nextOffer = selectedOffer ?? TakeNextWaitingOffer(isAvailable);
        selectedOffer = null;
        if (nextOffer is null && previousOffer is not null && isAvailable(previousOffer))
            nextOffer = previousOffer;

        previousOffer = nextOffer;
        return nextOffer;
    }

    /// <summary>Returns the next available offer in the queue, and counts its opening. Removes all offers before it, which are no longer available.</summary>
    OfferBannerData? TakeNextWaitingOffer(Func<OfferBannerData, bool> isAvailable)
    {
        while (waitingOffers.Count > 0)
        {
            var offer = waitingOffers[0];
            waitingOffers.RemoveAt(0);
            if (isAvailable(offer))
            {
                RecordOpening(offer);
                return offer;
            }
        }

        return null;
    }

    /// <summary>Marks all offers as already shown. After an offer was shown, some time must pass before its popup opens by itself again.</summary>
    sealed class StoreOfferOneTimeHints : IOneTimeHints
    {
        public void MarkAllHintsAsSeen() => RecordOpeningOfAllOffers();
    }
}

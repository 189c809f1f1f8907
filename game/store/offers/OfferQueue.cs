namespace Vantor;

/// <summary>The offers that wait to be shown, and how many have shown themselves since the game began.</summary>
public sealed class OfferQueue
{
    readonly List<OfferBannerData> waiting = [];
    OfferBannerData? chosen, shown;

    public static OfferQueue Now => World.Current.Slot<OfferQueue>();

    public int AutoOfferCount { get; private set; }

    /// <summary>Opens an offer by itself, once nothing else is shown.</summary>
    public void Add(OfferBannerData offer)
    {
        AutoOfferCount++;
        waiting.Add(offer);
        Announce(canAccumulate: true);
    }

    static void Announce(bool canAccumulate) => EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(StorePages.Offer, canAccumulate));

    /// <summary>The game may have begun anew before the player saw what waits.</summary>
    public void Remind()
    {
        if (waiting.Count > 0)
            Announce(canAccumulate: false);
    }

    /// <summary>It has opened by itself once more.</summary>
    static void Count(OfferBannerData offer)
    {
        var seen = Containers.Get<RuntimePlayerStoreScriptable>().Data.RegisterSeenBannerData(offer.groupId);
        (seen.amountSeen, seen.lastSeenDate) = (seen.amountSeen + 1, GameTimeController.GetServerCurrentTime());
    }

    /// <summary>Each comes again after its own pause.</summary>
    sealed class FirstTimes : IFirstTimes
    {
        public void MarkSeen()
        {
            foreach (var offer in Containers.Get<SettingsIAPStoreScriptable>().Data.storeData.offerBanners)
            {
                var seen = Containers.Get<RuntimePlayerStoreScriptable>().Data.RegisterSeenBannerData(offer.groupId);
                (seen.amountSeen, seen.lastSeenDate) = (1, GameTimeController.GetServerCurrentTime());
            }
        }
    }

    /// <summary>It has ended, or the player has found it: it doesn't open by itself any more.</summary>
    public void Drop(OfferBannerData offer)
    {
        if (waiting.Remove(offer) && waiting.Count == 0)
            Send(new TriggerCancelQueuedUIPage(StorePages.Offer));
    }

    /// <summary>Opens the offer that the player has chosen.</summary>
    public void Open(OfferBannerData offer)
    {
        Drop(offer);
        chosen = offer;
        Send(new TriggerOpenPopup(StorePages.Offer));
    }

    /// <summary>The chosen offer, or the one that waits longest; those that have ended meanwhile are left out. A window that has made way for a tap comes again with the same.</summary>
    public OfferBannerData? Take(Func<OfferBannerData, bool> isOn)
    {
        var next = chosen;
        chosen = null;
        while (next is null && waiting is [var offer, ..])
        {
            waiting.RemoveAt(0);
            if (isOn(offer))
                Count(next = offer);
        }
        return shown = next ?? (shown is { } last && isOn(last) ? last : null);
    }
}

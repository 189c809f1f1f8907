namespace Vantor.UI;

/// <summary>Shows a poster for each relic of the current season.</summary>
public sealed class SeasonPassRelicItemsView : Component
{
    /// <summary>Angles at which the posters hang, in degrees. Further posters repeat them in the same order.</summary>
    static readonly float[] posterAngles = [-2.5f, 2, -1.2f];

    public SceneObject content = null!;

    readonly ObjectPool<RelicItemView> relicItemViewPool = new();
    readonly SingleTaskRunner collectRunner = new();

    public static SeasonPassRelicItemsView Build(SceneObject parent) => parent.Add<SeasonPassRelicItemsView>(view => view.content = parent);

    /// <summary>Shows a poster for each relic of the season.</summary>
    public void Fill()
    {
        // removes the posters that are shown now
        relicItemViewPool.DespawnAll();

        // all relics of a season are found in the same auction
        var (pin, auction) = GetAuctionByRelicItem();
        foreach (var relic in CurrentSeason.SeasonOfPlayerPass?.relicItems ?? [])
        {
            var posterIndex = relicItemViewPool.Count;
            var poster = relicItemViewPool.Spawn(RelicItemView.PosterTemplate, content);
            poster.Object.LocalEulerAngles = new(0, 0, posterAngles[posterIndex % posterAngles.Length]);
            poster.Fill(relic, CollectPoints, pin, auction);
        }
    }

    /// <summary>Updates the state of all relics.</summary>
    public void UpdateView()
    {
        for (var index = 0; index < relicItemViewPool.Count; index++)
            relicItemViewPool[index].UpdateState();
    }

    public bool AreAllIRelicItemsCollected => relicItemViewPool.poolList.All(static view => view.currentState == RelicItemView.State.COLLECTED);

    /// <summary>Returns the auction in which all relics can be found, and its place on the map. Both are null if the settings contain none.</summary>
    static (GameplayPinData? Pin, SettingsAuctionData? Auction) GetAuctionByRelicItem()
    {
        var pin = GameData.MapPinSettings.GetPinsByType(MapPinType.SEASON).FirstOrDefault();
        if (pin is null)
        {
            VtrLogger.LogException("Season pin not found, go button will not work!");
            return default;
        }

        var auction = pin.auctionsData.FirstOrDefault()?.auction;
        if (auction is null)
        {
            VtrLogger.LogException("Season pin does not have auctions, go button will not work!");
            return default;
        }

        return (pin, auction);
    }

    void CollectPoints(RelicItem relicItem) => collectRunner.RunUnlessBusy(() => RequestPoints(relicItem.itemConfigId)).Forget();

    async Task RequestPoints(string itemConfigId)
    {
        // names the relic in the analytics event about this request
        Send(new TriggerVirtualTransactionExtraInfo(itemConfigId));
        var result = await SeasonPassRequests.PostCollectRelicPointsRequest(CurrentSeason.PlayerPass.id, itemConfigId);
        if (!result.isSuccess && !IsDestroyed)
            Send(new TriggerOpenPopup("IN_GENERIC_ERROR"));
    }
}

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

    public void Fill()
    {
        Dispose();
        var (pin, auction) = GetAuctionByRelicItem();
        foreach (var relic in CurrentSeason.SeasonOfPlayerPass?.relicItems ?? [])
        {
            var view = relicItemViewPool.Spawn(RelicItemView.PosterTemplate, content);
            view.Object.LocalEulerAngles = new(0, 0, posterAngles[(relicItemViewPool.Count - 1) % posterAngles.Length]);
            view.Fill(relic, relic => CollectPoints(relic), pin, auction);
        }
    }

    public void UpdateView()
    {
        for (var index = 0; index < relicItemViewPool.Count; index++)
            relicItemViewPool[index].UpdateState();
    }

    public bool AreAllIRelicItemsCollected => relicItemViewPool.poolList.All(static view => view.currentState == RelicItemView.State.COLLECTED);

    public void Dispose() => relicItemViewPool.DespawnAll();

    static (GameplayPinData? Pin, SettingsAuctionData? Auction) GetAuctionByRelicItem()
    {
        if (GameData.MapPinSettings.GetPinsByType(MapPinType.SEASON) is not [var pin, ..])
        {
            VtrLogger.LogException("Season pin not found, go button will not work!");
            return default;
        }

        if (pin.auctionsData is [{ auction: { } auction }, ..])
            return (pin, auction);

        VtrLogger.LogException("Season pin does not have auctions, go button will not work!");
        return default;
    }

    void CollectPoints(RelicItem relicItem) => collectRunner.RunUnlessBusy(async () =>
    {
        Send(new TriggerVirtualTransactionExtraInfo(relicItem.itemConfigId));
        if (!(await SeasonPassRequests.PostCollectRelicPointsRequest(CurrentSeason.PlayerPass.id, relicItem.itemConfigId)).isSuccess && !IsDestroyed)
            Send(new TriggerOpenPopup("IN_GENERIC_ERROR"));
    }).Forget();
}

namespace Vantor;

/// <summary>Runs the part of an auction in which the items are taken out of a sold storage unit, by the player or by the rival who bought it.</summary>
public class AuctionCollectController : Component
{
    const float PlayerItemSeconds = 0.18f, BoxSeconds = 0.2f, MaxTrashItemSeconds = 0.05f, PanelPauseSeconds = 0.5f, DoorSeconds = 2;

    public AddressableScriptableReference<SettingsClassicAuctionGameplayScriptable> settingsScriptable = new();
    public AddressableScriptableReference<RuntimeGameplayScriptable> runtimeGameplay = new();
    public AuctionCollectView view = null!;
    public PlayAudioData collectAll = new() { audioClip = AudioList.AUCTION_COLLECT_ALL };

    readonly Listeners listeners = new();
    AuctionAutoCameraController? autoCameraController;

    public bool isPlayerCollecting { get; private set; }

    /// <summary>True while the worthless items of the storage unit are removed automatically.</summary>
    public bool isBulkCollecting { get; private set; }
    public bool finishedBulkCollecting { get; private set; }

    /// <summary>True if the player has skipped the part in which the items of this storage unit are collected.</summary>
    public bool skipCollect { get; private set; }

    RuntimeGameplayData Gameplay => runtimeGameplay.Value.Data;

    public void Initialize(AuctionAutoCameraController cameraController) => autoCameraController = cameraController;

    protected override void OnCreated() => listeners
        .Add<TriggerAuctionCollect>(e => StartRoutine(ExecuteCollectFlow(e.ignoreCollectUnitsList, e.onlyUnitIndex)))
        .Add<OnAuctionItemClicked>(e =>
        {
            if (isPlayerCollecting && !view.collectingAll && !isBulkCollecting)
                Send(new OnItemCollectAttempt(e.itemView.GetItemAtTop(), true));
        })
        .Add<TriggerSkipCollect>(_ => skipCollect = true);

    protected override void OnDestroyed() => listeners.RemoveAll();

    IEnumerator ExecuteCollectFlow(List<int> ignoredUnits, int onlyUnitIndex)
    {
        for (var index = Gameplay.auctionUnitModels.Count - 1; index >= 0; index--)
            if (!ignoredUnits.Contains(index) && (onlyUnitIndex < 0 || index == onlyUnitIndex))
                yield return CollectUnit(index);
        Send(new OnAuctionCollectFinished());
    }

    IEnumerator CollectUnit(int index)
    {
        finishedBulkCollecting = skipCollect = false;
        Gameplay.currentUnitIndex = index;
        var unit = Gameplay.auctionUnitModels[index];
        view.SetUnit(unit);
        view.resultsGroup.Reset();
        yield return autoCameraController!.FocusOnUnit(index);
        var bidderShown = view.FillBotThumb();
        if (Gameplay.selectedAuction.sneakPeek)
        {
            unit.unitView!.SetDoorTransitionDirectly(true);
            if (index > 0 && Gameplay.auctionUnitModels[index - 1].unitView is { } previousView && previousView != unit.unitView)
            {
                previousView.ResetDoorState();
                previousView.HideLock();
            }

            yield return new WaitSeconds(DoorSeconds);
        }

        yield return new WaitForTasks(bidderShown);

        // starts to listen now, because the page with the storage unit's result may close before this method has finished
        var closed = new WaitForEvent<OnCollectResultsClosed>();
        var isOwned = unit.IsOwnedByPlayer();

        // opens the page before the worthless items are removed, so that the player can also skip their removal
        view.OpenPage();
        yield return ExecuteBulkCollectFlow(unit.GetItemViews(), isOwned);
        if (!view.HasRemainingItems)
            view.ShowUnitResult();
        else if (isOwned)
        {
            var collected = new WaitForEvent<OnAllItemsCollected>();
            isPlayerCollecting = true;
            yield return collected;
            isPlayerCollecting = false;
        }
        else
            yield return AutoCollectItems(unit.GetItemViews(), isPlayer: false);
        yield return closed;
    }

    IEnumerator ExecuteBulkCollectFlow(List<ItemView> itemViews, bool isPlayer)
    {
        isBulkCollecting = true;
        view.UpdateVisuals();
        if (!skipCollect)
            yield return CollectTrash(itemViews, isPlayer);
        if (!skipCollect)
            yield return new WaitSeconds(PanelPauseSeconds);
        if (!skipCollect)
        {
            view.resultsGroup.Toggle(true);
            yield return new WaitSeconds(PanelPauseSeconds);
        }

        isBulkCollecting = false;
        finishedBulkCollecting = true;
        view.UpdateVisuals();
    }

    IEnumerator CollectTrash(List<ItemView> itemViews, bool isPlayer)
    {
        var interval = MathF.Min(1f / Math.Max(1, itemViews.Count), MaxTrashItemSeconds);
        var isFirst = true;
        foreach (var item in itemViews.ToArray())
        {
            if (item.itemData is not { isTrash: true })
                continue;
            yield return new WaitSeconds(interval);
            Send(new OnItemCollectAttempt(item, isPlayer));
            if (isFirst)
                view.AnimateJunkText();
            isFirst = false;
        }
    }

    /// <summary>Collects the given items one after another. Boxes come last.</summary>
    public IEnumerator AutoCollectItems(List<ItemView> items, bool isPlayer)
    {
        var unitIndex = view.GetCurrentUnitIndex();
        var sorted = items.Where(static item => item.box is null && !item.startedCollecting && !item.IsDestroyed).OrderByDescending(GetItemSortScore).ToArray();
        var boxes = Array.FindAll(sorted, static item => item.IsBoxWithItem);
        var looseItems = Array.FindAll(sorted, static item => !item.IsBoxWithItem);
        if (!isPlayer)
            Send(new TriggerAudio(collectAll));
        var looseItemsCollected = new WaitForEvent<AllNonBoxesCollected>();
        var interval = isPlayer ? PlayerItemSeconds : settingsScriptable.Value.Data.botCollectTimePerItem;
        foreach (var item in looseItems)
        {
            if (!skipCollect)
                yield return new WaitSeconds(interval);
            Send(new OnItemCollectAttempt(item, isPlayer));
        }

        while (looseItems.Length > 0 && !skipCollect && looseItemsCollected.keepWaiting)
            yield return null;
        looseItemsCollected.Cancel();
        foreach (var box in boxes)
        {
            if (!skipCollect)
                yield return new WaitSeconds(BoxSeconds);
            var isOpen = false;
            var boxListener = new Listeners().Add<OnItemCollected>(e => isOpen |= e.itemView == box);
            Send(new OnItemCollectAttempt(box, isPlayer));
            while (!skipCollect && !isOpen)
                yield return null;
            boxListener.RemoveAll();
        }

        if (!skipCollect && isPlayer)
            StartRoutine(view.AutoCollectSafeCheck(unitIndex));
    }

    static double GetItemSortScore(ItemView view)
    {
        var item = view.itemData!;
        var kind = view.itemData!.Definition;
        return (item.isBox ? 0 : 10_000_000) + (kind.rarity == Rarity.UNCOMMON ? 1_000_000 : 0) + (kind.IsFrame() ? 100_000 : 0)
            + (kind.HasCollection() ? 0 : 10_000) - 1000 * (int)kind.rarity - item.price / 10_000_000.0;
    }
}

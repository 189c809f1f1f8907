namespace Vantor;

/// <summary>Runs the part of an auction in which the items are taken out of a sold storage unit, by the player or by the rival who bought it.</summary>
public class AuctionCollectController : Component
{
    /// <summary>The pause before each item or box that is collected automatically, in seconds.</summary>
    const float PlayerItemSeconds = 0.18f, BoxSeconds = 0.2f, MaxTrashItemSeconds = 0.05f;

    const float PanelPauseSeconds = 0.5f, DoorSeconds = 2;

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
        .Add<OnAuctionItemClicked>(click => CollectTappedItem(click.itemView))
        .Add<TriggerSkipCollect>(_ => skipCollect = true);

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Collects the items of the sold storage units, beginning with the last unit.</summary>
    /// <param name="ignoredUnits">The indices of storage units whose items stay there.</param>
    /// <param name="onlyUnitIndex">The only storage unit whose items are collected, or -1 for all units.</param>
    IEnumerator ExecuteCollectFlow(List<int> ignoredUnits, int onlyUnitIndex)
    {
        for (var index = Gameplay.auctionUnitModels.Count - 1; index >= 0; index--)
        {
            var isRequested = onlyUnitIndex < 0 || index == onlyUnitIndex;
            if (isRequested && !ignoredUnits.Contains(index))
                yield return CollectUnit(index);
        }

        Send(new OnAuctionCollectFinished());
    }

    /// <summary>Shows a storage unit and the bidder who has bought it, lets its items be collected, and waits until its result is closed.</summary>
    IEnumerator CollectUnit(int index)
    {
        finishedBulkCollecting = skipCollect = false;
        Gameplay.currentUnitIndex = index;
        var unit = Gameplay.auctionUnitModels[index];
        view.SetUnit(unit);
        view.resultsGroup.Reset();

        yield return autoCameraController!.FocusOnUnit(index);
        var bidderShown = view.FillBotThumb();

        // in these auctions, the doors were shut again after a short look at the items
        if (Gameplay.selectedAuction.sneakPeek)
            yield return OpenRoom(index);
        yield return new WaitForTasks(bidderShown);

        // starts to listen now, because the page with the storage unit's result may close before this method has finished
        var resultClosed = new WaitForEvent<OnCollectResultsClosed>();

        // opens the page before the worthless items are removed, so that the player can also skip their removal
        view.OpenPage();
        var isOwned = unit.IsOwnedByPlayer();
        yield return ExecuteBulkCollectFlow(unit.GetItemViews(), isOwned);

        if (!view.HasRemainingItems)
            view.ShowUnitResult();
        else if (isOwned)
            yield return WaitForPlayerToCollect();
        else
            yield return AutoCollectItems(unit.GetItemViews(), isPlayer: false);
        yield return resultClosed;
    }

    /// <summary>Opens the door to a storage unit, and shuts the door to the unit before it, unless both units use the same room.</summary>
    IEnumerator OpenRoom(int unitIndex)
    {
        var room = Gameplay.auctionUnitModels[unitIndex].unitView!;
        room.SetDoorTransitionDirectly(doOpen: true);

        var previousRoom = unitIndex > 0 ? Gameplay.auctionUnitModels[unitIndex - 1].unitView : null;
        if (previousRoom is not null && previousRoom != room)
            ShutDoorWithoutLock(previousRoom);
        yield return new WaitSeconds(DoorSeconds);
    }

    static void ShutDoorWithoutLock(AuctionSpaceView room)
    {
        room.ResetDoorState();
        room.HideLock();
    }

    /// <summary>Lets the player tap the items, until all of them are collected.</summary>
    IEnumerator WaitForPlayerToCollect()
    {
        var allCollected = new WaitForEvent<OnAllItemsCollected>();
        isPlayerCollecting = true;
        yield return allCollected;
        isPlayerCollecting = false;
    }

    /// <summary>Collects the item that the player has tapped, or one that lies on top of it.</summary>
    void CollectTappedItem(ItemView tappedItem)
    {
        var canCollect = isPlayerCollecting && !isBulkCollecting && !view.collectingAll;
        if (canCollect)
            StartCollecting(tappedItem.GetItemAtTop(), isPlayer: true);
    }

    /// <summary>Tells the view to collect an item.</summary>
    static void StartCollecting(ItemView item, bool isPlayer) => Send(new OnItemCollectAttempt(item, isPlayer));

    /// <summary>Removes the worthless items, and then shows the panel with the value of the collected items.</summary>
    IEnumerator ExecuteBulkCollectFlow(List<ItemView> itemViews, bool isPlayer)
    {
        isBulkCollecting = true;
        view.UpdateVisuals();
        yield return CollectTrashAndShowPanel(itemViews, isPlayer);

        isBulkCollecting = false;
        finishedBulkCollecting = true;
        view.UpdateVisuals();
    }

    /// <summary>Ends early if the player presses "skip".</summary>
    IEnumerator CollectTrashAndShowPanel(List<ItemView> itemViews, bool isPlayer)
    {
        if (skipCollect)
            yield break;
        yield return CollectTrash(itemViews, isPlayer);

        if (skipCollect)
            yield break;
        yield return new WaitSeconds(PanelPauseSeconds);

        if (skipCollect)
            yield break;
        view.resultsGroup.ShowPanel();
        yield return new WaitSeconds(PanelPauseSeconds);
    }

    /// <summary>Removes the worthless items one after another.</summary>
    IEnumerator CollectTrash(List<ItemView> itemViews, bool isPlayer)
    {
        // the more items there are, the faster the worthless ones disappear
        var pauseSeconds = MathF.Min(1f / Math.Max(1, itemViews.Count), MaxTrashItemSeconds);
        var trash = itemViews.FindAll(static view => view.itemData is { isTrash: true });
        for (var index = 0; index < trash.Count; index++)
        {
            yield return new WaitSeconds(pauseSeconds);
            StartCollecting(trash[index], isPlayer);

            // a text says once that these items are worthless
            if (index == 0)
                view.AnimateJunkText();
        }
    }

    /// <summary>Collects the given items one after another. Boxes come last.</summary>
    public IEnumerator AutoCollectItems(List<ItemView> items, bool isPlayer)
    {
        var unitIndex = view.GetCurrentUnitIndex();
        var sortedItems = SortItemsToCollect(items);
        var boxes = Array.FindAll(sortedItems, static item => item.IsBoxWithItem);
        var looseItems = Array.FindAll(sortedItems, static item => !item.IsBoxWithItem);

        // this sound announces that a rival collects the items
        if (!isPlayer)
            Send(new TriggerAudio(collectAll));
        yield return CollectLooseItems(looseItems, isPlayer);
        foreach (var box in boxes)
            yield return CollectBox(box, isPlayer);

        // makes sure that no item is left because of a fault, which would stop the auction
        if (!skipCollect && isPlayer)
            StartRoutine(view.AutoCollectSafeCheck(unitIndex));
    }

    /// <summary>Returns the items in the order of their collection. Leaves out those in boxes, because they are collected together with their box.</summary>
    static ItemView[] SortItemsToCollect(List<ItemView> items) => items
        .Where(static item => item.box is null && !item.startedCollecting && !item.IsDestroyed)
        .OrderByDescending(GetItemSortScore)
        .ToArray();

    /// <summary>Collects items that aren't in boxes, and waits until the last one is collected.</summary>
    IEnumerator CollectLooseItems(ItemView[] looseItems, bool isPlayer)
    {
        if (looseItems.Length == 0)
            yield break;

        // starts to listen now, because this event may come before the method waits for it
        var allCollected = new WaitForEvent<AllNonBoxesCollected>();
        var pauseSeconds = isPlayer ? PlayerItemSeconds : settingsScriptable.Value.Data.botCollectTimePerItem;
        foreach (var item in looseItems)
        {
            if (!skipCollect)
                yield return new WaitSeconds(pauseSeconds);
            StartCollecting(item, isPlayer);
        }

        while (!allCollected.eventOccurred && !skipCollect)
            yield return null;
        allCollected.Cancel();
    }

    /// <summary>Collects a box with its items, and waits until this is done.</summary>
    IEnumerator CollectBox(ItemView box, bool isPlayer)
    {
        if (!skipCollect)
            yield return new WaitSeconds(BoxSeconds);

        var isCollected = false;
        var boxListener = new Listeners().Add<OnItemCollected>(e =>
        {
            if (e.itemView == box)
                isCollected = true;
        });
        StartCollecting(box, isPlayer);
        while (!skipCollect && !isCollected)
            yield return null;
        boxListener.RemoveAll();
    }

    /// <summary>Returns a number that is higher the earlier an item is collected. Each criterion outweighs all that follow it.</summary>
    static double GetItemSortScore(ItemView view)
    {
        var item = view.itemData!;
        var definition = item.Definition;
        var score = 0;
        if (!item.isBox)
            score += 10_000_000;

        // uncommon items come even before common ones
        if (definition.rarity == Rarity.UNCOMMON)
            score += 1_000_000;
        if (definition.IsFrame())
            score += 100_000;
        if (!definition.HasCollection())
            score += 10_000;

        // apart from that, the rarer an item is, the later it comes
        score -= 1000 * (int)definition.rarity;

        // this fraction only decides between items with the same score: the cheapest one comes first
        return score - GetFractionOfHighestPrice(item);
    }

    /// <summary>Returns an item's price as a fraction of a price that no item reaches.</summary>
    public static double GetFractionOfHighestPrice(RuntimeItemData item)
    {
        const double aboveAllPrices = 10_000_000;
        return item.price / aboveAllPrices;
    }
}

using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>
/// The notice board's page for the Big 5 collections. Each item is behind a vault door, which has a bolt for each task that unlocks the item's auction.
/// </summary>
public partial class BigTasksPage : Component
{
    const float OpenSeconds = 0.9f;

    public TabGroup collectionTabGroup = null!;
    public Big5CollectionItemButton[] itemButtons = [];
    public BigTaskUnit[] taskRows = [];
    public RequiredLevelCard level = null!;
    public VaultDoorView vaultDoor = null!;
    public Text itemNameText = null!, itemStateText = null!;
    public UIItemCard itemCard = null!;
    public Text[] requiredLevelTexts = [];
    public ButtonUI auctionButton = null!, collectionButton = null!;

    readonly Listeners listeners = new();
    GameplayPinData[] pins = [];
    Big5CollectionItem shownItem;
    bool isOpening;

    static PlayerAuctionsBigTasksData Record => GameData.Player.playerAuctionsBigTasks;

    static RuntimeHubTasksData BoardState => GameData.Get<RuntimeHubTasksScriptable>().Data;

    /// <summary>Fills the page when it is opened.</summary>
    void Fill()
    {
        listeners
            .Add<OnBigTasksChange>(_ => UnlockTabs())
            .Add<OnPlayerDataChanged>(_ => FillInfo())
            .Add<OnBigTaskAdvanceOrder>(OnTasksCompleted);
        pins = [.. GameData.MapPinSettings.EnabledBig5Pins];
        FillTabs();
        SelectFirstCollection();
    }

    /// <summary>Locks the tabs of collections for which the player has no tasks yet. They show the level that unlocks them.</summary>
    void FillTabs()
    {
        foreach (var (index, pin) in pins.Index().Take(requiredLevelTexts.Length))
        {
            var hasTasks = Record.GetPinAuctionBigTasksData(pin.id) is not null;
            collectionTabGroup.tabs[index].SetTabState(hasTasks ? Tab.TabState.DESELECTED : Tab.TabState.LOCKED, force: true);

            // this text is only visible while the tab is locked. The level is that of the collection's first auction
            var firstItem = new Big5CollectionItem(pin, AuctionNumber: 1);
            requiredLevelTexts[index].Localize(new(TextTables.HubTasks, "tab_unlock_level"), firstItem.UnreachedRequiredLevel);
        }
    }

    /// <summary>
    /// Selects the collection that another page has requested. Without a request, selects one whose next item can be won, or else the one with the next task.
    /// </summary>
    void SelectFirstCollection()
    {
        // the request names a set of tasks, which belongs to one item of a collection
        var requestedTasks = Record.info.Find(static set => set.bigTasksId == BoardState.bigTasksIdSelected);
        BoardState.bigTasksIdSelected = "";

        // each collection has a map pin, and a tab on this page
        var pinId = requestedTasks?.gameplayPinId ?? FindWinnablePin()?.id ?? FindNextTasks()?.gameplayPinId;
        var pinIndex = Array.FindIndex(pins, pin => pin.id == pinId);
        if (pinIndex >= 0)
            collectionTabGroup.SetSelectedTab(collectionTabGroup.tabs[pinIndex], forceRefresh: true);

        // the tab has selected an item of the collection itself, which isn't always the requested one
        if (requestedTasks is not null)
        {
            var requestedItem = new Big5CollectionItem(shownItem.Pin, requestedTasks.auctionOrder);
            SelectItem(requestedItem);
        }
    }

    GameplayPinData? FindWinnablePin() => Array.Find(pins, static pin => Big5CollectionItem.GetNextItem(pin).CanBeWon);

    static AuctionBigTasksData? FindNextTasks() => Record.GetNextBigTask().Set ?? Record.info.FirstOrDefault();

    /// <summary>
    /// Unlocks the tabs of collections that have just become available. Rewards on this page can raise the player's level, which unlocks the next collection.
    /// </summary>
    void UnlockTabs()
    {
        foreach (var tab in collectionTabGroup.tabs)
            if (tab.tabState == Tab.TabState.LOCKED && Record.GetPinAuctionBigTasksData(tab.id) is not null)
                tab.SetTabState(Tab.TabState.DESELECTED, force: true);
    }

    /// <summary>Marks all tasks and all unlocked auctions as seen when the page is closed.</summary>
    void Close()
    {
        listeners.RemoveAll();
        Big5CollectionOneTimeHints.MarkAuctionsAsSeen();
        foreach (var task in Record.info.SelectMany(static set => set.bigTasks))
            task.MarkIsNew(false);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the collection of a tab. Selects its first item that the player hasn't won yet.
    /// If that item's auction is still locked, selects the item for which the player has tasks now.</summary>
    void ChangeCollectionTab(Tab tab)
    {
        var tabIndex = collectionTabGroup.GetTabIndex(tab);
        if (tabIndex < 0 || tabIndex >= pins.Length)
            return;

        var pin = pins[tabIndex];
        var nextItem = Big5CollectionItem.GetNextItem(pin);
        var currentTasks = nextItem.CurrentCollectionTasks;
        var hasTasks = currentTasks?.bigTasks.Length > 0;
        if (hasTasks && !nextItem.CanBeWon)
        {
            var itemWithTasks = new Big5CollectionItem(pin, currentTasks!.auctionOrder);
            SelectItem(itemWithTasks);
        }
        else
            SelectItem(nextItem);
    }

    /// <summary>Shows an item with the tasks that unlock its auction.</summary>
    internal void SelectItem(Big5CollectionItem item)
    {
        shownItem = item;
        Record.selectedTabBigTasksId = item.Pin.id;
        FillInfo();
    }

    /// <summary>Called when all tasks for an item are done. Plays an animation in which a vault opens, and then shows the tasks for the next item.</summary>
    void OnTasksCompleted(OnBigTaskAdvanceOrder change)
    {
        var isShown = change.pinId == shownItem.Pin?.id;
        if (isShown && !isOpening)
            StartRoutine(nameof(OpenVault), OpenVault());
    }

    IEnumerator OpenVault()
    {
        isOpening = true;
        try
        {
            yield return vaultDoor.PlayOpening(OpenSeconds);
        }
        finally
        {
            // allows updates of the page again, even if it was closed during the animation
            isOpening = false;
        }

        FillInfo();
    }

    /// <summary>Updates the whole page for the selected item. Waits until the animation of an opening vault has ended.</summary>
    void FillInfo()
    {
        var hasSelectedItem = shownItem.Pin is not null;
        if (isOpening || !hasSelectedItem)
            return;

        FillItemButtons();
        var tasks = shownItem.UnfinishedTasks;
        var hasTasks = tasks is not null;
        vaultDoor.ShowDoorForItem(shownItem, tasks);
        FillItemCard();
        PlaceItemCard(isBesideVault: hasTasks);

        // the rows are hidden if there are no tasks
        for (var index = 0; index < taskRows.Length; index++)
            taskRows[index].UpdateContent(tasks, taskOrder: index + 1);
        FillItemState(hasTasks);
    }

    /// <summary>Shows all items of the selected item's collection.</summary>
    void FillItemButtons()
    {
        for (var index = 0; index < itemButtons.Length; index++)
        {
            var item = new Big5CollectionItem(shownItem.Pin, AuctionNumber: index + 1);
            itemButtons[index].ShowItem(this, item, isSelected: item.AuctionNumber == shownItem.AuctionNumber);
        }
    }

    void FillItemCard()
    {
        var itemId = shownItem.CollectionSlot?.itemConfigId;
        if (itemId is null)
            return;

        itemNameText.Content = shownItem.DisplayName;
        itemCard.Fill(BasePreAuctionView.CreateDisplayItem(itemId)).Forget();
    }

    /// <summary>Shows what the player can do with the selected item now: the text about its state, the required level and the buttons.</summary>
    void FillItemState(bool hasTasks)
    {
        var missingItemHint = shownItem.MissingItemHint;
        if (missingItemHint is null)
            itemStateText.Localize(new(TextTables.HubTasks, GetStateTextKey(hasTasks)), shownItem.UnreachedRequiredLevel);
        else
            itemStateText.Content = missingItemHint;

        var needsOnlyLevel = shownItem.AreTasksDone && !shownItem.IsWon;
        level.ShowRequiredLevel(needsOnlyLevel ? shownItem.UnreachedRequiredLevel : 0);

        var canBePlaced = shownItem.IsWon && !shownItem.IsPlacedInCollection && missingItemHint is null;
        auctionButton.Object.SetActive(shownItem.CanBeWon);
        collectionButton.Object.SetActive(canBePlaced);
    }

    /// <summary>Returns the key of the text about the selected item's state.</summary>
    string GetStateTextKey(bool hasTasks)
    {
        if (shownItem.IsPlacedInCollection)
            return "find_placed";
        if (shownItem.IsWon)
            return "find_won";
        if (shownItem.CanBeWon)
            return "find_open";
        if (shownItem.AreTasksDone)
            return "find_level";
        if (!hasTasks)
            return "find_locked";
        return shownItem.UnreachedRequiredLevel > 0 ? "find_tasks_level" : "find_tasks";
    }

    void GoToAuction()
    {
        var auctionId = shownItem.Pin.auctionsData[shownItem.AuctionNumber - 1].auctionId;
        HubTasksController.CloseAndGo(() => HelperCore.GoToGameplayPin(auctionId, pinId: null, enterPin: true));
    }

    static void GoToCollections() => HubTasksController.CloseAndGo(static () => HelperCity.GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true));
}

using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>
/// The notice board's page for the Big 5 collections. Each item is behind a vault door, which has a bolt for each task that unlocks the item's auction.
/// </summary>
public partial class BigTasksPage : Component
{
    const float OpenSeconds = 0.9f, CardMoveSeconds = 0.35f;

    public TabGroup collectionTabGroup = null!;
    public Big5CollectionItemButton[] itemButtons = [];
    public BigTaskUnit[] taskRows = [];
    public RequiredLevelCard requiredLevelCard = null!;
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
            .Add<OnPlayerDataChanged>(_ => ShowSelectedItem())
            // sent when all tasks for an item are done, and the player gets those for the next item
            .Add<OnBigTaskAdvanceOrder>(OnTasksCompleted);

        // each collection has a pin on the map, and a tab on this page
        pins = [.. GameData.MapPinSettings.EnabledBig5Pins];
        FillTabs();
        SelectFirstItem();
    }

    /// <summary>Locks the tabs of collections for which the player has no tasks yet. They show the level that unlocks them.</summary>
    void FillTabs()
    {
        foreach (var (index, pin) in pins.Index().Take(requiredLevelTexts.Length))
        {
            var hasTasks = Record.GetPinAuctionBigTasksData(pin.id) is not null;
            collectionTabGroup.tabs[index].SetTabState(hasTasks ? Tab.TabState.DESELECTED : Tab.TabState.LOCKED, force: true);

            // this text is only visible while the tab is locked
            var firstItem = new Big5CollectionItem(pin, AuctionNumber: 1);
            requiredLevelTexts[index].Localize(new(TextTables.HubTasks, "tab_unlock_level"), firstItem.UnreachedRequiredLevel);
        }
    }

    /// <summary>Selects the item that another page has requested. Without a request, selects a collection whose next item can be won.
    /// If there is none, selects the collection with the next task.</summary>
    void SelectFirstItem()
    {
        var requestedTasks = TakeRequestedTasks();
        if (requestedTasks is null)
        {
            SelectCollection(FindWinnablePin()?.id ?? FindNextTasks()?.gameplayPinId);
            return;
        }

        SelectCollection(requestedTasks.gameplayPinId);
        SelectItem(new(shownItem.Pin, AuctionNumber: requestedTasks.auctionOrder));
    }

    /// <summary>Selects the tab of a collection. This also selects the item with which the player can continue.</summary>
    void SelectCollection(string? pinId)
    {
        var tabIndex = Array.FindIndex(pins, pin => pin.id == pinId);
        if (tabIndex >= 0)
            collectionTabGroup.SetSelectedTab(collectionTabGroup.tabs[tabIndex], forceRefresh: true);
    }

    /// <summary>Returns the tasks that another page has asked to show, and forgets this request. Returns null if there is no request.</summary>
    static AuctionBigTasksData? TakeRequestedTasks()
    {
        var requestedTasks = Record.info.Find(static tasks => tasks.bigTasksId == BoardState.bigTasksIdSelected);
        BoardState.bigTasksIdSelected = "";
        return requestedTasks;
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

    /// <summary>Shows the collection of a tab. Selects the item with which the player can continue.</summary>
    void ChangeCollectionTab(Tab tab)
    {
        var tabIndex = collectionTabGroup.GetTabIndex(tab);
        if (tabIndex >= 0 && tabIndex < pins.Length)
            SelectItem(GetItemToContinue(pins[tabIndex]));
    }

    /// <summary>
    /// Returns the collection's first item that the player hasn't won yet. If its auction is still locked, returns the item for which the player has tasks now.
    /// </summary>
    static Big5CollectionItem GetItemToContinue(GameplayPinData pin)
    {
        var firstMissingItem = Big5CollectionItem.GetNextItem(pin);
        if (firstMissingItem.CanBeWon)
            return firstMissingItem;

        var collectionTasks = Record.GetPinAuctionBigTasksData(pin.id);
        if (collectionTasks is null || collectionTasks.bigTasks.Length == 0)
            return firstMissingItem;

        return new(pin, AuctionNumber: collectionTasks.auctionOrder);
    }

    /// <summary>Shows an item with the tasks that unlock its auction.</summary>
    internal void SelectItem(Big5CollectionItem item)
    {
        shownItem = item;
        Record.selectedTabBigTasksId = item.Pin.id;
        ShowSelectedItem();
    }

    /// <summary>Called when all tasks for an item are done. If the page shows this item, opens its vault.</summary>
    void OnTasksCompleted(OnBigTaskAdvanceOrder change)
    {
        var isShown = change.pinId == shownItem.Pin?.id;
        if (isShown && !isOpening)
            StartRoutine(nameof(OpenVault), OpenVault());
    }

    /// <summary>Opens the vault of the item whose tasks are done. The item's card then takes the place of the tasks.</summary>
    IEnumerator OpenVault()
    {
        isOpening = true;
        try
        {
            // the player's record already contains the next tasks, so the rows aren't updated any more
            foreach (var row in taskRows)
                row.ShowAsCollected();
            yield return vaultDoor.PlayOpening(OpenSeconds);
            yield return FadeOutTasks();
        }
        finally
        {
            // allows updates of the page again, even if it was closed during the animation
            isOpening = false;
            foreach (var row in taskRows)
                row.CanvasGroup.Alpha = 1;
        }

        var previousCardCentre = itemCard.Rect.WorldBounds.Centre;
        ShowSelectedItem();
        MoveItemCardFrom(previousCardCentre);
        if (auctionButton.Object.IsActiveSelf)
            GrowButton(auctionButton);
    }

    /// <summary>Lets the rows of the tasks disappear together.</summary>
    Tween FadeOutTasks()
    {
        const float fadeSeconds = 0.25f;
        return this.TweenValue(static () => 1, to: 0, ShowOpacity, fadeSeconds);

        void ShowOpacity(float opacity)
        {
            foreach (var row in taskRows)
                row.CanvasGroup.Alpha = opacity;
        }
    }

    static void GrowButton(ButtonUI button)
    {
        button.Object.LocalScale = Vector3.Zero;
        button.Object.TweenScale(Vector3.One, CardMoveSeconds, Ease.BackOut);
    }

    /// <summary>Lets the item's card move and grow from its place beside the vault to the one that it has now.</summary>
    void MoveItemCardFrom(Vector2 previousCentre)
    {
        var card = itemCard.Object;
        var (newPosition, newScale) = (card.LocalPosition, card.LocalScale);

        // puts the card back to where it was, in its size at that time
        card.LocalScale = Vector3.One;
        var distanceToPreviousPlace = previousCentre - itemCard.Rect.WorldBounds.Centre;
        card.Position += new Vector3(distanceToPreviousPlace, 0);

        card.TweenLocalPosition(newPosition, CardMoveSeconds, Ease.QuadInOut);
        card.TweenScale(newScale, CardMoveSeconds, Ease.QuadInOut);
    }

    /// <summary>Updates the whole page for the selected item. Does nothing during the animation of an opening vault.</summary>
    void ShowSelectedItem() => FillInfo();

    void FillInfo()
    {
        var hasSelectedItem = shownItem.Pin is not null;
        if (isOpening || !hasSelectedItem)
            return;

        // the left half of the page: the collection's items, and the vault door of the selected one
        var unfinishedTasks = shownItem.UnfinishedTasks;
        FillItemButtons();
        vaultDoor.ShowDoorForItem(shownItem, unfinishedTasks);

        // the card is in the right half of the page, unless the tasks need this space
        var hasTasks = unfinishedTasks is not null;
        FillItemCard();
        PlaceItemCard(isBesideVault: hasTasks);

        // a row without a task hides itself
        for (var index = 0; index < taskRows.Length; index++)
            taskRows[index].UpdateContent(unfinishedTasks, taskOrder: index + 1);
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

    /// <summary>Shows the name and the card of the selected item.</summary>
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
        ShowStateText(hasTasks);
        ShowRequiredLevel();
        auctionButton.Object.SetActive(shownItem.CanBeWon);
        collectionButton.Object.SetActive(IsShownItemInStorage);
    }

    /// <summary>True if the player has won the selected item, and can now place it in the collection.</summary>
    bool IsShownItemInStorage => shownItem.IsWon && !shownItem.IsPlacedInCollection && shownItem.MissingItemHint is null;

    void ShowStateText(bool hasTasks)
    {
        // a won item can be away, for example in the league
        var missingItemHint = shownItem.MissingItemHint;
        if (missingItemHint is not null)
        {
            itemStateText.Content = missingItemHint;
            return;
        }

        // some of these texts contain the required level
        itemStateText.Localize(new(TextTables.HubTasks, GetStateTextKey(hasTasks)), shownItem.UnreachedRequiredLevel);
    }

    /// <summary>Shows the level that the item's auction requires, if the player has already done everything else.</summary>
    void ShowRequiredLevel()
    {
        var isOnlyLevelMissing = shownItem.AreTasksDone && !shownItem.IsWon && !shownItem.CanBeWon;
        if (isOnlyLevelMissing)
            requiredLevelCard.ShowRequiredLevel(shownItem.UnreachedRequiredLevel);
        else
            requiredLevelCard.Hide();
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

        // the auction is still locked. The text says what the player needs: a level, tasks, or first another item
        if (shownItem.AreTasksDone)
            return "find_level";
        if (!hasTasks)
            return "find_locked";
        return shownItem.UnreachedRequiredLevel > 0 ? "find_tasks_level" : "find_tasks";
    }

    void GoToAuction()
    {
        var auctionId = shownItem.Pin.auctionsData[shownItem.AuctionNumber - 1].auctionId;
        HubTasksController.CloseAndGo(() => HelperCore.GoToAuctionPin(auctionId, enterPin: true));
    }

    static void GoToCollections() => HubTasksController.CloseAndGo(static () => HelperCity.GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true));
}

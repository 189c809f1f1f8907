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

    static PlayerAuctionsBigTasksData Record => GameData.Get<RuntimePlayerAuctionsBigTasksScriptable>().Data;

    static RuntimeHubTasksData BoardState => GameData.Get<RuntimeHubTasksScriptable>().Data;

    void Fill()
    {
        listeners.Add<OnBigTasksChange>(_ => UnlockTabs()).Add<OnPlayerDataChanged>(_ => FillInfo()).Add<OnBigTaskAdvanceOrder>(OnTasksCompleted);
        pins = [.. GameData.MapPinSettings.EnabledBig5Pins];
        foreach (var ((tab, level), pin) in collectionTabGroup.tabs.Zip(requiredLevelTexts).Zip(pins))
        {
            tab.SetTabState(Record.GetPinAuctionBigTasksData(pin.id) is null ? Tab.TabState.LOCKED : Tab.TabState.DESELECTED, force: true);
            level.Localize(new(TextTables.HubTasks, "tab_unlock_level"), new Big5CollectionItem(pin, 1).UnreachedRequiredLevel);
        }
        var requestedSet = Record.info.Find(static set => set.bigTasksId == BoardState.bigTasksIdSelected);
        BoardState.bigTasksIdSelected = "";
        var winnablePin = Array.Find(pins, static pin => Big5CollectionItem.GetNextItem(pin).CanBeWon);
        var selectedPinId = requestedSet?.gameplayPinId ?? winnablePin?.id ?? (Record.GetNextBigTask().Set ?? Record.info.FirstOrDefault())?.gameplayPinId;
        if (Array.FindIndex(pins, pin => pin.id == selectedPinId) is >= 0 and var index)
            collectionTabGroup.SetSelectedTab(collectionTabGroup.tabs[index], forceRefresh: true);
        if (requestedSet is not null)
            SelectItem(new(shownItem.Pin, requestedSet.auctionOrder));
    }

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
        if (collectionTabGroup.GetTabIndex(tab) is not (>= 0 and var index) || index >= pins.Length)
            return;

        var next = Big5CollectionItem.GetNextItem(pins[index]);
        SelectItem(!next.CanBeWon && next.RequiredTasks is { bigTasks.Length: > 0 } currentTasks
            ? next with { AuctionNumber = currentTasks.auctionOrder }
            : next);
    }

    internal void SelectItem(Big5CollectionItem item)
    {
        shownItem = item;
        Record.selectedTabBigTasksId = item.Pin.id;
        FillInfo();
    }

    /// <summary>Called when all tasks for an item are done. Plays an animation in which a vault opens, and then shows the tasks for the next item.</summary>
    void OnTasksCompleted(OnBigTaskAdvanceOrder change)
    {
        if (change.pinId == shownItem.Pin?.id && !isOpening)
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

    void FillInfo()
    {
        if (isOpening || shownItem.Pin is null)
            return;

        for (var order = 1; order <= itemButtons.Length; order++)
            itemButtons[order - 1].ShowItem(this, new(shownItem.Pin, order), order == shownItem.AuctionNumber);
        var currentTasks = shownItem.RequiredTasks is { } set && set.auctionOrder == shownItem.AuctionNumber && !shownItem.AreTasksDone ? set : null;
        vaultDoor.ShowDoorForItem(shownItem, currentTasks);
        if (shownItem.CollectionSlot is { } slot)
        {
            itemNameText.Content = shownItem.DisplayName;
            itemCard.Fill(BasePreAuctionView.CreateDisplayItem(slot.itemConfigId)).Forget();
        }

        PlaceItemCard(isBesideVault: currentTasks is not null);
        for (var index = 0; index < taskRows.Length; index++)
            taskRows[index].UpdateContent(currentTasks, index + 1);
        var state = shownItem.IsPlacedInCollection ? "find_placed" : shownItem.IsWon ? "find_won" : shownItem.CanBeWon ? "find_open"
            : shownItem.AreTasksDone ? "find_level" : currentTasks is null ? "find_locked"
            : shownItem.UnreachedRequiredLevel > 0 ? "find_tasks_level" : "find_tasks";
        var missingItemHint = shownItem.MissingItemHint;
        if (missingItemHint is null)
            itemStateText.Localize(new(TextTables.HubTasks, state), shownItem.UnreachedRequiredLevel);
        else
            itemStateText.Content = missingItemHint;
        level.ShowRequiredLevel(shownItem is { AreTasksDone: true, IsWon: false } ? shownItem.UnreachedRequiredLevel : 0);
        auctionButton.Object.SetActive(shownItem.CanBeWon);
        collectionButton.Object.SetActive(shownItem is { IsWon: true, IsPlacedInCollection: false } && missingItemHint is null);
    }

    void GoToAuction() =>
        HubTasksController.CloseAndGo(
            () => HelperCore.GoToAuctionPin(shownItem.Pin.auctionsData[shownItem.AuctionNumber - 1].auctionId, enterPin: true));

    static void GoToCollections() => HubTasksController.CloseAndGo(static () => HelperCity.GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true));
}

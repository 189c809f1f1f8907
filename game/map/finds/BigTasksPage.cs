using Vantor.UI;

namespace Vantor.BigTasks;

/// <summary>
/// The notice board's page for the Big 5 collections. Each item is behind a vault door, which has a bolt for each task that unlocks the item's auction.
/// </summary>
public partial class BigTasksPage : Component
{
    const float OpenTime = 0.9f;

    public TabGroup collectionTabGroup = null!;
    public Big5ItemButton[] doors = [];
    public BigTaskUnit[] units = [];
    public RequiredLevelCard level = null!;
    public VaultDoorView vault = null!;
    public Text itemName = null!, stateText = null!;
    public UIItemCard card = null!;
    public Text[] levels = [];
    public ButtonUI auctionButton = null!, collectionButton = null!;

    readonly Listeners listeners = new();
    GameplayPinData[] pins = [];
    Big5Item shown;
    bool isOpening;

    static PlayerAuctionsBigTasksData Record => DataContainers.Get<RuntimePlayerAuctionsBigTasksScriptable>().Data;

    static RuntimeHubTasksData Hub => DataContainers.Get<RuntimeHubTasksScriptable>().Data;

    void Fill()
    {
        listeners.Add<OnBigTasksChange>(_ => UnlockTabs()).Add<OnPlayerDataChanged>(_ => FillInfo()).Add<OnBigTaskAdvanceOrder>(OnAdvance);
        pins = [.. DataContainers.Get<SettingsMapGameplayPinsScriptable>().Data.EnabledBig5Pins];
        foreach (var ((tab, level), pin) in collectionTabGroup.tabs.Zip(levels).Zip(pins))
        {
            tab.SetTabState(Record.GetPinAuctionBigTasksData(pin.id) is null ? Tab.TabState.LOCKED : Tab.TabState.DESELECTED, force: true);
            level.Localized(new(Texts.HubTasks, "tab_unlock_level"), new Big5Item(pin, 1).MissingLevel);
        }
        var requestedSet = Record.info.Find(static set => set.bigTasksId == Hub.bigTasksIdSelected);
        Hub.bigTasksIdSelected = "";
        var winnablePin = Array.Find(pins, static pin => Big5Item.GetNext(pin).CanBeWon);
        var selectedPinId = requestedSet?.gameplayPinId ?? winnablePin?.id ?? (Record.GetNextBigTask().Set ?? Record.info.FirstOrDefault())?.gameplayPinId;
        if (Array.FindIndex(pins, pin => pin.id == selectedPinId) is >= 0 and var index)
            collectionTabGroup.SetSelectedTab(collectionTabGroup.tabs[index], forceRefresh: true);
        if (requestedSet is not null)
            Show(new(shown.Pin, requestedSet.auctionOrder));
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
        SeenVaultsMarker.MarkAllSeen();
        foreach (var task in Record.info.SelectMany(static set => set.bigTasks))
            task.MarkIsNew(false);
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Shows the tab's collection. Selects its next item if the player can win it now, otherwise the item whose tasks are in progress.</summary>
    void ChangeCollectionTab(Tab tab)
    {
        if (collectionTabGroup.GetTabIndex(tab) is not (>= 0 and var index) || index >= pins.Length)
            return;
        var next = Big5Item.GetNext(pins[index]);
        Show(!next.CanBeWon && next.Tasks is { bigTasks.Length: > 0 } currentTasks ? next with { Order = currentTasks.auctionOrder } : next);
    }

    internal void Show(Big5Item item)
    {
        shown = item;
        Record.selectedTabBigTasksId = item.Pin.id;
        FillInfo();
    }

    /// <summary>Plays the animation that opens the vault after the item's last task. The tasks of the next item are only shown when it has ended.</summary>
    void OnAdvance(OnBigTaskAdvanceOrder change)
    {
        if (change.pinId == shown.Pin?.id && !isOpening)
            StartRoutine(nameof(Open), Open());
    }

    IEnumerator Open()
    {
        isOpening = true;
        try
        {
            yield return vault.Open(OpenTime);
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
        if (isOpening || shown.Pin is null)
            return;
        for (var order = 1; order <= doors.Length; order++)
            doors[order - 1].Fill(this, new(shown.Pin, order), order == shown.Order);
        var currentTasks = shown.Tasks is { } set && set.auctionOrder == shown.Order && !shown.AreTasksDone ? set : null;
        vault.Fill(shown, currentTasks);
        if (shown.Slot is { } slot)
        {
            itemName.Content = shown.Name;
            card.Fill(BasePreAuctionView.CreateItem(slot.itemConfigId)).Forget();
        }
        PositionCard(isBesideVault: currentTasks is not null);
        for (var index = 0; index < units.Length; index++)
            units[index].UpdateContent(currentTasks, index + 1);
        var state = shown.IsPlaced ? "find_placed" : shown.IsWon ? "find_won" : shown.CanBeWon ? "find_open"
            : shown.AreTasksDone ? "find_level" : currentTasks is null ? "find_locked" : shown.MissingLevel > 0 ? "find_tasks_level" : "find_tasks";
        var missingItemHint = shown.MissingItemHint;
        if (missingItemHint is null)
            stateText.Localized(new(Texts.HubTasks, state), shown.MissingLevel);
        else
            stateText.Content = missingItemHint;
        level.Fill(shown is { AreTasksDone: true, IsWon: false } ? shown.MissingLevel : 0);
        auctionButton.Object.SetActive(shown.CanBeWon);
        collectionButton.Object.SetActive(shown is { IsWon: true, IsPlaced: false } && missingItemHint is null);
    }

    void GoToAuction() =>
        HubTasksController.CloseAndGo(() => HelperCore.GoToGameplayPin(shown.Pin.auctionsData[shown.Order - 1].auctionId, null, enterPin: true));

    static void GoToCollections() => HubTasksController.CloseAndGo(static () => HelperCity.GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true));
}

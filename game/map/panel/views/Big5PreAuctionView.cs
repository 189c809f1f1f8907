namespace Vantor;

/// <summary>Panel of a map pin that has a separate auction for each item of a collection. Each of these auctions has its own tab.</summary>
public partial class Big5PreAuctionView : BasePreAuctionView
{
    public Text itemName = null!, netWorthTxt = null!, lore = null!, itemLocationText = null!;
    public RequirementAuctionView requiredLevelView = null!;
    public UIItemCard itemCard = null!;
    public TabGroup tabGroup = null!;
    public SceneObject buttonContent = null!, lockedContent = null!;
    public BaseTransition goToTaskTransition = null!, completedTaskTransition = null!;
    public BaseTransition addToCollectionTransition = null!, alreadyInCollectionTransition = null!;

    /// <summary>The message that explains why a tab is locked.</summary>
    public TemporaryMessage lockedTabMessage = null!;

    /// <summary>The index of the selected tab.</summary>
    int currentTab;

    /// <summary>True while this class selects a tab itself, so that <see cref="ChangeTab"/> does nothing.</summary>
    bool isFilling;
    CollectionData? collection;

    /// <summary>Shows or hides the part for a won item. It contains a button that leads to the item's collection, and a text.</summary>
    BaseTransition WonItemPart { get => completedTaskTransition; set => completedTaskTransition = value; }
    BaseTransition CollectionButton { get => addToCollectionTransition; set => addToCollectionTransition = value; }
    BaseTransition LocationText { get => alreadyInCollectionTransition; set => alreadyInCollectionTransition = value; }

    string CollectionId => selectedPinData.trackingId;

    Big5CollectionItem SelectedItem => new(selectedPinData, currentTab + 1);

    public override void Fill()
    {
        var pin = GameData.MapPins.selectedPin!.gameplayPinData;
        collection = GameData.CollectionSettings.GetCollectionDataById(pin.trackingId);

        // selects the item that was requested, for example on the notice board, otherwise the next item that the player hasn't won
        var requestedOffer = pin.auctionsData.Find(static offer => offer.auctionId == GameData.MapPins.requestedAuctionId);
        var auctionNumber = requestedOffer?.order ?? Big5CollectionItem.GetNextItem(pin).AuctionNumber;

        // the auctions are counted from 1, the tabs from 0
        currentTab = auctionNumber - 1;

        base.Fill();
        ConfigureTabs();
        ConfigureItem();
        ConfigureButtonsState();
    }

    protected override void UpdateFromPlayerData()
    {
        base.UpdateFromPlayerData();
        ConfigureTabs();
        ConfigureButtonsState();
    }

    protected override SettingsAuctionData? GetDefaultAuction() => FindAuctionOfCurrentTab();

    SettingsAuctionData? FindAuctionOfCurrentTab() => selectedPinData.FindAuction(SelectedItem.AuctionNumber) ?? base.GetDefaultAuction();

    protected override string GetPinTitle() => HelperCore.GetLocalizedCollection(CollectionId);

    protected override void FillAllItemsCollected()
    {
        var slots = collection?.slotsData ?? [];
        var discoveredCount = slots.Count(static slot => GameData.Catalog.HasDiscoveredItem(slot.itemConfigId));
        ShowDiscoveredItems(discoveredCount, slots.Length, GetText("items_discovered", discoveredCount, slots.Length));
    }

    /// <summary>Shows the item of the selected tab, with its name, its value and a story about it.</summary>
    void ConfigureItem()
    {
        var slot = collection?.slotsData.ElementAtOrDefault(currentTab);
        if (slot is null)
            return;

        var displayItem = CreateDisplayItem(slot.itemConfigId);
        itemName.Content = displayItem.GetItemName();
        var netWorth = HelperConvertAndFormat.FormatNumber(displayItem.Definition.networth);
        netWorthTxt.Content = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH) + netWorth;
        itemCard.Fill(displayItem, hideUnknownPrice: true).Forget();

        // the first story is for players who want to win the item, the second one for those who have won it
        var isWon = SelectedItem.IsWon;
        var storyNumber = isWon ? 2 : 1;
        lore.Content = HelperCore.GetLocalizedLoreBigFive(slot.itemConfigId, storyNumber).GetText();
    }

    void ConfigureTabs()
    {
        // makes ChangeTab ignore the tab that is selected here
        isFilling = true;
        UnlockTabs();
        var tab = tabGroup.GetTab(currentTab);
        if (tab is not null)
            tabGroup.SetSelectedTab(tab, forceRefresh: true);
        isFilling = false;
    }

    /// <summary>Unlocks the tabs up to the item for which the player has tasks now, and locks the later ones. The selected tab is never locked.</summary>
    void UnlockTabs()
    {
        var itemNumberWithTasks = SelectedItem.CurrentCollectionTasks?.auctionOrder ?? 1;
        var unlockedCount = Math.Max(SelectedItem.AuctionNumber, itemNumberWithTasks);
        for (var index = 0; index < tabGroup.tabs.Count; index++)
            SetTabLocked(index, isLocked: index >= unlockedCount);
    }

    /// <summary>Locks or unlocks a tab, and shows its item. The item is hidden while the tab is locked.</summary>
    void SetTabLocked(int index, bool isLocked)
    {
        var tab = tabGroup.tabs[index];
        tab.SetTabState(isLocked ? Tab.TabState.LOCKED : Tab.TabState.DESELECTED, force: true);

        var item = collection?.slotsData.ElementAtOrDefault(index)?.itemConfig;
        if (item is not null)
            (tab as TabItemIcon)?.LoadIcon(item.Data, hideItem: isLocked).Forget();
    }

    /// <summary>
    /// Shows the entry buttons if the player can enter the auction. Otherwise shows what is still missing or, if the item is already won, where it is.
    /// </summary>
    void ConfigureButtonsState()
    {
        var item = SelectedItem;
        var canEnter = selectedAuction?.IsPlayable() == true && item.CanBeWon;
        buttonContent.SetActive(canEnter);
        lockedContent.SetActive(!canEnter);
        ShowMissingRequirement(item);
        ShowWonItemLocation(item);
    }

    /// <summary>
    /// Shows what the player needs to enter the auction: a button that leads to unfinished tasks or, if there are none, the required player level. Shows
    /// nothing if the item is already won.
    /// </summary>
    void ShowMissingRequirement(Big5CollectionItem item)
    {
        var missingRequirement = FindMissingRequirement(item);
        goToTaskTransition.DoTween(doEnable: missingRequirement == MissingRequirement.Tasks);

        var isLevelMissing = missingRequirement == MissingRequirement.Level;
        requiredLevelView.Object.SetActive(isLevelMissing);
        if (!isLevelMissing)
            return;

        var levelRequirement = selectedAuction!.playableWhen.First(static requirement => requirement.requirementSubType == RequirementsType.LEVEL);
        requiredLevelView.Fill(levelRequirement);
    }

    static MissingRequirement FindMissingRequirement(Big5CollectionItem item)
    {
        if (item.IsWon)
            return MissingRequirement.None;

        // the items are unlocked one after the other, so these may be the tasks for an earlier item
        var hasTasks = item.CurrentCollectionTasks is not null;
        if (hasTasks && !item.AreTasksDone)
            return MissingRequirement.Tasks;

        return item.UnreachedRequiredLevel > 0 ? MissingRequirement.Level : MissingRequirement.None;
    }

    /// <summary>
    /// Shows a text that says where a won item is. For an item in the storage, shows a button that leads to its collection instead. Hides both if the item
    /// isn't won.
    /// </summary>
    void ShowWonItemLocation(Big5CollectionItem item)
    {
        WonItemPart.DoTween(doEnable: item.IsWon);

        var isAway = item.MissingItemHint is not null;
        var isInStorage = !isAway && !item.IsPlacedInCollection;
        itemLocationText.Content = GetLocationText(item);
        LocationText.DoTween(doEnable: !isInStorage);
        CollectionButton.DoTween(doEnable: isInStorage);
    }

    /// <summary>Returns the text for an item that is in its collection or away, for example in the league.</summary>
    static string GetLocationText(Big5CollectionItem item) => item.MissingItemHint ?? StringTables.Get(TextTables.Map, "great_find_placed");

    /// <summary>Shows the item of the tab that the player has selected. The ID of each tab is its index.</summary>
    public void ChangeTab(Tab tab)
    {
        if (!isFilling && int.TryParse(tab.id, CultureInfo.InvariantCulture, out var index))
            ChangeSelectedTabNumber(index);
    }

    /// <summary>Shows the item and the auction of another tab. Does nothing if there is no auction for this tab.</summary>
    public void ChangeSelectedTabNumber(int index)
    {
        if (index < 0 || index >= selectedPinData.auctionsData.Count)
            return;

        currentTab = index;
        SelectAuction(FindAuctionOfCurrentTab());

        ConfigureItem();
        RefreshInfo();
        ConfigureButtonsState();
    }

    /// <summary>Opens the notice board's page with the tasks that unlock the item's auction.</summary>
    public void GoToUnlockTasks()
    {
        GameData.Get<RuntimeHubTasksScriptable>().Data.bigTasksIdSelected = SelectedItem.CurrentCollectionTasks?.bigTasksId ?? "";
        HubTasksController.OpenBoard(HubTasksTab.BIG_TASKS);
    }

    public void GoToCollections() => HelperCity.GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true);

    protected override void ConfigureButtons()
    {
        base.ConfigureButtons();
        // hides the button for an ad, because the player would watch the ad in vain
        if (!Big5CollectionItem.HasStorageSpace)
            enterByAdButton?.Object.SetActive(false);
    }

    protected override void EnterAuctionButtonEvent()
    {
        if (Big5CollectionItem.HasStorageSpace)
            EnterWithoutStorageWarning();
        else
            Send(new TriggerOpenPopup(MapPageNames.InventoryFullBig5));
    }

    /// <summary>Enters the auction without a warning about a full storage. The price stays the same, because only classic auctions have a discount.</summary>
    void EnterWithoutStorageWarning() => EnterSelectedAuction(hasDiscount: true);

    /// <summary>What the player needs first in order to enter the auction for an item.</summary>
    enum MissingRequirement
    {
        None,
        Tasks,
        Level,
    }
}

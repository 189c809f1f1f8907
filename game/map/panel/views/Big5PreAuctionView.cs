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

    string CollectionId => selectedPinData.trackingId;

    Big5CollectionItem SelectedItem => new(selectedPinData, currentTab + 1);

    public override void Fill()
    {
        var pin = GameData.MapPins.selectedPin!.gameplayPinData;
        collection = GameData.CollectionSettings.GetCollectionDataById(pin.trackingId);

        // selects the item that was requested, for example on the notice board, otherwise the next item that the player hasn't won
        var requestedOffer = pin.auctionsData.Find(static offer => offer.auctionId == GameData.MapPins.requestedAuctionId);
        var auctionNumber = requestedOffer?.order ?? Big5CollectionItem.GetNextItem(pin).AuctionNumber;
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

    protected override SettingsAuctionData? GetDefaultAuction() =>
        selectedPinData.GetAuctionByOrder(currentTab + 1).Auction?.auction ?? base.GetDefaultAuction();

    protected override string GetPinTitle() => HelperCore.GetLocalizedCollection(CollectionId);

    protected override void FillAllItemsCollected()
    {
        var slots = collection?.slotsData ?? [];
        var discoveredCount = slots.Count(static slot => GameData.Catalog.HasDiscoveredItem(slot.itemConfigId));
        ShowDiscoveredItems(discoveredCount, slots.Length, GetText("items_discovered", discoveredCount, slots.Length));
    }

    /// <summary>Shows the item of the selected tab.</summary>
    void ConfigureItem()
    {
        var slot = collection?.slotsData.ElementAtOrDefault(currentTab);
        if (slot is null)
            return;

        var item = CreateDisplayItem(slot.itemConfigId);
        itemName.Content = item.GetItemName();
        netWorthTxt.Content = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH) + HelperConvertAndFormat.FormatNumber(item.Definition.networth);
        itemCard.Fill(item, hideUnknownPrice: true).Forget();

        // the first story is for players who want to win the item, the second one for those who have won it
        var storyNumber = SelectedItem.IsWon ? 2 : 1;
        lore.Content = HelperCore.GetLocalizedLoreBigFive(slot.itemConfigId, storyNumber).GetText();
    }

    void ConfigureTabs()
    {
        isFilling = true;
        UnlockTabs();
        SelectCurrentTab();
        isFilling = false;
    }

    /// <summary>Unlocks the tabs up to the item for which the player has tasks, and locks the others.</summary>
    void UnlockTabs()
    {
        var lastItemWithTasks = SelectedItem.CurrentCollectionTasks?.auctionOrder ?? 1;
        var unlockedCount = Math.Max(SelectedItem.AuctionNumber, lastItemWithTasks);
        for (var index = 0; index < tabGroup.tabs.Count; index++)
        {
            var tab = tabGroup.tabs[index];
            var isLocked = index >= unlockedCount;
            tab.SetTabState(isLocked ? Tab.TabState.LOCKED : Tab.TabState.DESELECTED, force: true);

            var item = collection?.slotsData.ElementAtOrDefault(index)?.itemConfig;
            if (item is not null)
                (tab as TabItemIcon)?.LoadIcon(item.Data, hideItem: isLocked).Forget();
        }
    }

    void SelectCurrentTab()
    {
        var tab = tabGroup.GetTab(currentTab);
        if (tab is null)
            return;

        // unlocks the tab first, because a locked tab can't be selected
        tab.SetTabState(Tab.TabState.DESELECTED, force: true);
        tabGroup.SetSelectedTab(tab, forceRefresh: true);
    }

    /// <summary>Shows the entry buttons. If the player can't enter the auction, shows instead what must be done before it, or after it.</summary>
    void ConfigureButtonsState()
    {
        var item = SelectedItem;
        var canEnter = selectedAuction?.IsPlayable() == true && item.CanBeWon;
        buttonContent.SetActive(canEnter);
        lockedContent.SetActive(!canEnter);
        ShowMissingRequirement(item);
        ShowWonItemLocation(item);
    }

    /// <summary>Shows what the player needs to enter the auction: first the tasks, then the player level. Shows nothing if the item is already won.</summary>
    void ShowMissingRequirement(Big5CollectionItem item)
    {
        var hasTasks = !item.IsWon && !item.AreTasksDone && item.CurrentCollectionTasks is not null;
        var needsLevel = !item.IsWon && !hasTasks && item.UnreachedRequiredLevel > 0;
        goToTaskTransition.DoTween(hasTasks);
        requiredLevelView.Object.SetActive(needsLevel);
        if (!needsLevel)
            return;

        var levelRequirement = selectedAuction!.playableWhen.First(static requirement => requirement.requirementSubType == RequirementsType.LEVEL);
        requiredLevelView.Fill(levelRequirement);
    }

    /// <summary>Shows a button that leads to the collection while a won item is in the storage, otherwise a text that says where the item is.</summary>
    void ShowWonItemLocation(Big5CollectionItem item)
    {
        // shows or hides the parent of the button and the text, which is only visible for won items
        completedTaskTransition.DoTween(item.IsWon);

        // there is a hint only if the item is neither in its collection nor in the storage
        var missingItemHint = item.MissingItemHint;
        var isInStorage = !item.IsPlacedInCollection && missingItemHint is null;

        // the text says either where the item is, or that it is in its collection
        itemLocationText.Content = missingItemHint ?? StringTables.Get(TextTables.Map, "great_find_placed");
        alreadyInCollectionTransition.DoTween(!isInStorage);
        addToCollectionTransition.DoTween(isInStorage);
    }

    /// <summary>Shows the item of the tab that the player has selected. The ID of each tab is its index.</summary>
    public void ChangeTab(Tab tab)
    {
        if (!isFilling && int.TryParse(tab.id, CultureInfo.InvariantCulture, out var index))
            ChangeSelectedTabNumber(index);
    }

    public void ChangeSelectedTabNumber(int index)
    {
        if (index < 0 || index >= selectedPinData.auctionsData.Count)
            return;

        currentTab = index;
        SelectAuction(GetDefaultAuction());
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
        if (!Big5CollectionItem.HasStorageSpace)
        {
            Send(new TriggerOpenPopup(MapPageNames.InventoryFullBig5));
            return;
        }

        // the discount has no effect here: the server gives it only in classic auctions, so the player pays the normal price
        EnterSelectedAuction(hasDiscount: true);
    }
}

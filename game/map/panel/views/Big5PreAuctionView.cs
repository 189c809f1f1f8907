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

    int currentTab;
    bool isFilling;
    CollectionData? collection;

    string CollectionId => selectedPinData.trackingId;

    Big5CollectionItem SelectedItem => new(selectedPinData, currentTab + 1);

    public override void Fill()
    {
        var pin = GameData.MapPins.selectedPin!.gameplayPinData;
        collection = GameData.CollectionSettings.GetCollectionDataById(pin.trackingId);

        // selects the item that was requested, for example on the notice board, otherwise the next item that the player hasn't won
        currentTab = (pin.auctionsData.Find(static offer => offer.auctionId == GameData.MapPins.requestedAuctionId)?.order
            ?? Big5CollectionItem.GetNextItem(pin).AuctionNumber) - 1;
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
        var count = slots.Count(static slot => GameData.Catalog.HasDiscoveredItem(slot.itemConfigId));
        ShowDiscoveredItems(count, slots.Length, GetText("items_discovered", count, slots.Length));
    }

    void ConfigureItem()
    {
        if (collection?.slotsData.ElementAtOrDefault(currentTab) is not { } slot)
            return;

        var item = CreateDisplayItem(slot.itemConfigId);
        itemName.Content = item.GetItemName();
        netWorthTxt.Content = HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH) + HelperConvertAndFormat.FormatNumber(item.Definition.networth);

        // the first story is for players who want to win the item, the second one for those who have won it
        lore.Content = HelperCore.GetLocalizedLoreBigFive(slot.itemConfigId, SelectedItem.IsWon ? 2 : 1).GetText();
        itemCard.Fill(item, hideUnknownPrice: true).Forget();
    }

    void ConfigureTabs()
    {
        isFilling = true;
        var unlockedCount = Math.Max(SelectedItem.AuctionNumber, SelectedItem.RequiredTasks?.auctionOrder ?? 1);
        for (var index = 0; index < tabGroup.tabs.Count; index++)
        {
            var tab = tabGroup.tabs[index];
            tab.SetTabState(index >= unlockedCount ? Tab.TabState.LOCKED : Tab.TabState.DESELECTED, force: true);
            if (collection?.slotsData.ElementAtOrDefault(index)?.itemConfig is { } itemConfig)
                (tab as TabItemIcon)?.LoadIcon(itemConfig.Data, hideItem: index >= unlockedCount).Forget();
        }

        if (tabGroup.GetTab(currentTab) is { } current)
        {
            current.SetTabState(Tab.TabState.DESELECTED, force: true);
            tabGroup.SetSelectedTab(current, forceRefresh: true);
        }

        isFilling = false;
    }

    void ConfigureButtonsState()
    {
        var canEnter = selectedAuction?.IsPlayable() == true && SelectedItem.CanBeWon;
        buttonContent.SetActive(canEnter);
        lockedContent.SetActive(!canEnter);
        var hasTasks = SelectedItem is { IsWon: false, AreTasksDone: false, RequiredTasks: not null };
        goToTaskTransition.DoTween(hasTasks);
        requiredLevelView.Object.SetActive(!hasTasks && SelectedItem is { IsWon: false, UnreachedRequiredLevel: > 0 });
        if (requiredLevelView.Object.IsActiveSelf)
            requiredLevelView.Fill(selectedAuction!.playableWhen.First(static one => one.requirementSubType == RequirementsType.LEVEL));
        completedTaskTransition.DoTween(SelectedItem.IsWon);
        var missingItemHint = SelectedItem.MissingItemHint;
        itemLocationText.Content = missingItemHint ?? StringTables.Get(TextTables.Map, "great_find_placed");
        alreadyInCollectionTransition.DoTween(SelectedItem.IsPlacedInCollection || missingItemHint is not null);
        addToCollectionTransition.DoTween(!SelectedItem.IsPlacedInCollection && missingItemHint is null);
    }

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
        GameData.Get<RuntimeHubTasksScriptable>().Data.bigTasksIdSelected = SelectedItem.RequiredTasks?.bigTasksId ?? "";
        HubTasksController.OpenBoard(HubTasksTab.BIG_TASKS);
    }

    public void GoToCollections() => HelperCity.GoToBuilding(BuildingType.COLLECTION, enterBuildingDirectly: true);

    protected override void ConfigureButtons()
    {
        base.ConfigureButtons();
        if (!Big5CollectionItem.HasStorageSpace)
            enterByAdButton?.Object.SetActive(false);
    }

    protected override void EnterAuctionButtonEvent()
    {
        if (Big5CollectionItem.HasStorageSpace)
            EnterSelectedAuction(hasDiscount: true);
        else
            Send(new TriggerOpenPopup(MapPageNames.InventoryFullBig5));
    }
}

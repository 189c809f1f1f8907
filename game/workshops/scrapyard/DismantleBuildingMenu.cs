namespace Vantor;

/// <summary>The scrapyard's page. One tab shows the presses for items, the other the crane for vehicles and vehicle frames.</summary>
public class DismantleBuildingMenu : WorkshopMenu<SlotDismantleItem, DismantleItemSlot>
{
    const string PAGE_DISMANTLE_FORMAT = "IN_DISMANTLE_{0}_MENU";
    const float TabsWidth = 300;

    /// <summary>The distance of the tabs from the upper edge of the screen.</summary>
    public const float TabsTop = RoomHeaderFactory.HeaderDistanceFromTop + 14;

    static readonly SorterItemsSettings acceptedItems = new()
    {
        collectionBigFiveItems = true,
        possibleItemTypes = ItemTypeFlag.NORMAL | ItemTypeFlag.PART,
        sorterDictionary = { [ItemSorter.PRICE] = new(descending: false, order: 0) },
    };

    public DismantleFrameMenu dismantleFrameMenu = null!;
    public TabGroup tabGroup = null!;
    public CanvasGroup interactableCanvas = null!;
    public DismantleConfirmationPopup confirmationPopup = null!;

    ScrapyardRoom scrapyardRoom = null!;
    UISubPagesController subPages = null!;

    /// <summary>The settings of the presses.</summary>
    static ItemTab Settings => GameData.ScrapyardSettings.itemTab;

    /// <summary>The slots of the presses. Empty until the scrapyard has been loaded.</summary>
    public ItemDismantle PressData
    {
        get
        {
            var scrapyard = GameData.Scrapyard.playerDismantle ??= new();
            return scrapyard.itemDismantle ??= new();
        }
    }

    protected override PlayerWorkshopData<DismantleItemSlot> WorkshopData => PressData;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Settings.purchasableSlots, Settings.rentalSlotsLimit);

    protected override GameFeature Feature => GameFeature.DISMANTLE;

    protected override TutorialStageType WorkshopTutorial => TutorialStageType.Dismantle;

    protected override BenefitType SlotCountBenefit => BenefitType.ITEM_TAB_SLOTS;

    public string PlayerBuildingId => GetBuildingId(buildingType)!;

    public static DismantleBuildingMenu Build(SceneObject canvas, ScrapyardRoom yard) =>
        canvas.AddChild("scrapyard").FillParent().Add<DismantleBuildingMenu>(menu =>
        {
            var root = menu.Object;
            var pressTab = root.AddChild("presses").FillParent();
            menu.scrapyardRoom = yard;
            menu.addItemSound = new() { audioClip = AudioList.DISMANTLE_RELEASE, audioType = AudioType.SFX };
            menu.dismantleFrameMenu = DismantleFrameMenu.Build(root, yard, menu);
            menu.BuildPage(yard.scrapPressArea, BuildingType.DISMANTLE, textKeyPrefix: "dismantle", acceptedItems,
                WorkshopItemInfoTemplates.ItemDismantlingCellTemplate, pressTab);

            // after an item was dropped on a machine, closes the storage list if no machine is free
            menu.inventory.OnItemDropSlotEvent += (_, _) => menu.OpenOrCloseDrawer();

            menu.BuildTabButtons();
            menu.confirmationPopup = DismantleConfirmationPopup.Build(root);
            DismantleTip.Build(menu, pressTab);
            menu.subPages = root.Add<UISubPagesController>(pages =>
            {
                pages.ownerPage = root.Get<RoomPage>()!;
                pages.listenToGlobalEvents = true;
                pages.controlledPages =
                [
                    pressTab.ConvertToSubPage(GetPageName(DismantleTab.ITEM), menu.OpenOrCloseDrawer),
                    menu.dismantleFrameMenu.Object.ConvertToSubPage(GetPageName(DismantleTab.FRAME), menu.dismantleFrameMenu.OnEnterPage),
                ];
            });
        });

    /// <summary>Builds the tabs at the top right.</summary>
    void BuildTabButtons()
    {
        (string Id, string Text)[] tabsWithoutText = [($"{DismantleTab.ITEM}", ""), ($"{DismantleTab.FRAME}", "")];
        tabGroup = Object.AddTabs(tabsWithoutText);
        foreach (var tab in tabGroup.tabs)
            SetLocalizedText(tab);

        tabGroup.PinAt(Anchor.TopRight, size: new(TabsWidth, Theme.MinTouchSize), offset: new(-Theme.SpacingL, -TabsTop));
        interactableCanvas = tabGroup.Object.Add<CanvasGroup>();

        // prevents the group from selecting its first tab at the start, because FillMenu selects one
        tabGroup.onAwake = false;
        tabGroup.onSelectTabChange.Add(ChangeTab);
    }

    static void SetLocalizedText(Tab tab)
    {
        var textKey = $"tab_{tab.id}".ToLowerInvariant();
        foreach (var text in tab.tabTexts)
            text.Localize(new(TextTables.Dismantling, textKey));
    }

    static string GetPageName(DismantleTab tab) => string.Format(CultureInfo.InvariantCulture, PAGE_DISMANTLE_FORMAT, tab);

    protected override Task LoadWorkshopData(string playerBuildingId) => GameData.Get<RuntimeDismantleScriptable>().ClearDataAndLoadBuilding(playerBuildingId);

    public override void FillMenu()
    {
        base.FillMenu();

        // the tutorial explains the presses
        var firstTab = HelperCore.HasTutorial() ? DismantleTab.ITEM : World.GetSingleton<LastOpenScrapyardTab>().Tab;
        tabGroup.SetSelectedTab(firstTab, forceRefresh: true);
    }

    public override void Exit()
    {
        base.Exit();
        dismantleFrameMenu.OnExitPage();
    }

    /// <summary>Shows the page of a tab, and moves the camera to its machines. The next visit to the scrapyard begins with this tab.</summary>
    void ChangeTab(Tab tab)
    {
        var selectedTab = Enum.Parse<DismantleTab>(tab.id);
        World.GetSingleton<LastOpenScrapyardTab>().Tab = selectedTab;
        scrapyardRoom.ShowCrane(isShown: selectedTab == DismantleTab.FRAME);
        subPages.GoToPage(GetPageName(selectedTab));

        // disables the tabs until the camera has moved to the machines of the selected tab
        interactableCanvas.IsInteractable = false;
        CallLater(ScrapyardRoom.CameraMoveSeconds, () => interactableCanvas.IsInteractable = true);
    }

    protected override void LinkMachineControls(SlotDismantleItem machine)
    {
        machine.dismantleBuildingMenu = this;

        // the storage list would otherwise cover the lower edge of the buttons that shorten the work
        machine.RaiseWorkControls(height: 16);

        // the two buttons are side by side in the middle of the machine
        var distanceFromMiddle = (DismantleMaterialRewardComponent.ButtonWidth + Theme.SpacingXS) / 2;
        machine.dismantleMaterialRewardComponents =
        [
            DismantleMaterialRewardComponent.Build(machine, CurrencyType.TOOL, -distanceFromMiddle),
            DismantleMaterialRewardComponent.Build(machine, CurrencyType.BRICK, distanceFromMiddle),
        ];
    }

    protected override Task<bool> RequestNewSlot(string? adControlId)
    {
        // without an ad, the player pays for the slot and keeps it
        var request = adControlId is null
            ? DismantleRequests.PostDismantlePurchaseSlotItem(PlayerBuildingId, DismantleTab.ITEM)
            : DismantleRequests.PostDismantleRentSlotItem(PlayerBuildingId, DismantleTab.ITEM, adControlId);
        return ApplyResponse(request);
    }

    /// <summary>Waits for a response and stores the scrapyard's data from it. Returns whether the request has succeeded.</summary>
    static async Task<bool> ApplyResponse<T>(Task<WebResult<T>> request) where T : GetDismantleInfoResponse
    {
        var response = await GameData.Scrapyard.WaitAndStoreResponse(request);
        return response is not null;
    }

    /// <summary>Puts an item into a press. Returns whether the server has accepted it.</summary>
    public async Task<bool> AddItem(int slotNumber, RuntimeItemData item)
    {
        var isAdded = await SendAddRequest(() =>
            ApplyResponse(DismantleRequests.PostDismantleAddItem(PlayerBuildingId, DismantleTab.ITEM, item.playerItemId, slotNumber)));
        if (!isAdded)
            return false;

        var slot = PressData.GetSlot(slotNumber);
        if (slot?.item is { } pressedItem)
        {
            var duration = slot.endTime!.Value - slot.startTime!.Value;
            Send(new OnDismantleItemAdded(pressedItem, PressData.GetAmountAvailableSlots(), duration, slot.rewards ?? []));
        }

        return true;
    }

    public Task<bool> HurryUp(int slotNumber, bool paysWithAd, string adLocation) =>
        SendRequest(() => ApplyResponse(DismantleRequests.PostDismantleItemHurryUp(PlayerBuildingId, paysWithAd, adLocation, slotNumber)));

    /// <summary>Moves one kind of material from a press to the storage.</summary>
    public async Task CollectMaterial(CurrencyType materialType, int slotNumber)
    {
        var item = PressData.GetSlot(slotNumber)?.item;
        var isCollected = await SendRequest(() =>
            ApplyResponse(DismantleRequests.PostDismantleItemCollect(PlayerBuildingId, materialType, slotNumber)));
        if (!isCollected)
            return;

        Refresh();

        var hasMoreMaterials = PressData.GetSlot(slotNumber) is { HasRewards: true };
        if (item is null || hasMoreMaterials)
            return;

        // deletes the analytics notes about the work on this item
        GameData.SlotMetadata.ResetMetadata(Feature, item.playerItemId);
        Send(new OnCollectAllDismantleMaterials(slotNumber));

        // opens the storage list, because the press is free again
        OpenOrCloseDrawer();
    }

    /// <summary>Remembers which tab was open when the player left the page.</summary>
    sealed class LastOpenScrapyardTab
    {
        public DismantleTab Tab = DismantleTab.ITEM;
    }
}

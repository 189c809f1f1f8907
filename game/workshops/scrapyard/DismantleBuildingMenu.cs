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
        sorterDictionary = { [ItemSorter.PRICE] = new(false, 0) },
    };

    public DismantleFrameMenu dismantleFrameMenu = null!;
    public TabGroup tabGroup = null!;
    public CanvasGroup interactableCanvas = null!;
    public DismantleConfirmationPopup confirmationPopup = null!;

    ScrapyardRoom scrapyardRoom = null!;
    UISubPagesController subPages = null!;

    static RuntimeDismantleScriptable DismantleContainer => GameData.Get<RuntimeDismantleScriptable>();

    static ItemTab Settings => GameData.Get<SettingsDismantleScriptable>().Data.itemTab;

    public ItemDismantle PressData => (DismantleContainer.Data.playerDismantle ??= new()).itemDismantle ??= new();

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
            var presses = menu.Object.AddChild("presses").FillParent();
            menu.scrapyardRoom = yard;
            menu.addItemSound = new() { audioClip = AudioList.DISMANTLE_RELEASE, audioType = AudioType.SFX };
            menu.dismantleFrameMenu = DismantleFrameMenu.Build(root, yard, menu);
            menu.BuildPage(yard.scrapPressArea, BuildingType.DISMANTLE, "dismantle", acceptedItems,
                WorkshopItemInfoTemplates.ItemDismantlingCellTemplate, presses);

            // after an item was dropped on a machine, closes the storage list if no machine is free
            menu.inventory.OnItemDropSlotEvent += (_, _) => menu.OpenOrCloseDrawer();
            menu.tabGroup = root.AddTabs(($"{DismantleTab.ITEM}", ""), ($"{DismantleTab.FRAME}", ""));
            menu.tabGroup.onAwake = false;
            menu.interactableCanvas = menu.tabGroup.Object.Add<CanvasGroup>();
            menu.tabGroup.PinAt(Anchor.TopRight, size: new(TabsWidth, Theme.MinTouchSize), offset: new(-Theme.SpacingL, -TabsTop));
            foreach (var tab in menu.tabGroup.tabs)
                foreach (var text in tab.tabTexts)
                    text.Localize(new(TextTables.Dismantling, $"tab_{tab.id}".ToLowerInvariant()));
            menu.tabGroup.onSelectTabChange.Add(menu.ChangeTab);
            menu.dismantleFrameMenu.feedbackCurtain.Object.SetAsLastSibling();
            menu.confirmationPopup = DismantleConfirmationPopup.Build(root);
            DismantleTip.Build(menu, presses);
            menu.subPages = root.Add<UISubPagesController>(pages =>
            {
                pages.ownerPage = root.Get<RoomPage>()!;
                pages.listenToGlobalEvents = true;
                pages.controlledPages = [presses.ConvertToSubPage(GetPageName(DismantleTab.ITEM), menu.OpenOrCloseDrawer),
                    menu.dismantleFrameMenu.Object.ConvertToSubPage(GetPageName(DismantleTab.FRAME), menu.dismantleFrameMenu.OnEnterPage)];
            });
        });

    static string GetPageName(DismantleTab tab) => string.Format(CultureInfo.InvariantCulture, PAGE_DISMANTLE_FORMAT, tab);

    protected override Task LoadWorkshopData(string playerBuildingId) => DismantleContainer.ClearDataAndLoadBuilding(playerBuildingId);

    public override void FillMenu()
    {
        base.FillMenu();
        // opens the tab that was open last; during a tutorial, always opens the tab with the machines that crush items
        tabGroup.SetSelectedTab(HelperCore.HasTutorial() ? DismantleTab.ITEM : World.GetSingleton<LastOpenScrapyardTab>().Tab, true);
    }

    public override void Exit()
    {
        base.Exit();
        dismantleFrameMenu.OnExitPage();
    }

    void ChangeTab(Tab tab)
    {
        var selectedTab = World.GetSingleton<LastOpenScrapyardTab>().Tab = Enum.Parse<DismantleTab>(tab.id);
        scrapyardRoom.ShowCrane(selectedTab == DismantleTab.FRAME);
        subPages.GoToPage(GetPageName(selectedTab));

        // disables the tabs until the camera has moved to the machines of the selected tab
        interactableCanvas.IsInteractable = false;
        CallLater(ScrapyardRoom.CameraMoveSeconds, () => interactableCanvas.IsInteractable = true);
    }

    protected override void LinkMachineControls(SlotDismantleItem machine)
    {
        machine.dismantleBuildingMenu = this;
        var distance = (DismantleMaterialRewardComponent.ButtonWidth + Theme.SpacingXS) / 2;
        machine.dismantleMaterialRewardComponents = [DismantleMaterialRewardComponent.Build(machine, CurrencyType.TOOL, -distance),
            DismantleMaterialRewardComponent.Build(machine, CurrencyType.BRICK, distance)];
    }

    protected override async Task<bool> RequestNewSlot(string? adControlId) => await DismantleContainer.Data.SendRequest(adControlId is null
        ? DismantleRequests.PostDismantlePurchaseSlotItem(PlayerBuildingId, DismantleTab.ITEM)
        : DismantleRequests.PostDismantleRentSlotItem(PlayerBuildingId, DismantleTab.ITEM, adControlId)) is not null;

    public async Task<bool> AddItem(int slotNumber, RuntimeItemData item)
    {
        if (!await SendAddRequest(async () => await DismantleContainer.Data.SendRequest(DismantleRequests.PostDismantleAddItem(PlayerBuildingId,
            DismantleTab.ITEM, item.playerItemId, slotNumber)) is not null))
            return false;

        if (PressData.GetSlot(slotNumber) is { item: { } pressed } slot)
            Send(new OnDismantleItemAdded(pressed, PressData.GetAmountAvailableSlots(), slot.endTime!.Value - slot.startTime!.Value, slot.rewards ?? []));
        return true;
    }

    public Task<bool> HurryUp(int slotNumber, bool paysWithAd, string adLocation) =>
        SendRequest(async () => await DismantleContainer.Data
            .SendRequest(DismantleRequests.PostDismantleItemHurryUp(PlayerBuildingId, paysWithAd, adLocation, slotNumber)) is not null);

    public async Task CollectMaterial(CurrencyType materialType, int slotNumber)
    {
        var item = PressData.GetSlot(slotNumber)?.item;
        if (!await SendRequest(
            async () => await DismantleContainer.Data
                .SendRequest(DismantleRequests.PostDismantleItemCollect(PlayerBuildingId, materialType, slotNumber)) is not null))
            return;

        Refresh();
        if (item is null || PressData.GetSlot(slotNumber) is { HasRewards: true })
            return;

        GameData.Get<RuntimeSlotsMetadata>().Data.ResetMetadata(Feature, item.playerItemId);
        Send(new OnCollectAllDismantleMaterials(slotNumber));
        OpenOrCloseDrawer();
    }

    /// <summary>Remembers which tab was open when the player left the page.</summary>
    sealed class LastOpenScrapyardTab
    {
        public DismantleTab Tab = DismantleTab.ITEM;
    }
}

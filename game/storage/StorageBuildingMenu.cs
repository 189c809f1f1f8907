namespace Vantor.UI;

/// <summary>The storage building's page, which lists all items and building materials of the player.</summary>
public partial class StorageBuildingMenu : BaseUpgradeBuildingMenu
{
    public const string TAB_ITEMS = "DEPOSIT_ITEM_TAB", TAB_MATERIAL = "DEPOSIT_MATERIAL_TAB";

    const string CAPACITY_FORMAT = "{0}/{1}";

    static readonly RuntimeSortFilterData itemOrder = new RuntimeSortFilterData()
        .SetSorter(ItemSorter.BIG_FIVE, descending: true).SetSorter(ItemSorter.COLLECTION, descending: true)
        .SetSorter(ItemSorter.RARITY, descending: true).SetSorter(ItemSorter.PRICE, descending: true);

    public SceneObject itemTab = null!;
    public AddressableScriptableReference<RuntimePlayerInventoryScriptable> playerInventoryScriptable = new();
    public AddressableScriptableReference<RuntimePlayerWalletScriptable> playerWalletScriptable = new();
    public ItemsGrid itemsHolder = null!;
    public BaseTransition uiItemCardTransition = null!;
    public UIItemCard uiItemCard = null!;
    public PooledTemplate<MaterialCell> prefabMaterialEntry = null!;

    /// <summary>The grid with all materials. It is hidden while the list of items is shown.</summary>
    public SceneObject materialsHolder = null!;
    public BaseTransition uiMaterialCardTransition = null!;
    public UIMaterialCard uiMaterialCard = null!;
    public TabGroup tabGroup = null!;

    /// <summary>The area around the grid with all materials. It is hidden while the materials tab is locked.</summary>
    public SceneObject materialHolder = null!;

    /// <summary>The text on each tab, with the stored amount and the limit: first for items, then for materials.</summary>
    public Text[] txtTabCapacities = [];

    /// <summary>The texts in place of the details card while nothing is selected: first for items, then for materials.</summary>
    public SceneObject[] noSelectionText = [];

    /// <summary>The message in place of the list while the player has no items.</summary>
    public SceneObject noItemsText = null!;

    /// <summary>The text in place of the details card while the player has no items.</summary>
    public SceneObject emptyStorageText = null!;
    public ButtonUI goButton = null!;

    /// <summary>The transitions that show the list and the details of the selected tab, and hide those of the other one.</summary>
    GroupTransition itemsPageTransition = null!, materialsPageTransition = null!;

    /// <summary>The message that explains why the materials tab is locked.</summary>
    public TemporaryMessage lockedMessage = null!;

    /// <summary>The panel, its row with the list and the details, and the details.</summary>
    SceneObject panel = null!, columns = null!, details = null!;

    /// <summary>The size of the game's window for which the panel is arranged.</summary>
    Vector2 fittedWindowSize;

    readonly Listeners listeners = new();
    readonly List<MaterialCell> materialCells = [];
    List<RuntimeItemData> shownItems = [];
    ItemCell? lastSelectedItem;
    MaterialCell? lastSelectedMaterial;
    string currentTab = TAB_ITEMS;

    PlayerInventoryData PlayerInventory => playerInventoryScriptable.Value.Data;

    BuildMaterialsData PlayerMaterials => playerWalletScriptable.Value.Data.materialsWallet;

    protected override void OnCreated()
    {
        tabGroup.onSelectTabChange.Add(SelectTab);
        tabGroup.onLockedTabSelected.Add(_ => ExplainLockedTab());
        goButton.SetAction(GoToAuction);
    }

    /// <summary>Shows from which level on the player can repair the scrapyard, which unlocks the materials tab.</summary>
    void ExplainLockedTab()
    {
        var textFormat = StringTables.Get(TextTables.Common, "materials_closed");
        lockedMessage.Show(TextFormat.FillPlaceholders(textFormat, ScrapyardRequiredLevel));
    }

    /// <summary>Shows the list of items, also if the materials tab was selected at the last visit.</summary>
    protected override void OnEnabled()
    {
        currentTab = TAB_ITEMS;
        itemsPageTransition.SetState(true);
        materialsPageTransition.SetState(false);
        FitPanelToWindow();
        listeners
            .Add<OnItemCellClicked>(click => SelectItem(click.itemCell))
            .Add<TriggerChangeSubPage>(ShowTab)
            .Add<TriggerUpdateMaterials>(_ => UpdateMaterials())
            .Add<OnPlayerDataChanged>(_ => UpdateMaterials())
            .Add<TriggerUpdateAllUpdatableValueEvent>(_ => RefreshPage());

        // at the first visit, no tab is selected yet, and the tabs then select the first one themselves
        var isFirstVisit = tabGroup.selectedTab is null;
        if (!isFirstVisit)
            tabGroup.SetFirstTab();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    protected override void OnStep()
    {
        if (Rect.Size != fittedWindowSize)
            FitPanelToWindow();
    }

    public override async Task Load()
    {
        UpdateItems();
        UpdateMaterials();
        UpdateMaterialsTabLock();
        UpdateSelection();
        await Wait.Milliseconds(100);
    }

    /// <summary>Updates the lists and the selection after the server has sent new values.</summary>
    void RefreshPage()
    {
        UpdateItems();
        UpdateMaterials();
        UpdateSelection();
    }

    /// <summary>Updates the list of items. Creates its cells again only if the player now has different items.</summary>
    void UpdateItems()
    {
        var items = itemOrder.FilterAndSortItems(PlayerInventory.itemsData);
        var itemIds = items.Select(static item => item.playerItemId);
        var shownItemIds = itemsHolder.ItemCells.Select(static cell => cell.runtimeItemData!.playerItemId);
        var hasDifferentItems = !itemIds.SequenceEqual(shownItemIds);
        var hasDifferentValues = !items.SequenceEqual(shownItems);
        if (hasDifferentItems)
            RebuildItemCells(items);
        else if (hasDifferentValues)
            UpdateValuesOfItems(items);
        shownItems = items;

        var mustSelectItem = currentTab == TAB_ITEMS && lastSelectedItem is null;
        if (mustSelectItem)
            SelectFirstItem();
        ShowCapacities();
    }

    /// <summary>Creates the cells of all items again. No item is selected afterwards.</summary>
    void RebuildItemCells(List<RuntimeItemData> items)
    {
        lastSelectedItem = null;
        itemsHolder.Clear();
        foreach (var item in items)
            itemsHolder.InitializeItem(item);
    }

    /// <summary>Shows new values of the same items. Keeps the cells and the selection.</summary>
    void UpdateValuesOfItems(List<RuntimeItemData> items)
    {
        foreach (var (cell, item) in itemsHolder.ItemCells.Zip(items))
            cell.SetItem(item).Forget();
        if (lastSelectedItem is not null)
            uiItemCard.Fill(lastSelectedItem.runtimeItemData!).Forget();
    }

    /// <summary>Shows the current amounts of all materials, in the list and in the details of the selected material.</summary>
    void UpdateMaterials()
    {
        var materials = PlayerMaterials.materialsData;

        // creates a cell for each material at the first call
        while (materialCells.Count < materials.Count)
        {
            var newCell = prefabMaterialEntry.Take(materialsHolder);
            materialCells.Add(newCell);
        }

        for (var index = 0; index < materials.Count; index++)
            materialCells[index].SetMaterial(materials[index], SelectMaterial);

        var selectedMaterial = lastSelectedMaterial?.thisMaterial;
        if (selectedMaterial is not null)
            uiMaterialCard.Fill(selectedMaterial);
        ShowCapacities();
    }

    void ShowCapacities()
    {
        var (itemCapacityText, materialCapacityText) = (txtTabCapacities[0], txtTabCapacities[1]);
        ShowCapacity(itemCapacityText, PlayerInventory.itemsData.Count, PlayerInventory.itemsLimitCount);
        ShowCapacity(materialCapacityText, playerWalletScriptable.Value.Data.GetAllMaterialsAmount(), PlayerMaterials.materialsLimitCount);
    }

    /// <summary>Shows an amount and its limit, in orange if the limit is reached.</summary>
    static void ShowCapacity(Text text, int amount, int limit)
    {
        text.Content = TextFormat.FillPlaceholders(CAPACITY_FORMAT, amount, limit);

        // the amount can exceed the limit, because items return from other buildings
        var isFull = amount >= limit;
        text.Style = text.Style with { Colour = isFull ? Theme.Orange : Theme.TextOnGlass.Colour };
    }

    /// <summary>Locks the materials tab until the player owns an intact scrapyard, where items are dismantled into materials.</summary>
    void UpdateMaterialsTabLock()
    {
        var scrapyard = GetBuilding(BuildingType.DISMANTLE);
        var mustBeLocked = scrapyard is null or { cityBuildingStatus: BuildingStatus.BROKEN };
        var tab = tabGroup.GetTab(TAB_MATERIAL)!;
        var isLocked = tab.tabState == Tab.TabState.LOCKED;
        if (mustBeLocked != isLocked)
            tab.SetTabState(mustBeLocked ? Tab.TabState.LOCKED : Tab.TabState.DESELECTED, force: true);
        materialHolder.SetActive(!mustBeLocked);
    }

    /// <summary>The player's level from which on the scrapyard can be repaired.</summary>
    static int? ScrapyardRequiredLevel
    {
        get
        {
            var scrapyard = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathById("dismantle_path");
            return scrapyard?.Data.GetFirstLevel()?.Data.GetRequiredLevelForUnlock();
        }
    }

    public void SelectTab(Tab tab) => Send(new TriggerChangeSubPage(tab.id));

    /// <summary>Shows the list of the selected tab. In the list of items, selects the first one. In the list of materials, selects nothing.</summary>
    void ShowTab(TriggerChangeSubPage change)
    {
        // the event can also be for the tabs of a popup that is open over the storage
        var newTab = change.subPageState;
        var isTabOfStorage = tabGroup.GetTab(newTab) is not null;
        if (!isTabOfStorage)
            return;

        if (newTab != currentTab)
            AnimateTabChange(newTab);
        currentTab = newTab;

        DeselectMaterial();
        if (currentTab == TAB_ITEMS)
            SelectFirstItem();
        else
            DeselectItem();
        UpdateSelection();

        // the large cards slide in and out together with their lists, so they need no animation of their own
        uiItemCardTransition.SkipAnimation();
        uiMaterialCardTransition.SkipAnimation();
        ShowCapacities();
    }

    void AnimateTabChange(string newTab)
    {
        itemsPageTransition.DoTween(newTab == TAB_ITEMS);
        materialsPageTransition.DoTween(newTab == TAB_MATERIAL);
    }

    void DeselectItem()
    {
        lastSelectedItem?.SetSelected(false);
        lastSelectedItem = null;
    }

    void DeselectMaterial()
    {
        lastSelectedMaterial?.SetSelected(false);
        lastSelectedMaterial = null;
    }

    void SelectFirstItem()
    {
        if (itemsHolder.ItemCells is [var first, ..])
            SelectItem(first);
    }

    void SelectItem(ItemCell cell)
    {
        DeselectItem();
        lastSelectedItem = cell;
        cell.SetSelected(true);
        uiItemCard.Fill(cell.runtimeItemData!).Forget();
        AnimateNewContent(uiItemCard.Object);
        UpdateSelection();
    }

    void SelectMaterial(MaterialCell cell)
    {
        DeselectMaterial();
        lastSelectedMaterial = cell;
        cell.SetSelected(true);
        uiMaterialCard.Fill(cell.thisMaterial);
        AnimateNewContent(uiMaterialCard.Object);
        UpdateSelection();
    }

    /// <summary>Lets a visible large card grow a little when it shows another item or material. A hidden card has its own animation when it appears.</summary>
    static void AnimateNewContent(SceneObject card)
    {
        const float startScale = 0.75f, seconds = 0.25f;
        if (!card.IsActiveSelf)
            return;

        card.LocalScale = new(startScale);
        card.TweenScale(Vector3.One, seconds, Ease.QuadOut);
    }

    /// <summary>Shows the list of the current tab, and the details of what is selected in it.</summary>
    void UpdateSelection()
    {
        var showsItems = currentTab == TAB_ITEMS;
        var hasItems = PlayerInventory.itemsData.Count > 0;
        var isItemListEmpty = showsItems && !hasItems;

        // the list at the left, or a message with a button that leads to an auction
        itemTab.SetActive(showsItems);
        materialsHolder.SetActive(!showsItems);
        noItemsText.SetActive(isItemListEmpty);
        goButton.Object.SetActive(isItemListEmpty);

        // the details at the right, or a message in their place
        uiItemCardTransition.DoTween(doEnable: lastSelectedItem is not null);
        uiMaterialCardTransition.DoTween(doEnable: lastSelectedMaterial is not null);
        var (noItemSelectedText, noMaterialSelectedText) = (noSelectionText[0], noSelectionText[1]);
        noItemSelectedText.SetActive(showsItems && hasItems && lastSelectedItem is null);
        noMaterialSelectedText.SetActive(!showsItems && lastSelectedMaterial is null);
        emptyStorageText.SetActive(isItemListEmpty);
    }

    /// <summary>Opens the last map pin that the player has unlocked on the main trail. The player can win new items in its auctions.</summary>
    public void GoToAuction() => HelperCore.GoToLastProgressionPin(immediate: false, enterPin: true);
}

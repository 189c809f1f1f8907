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
    public SceneObject materialsHolder = null!;
    public BaseTransition uiMaterialCardTransition = null!;
    public UIMaterialCard uiMaterialCard = null!;
    public TabGroup tabGroup = null!;
    public SceneObject materialHolder = null!;

    /// <summary>The text on each tab, with the stored amount and the limit: first for items, then for materials.</summary>
    public Text[] txtTabCapacities = [];

    /// <summary>The texts in place of the details card while nothing is selected: first for items, then for materials.</summary>
    public SceneObject[] noSelectionText = [];
    public SceneObject noItemsText = null!;

    /// <summary>The text in place of the details card while the player has no items.</summary>
    public SceneObject emptyStorageText = null!;
    public ButtonUI goButton = null!;

    /// <summary>The message that explains why the materials tab is locked.</summary>
    public TemporaryMessage lockedMessage = null!;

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
        tabGroup.onLockedTabSelected
            .Add(_ => lockedMessage.Show(TextFormat.FillPlaceholders(StringTables.Get(TextTables.Common, "materials_closed"), ScrapyardRequiredLevel)));
        goButton.SetAction(GoToAuction);
    }

    protected override void OnEnabled()
    {
        currentTab = TAB_ITEMS;
        listeners
            .Add<OnItemCellClicked>(click => SelectItem(click.itemCell))
            .Add<TriggerChangeSubPage>(ShowTab)
            .Add<TriggerUpdateMaterials>(_ => UpdateMaterials())
            .Add<OnPlayerDataChanged>(_ => UpdateMaterials())
            .Add<TriggerUpdateAllUpdatableValueEvent>(_ => RefreshPage());

        // always begins with the items, because the materials tab may still be selected from the last visit
        if (tabGroup.selectedTab is not null)
            tabGroup.SetFirstTab();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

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
        if (!items.Select(static item => item.playerItemId).SequenceEqual(itemsHolder.ItemCells.Select(static cell => cell.runtimeItemData!.playerItemId)))
        {
            lastSelectedItem = null;
            itemsHolder.Clear();
            items.ForEach(item => itemsHolder.InitializeItem(item));
        }
        else if (!items.SequenceEqual(shownItems))
        {
            // keeps the cells and the selection, because only values of the items have changed
            foreach (var (cell, item) in itemsHolder.ItemCells.Zip(items))
                cell.SetItem(item).Forget();
            if (lastSelectedItem is not null)
                uiItemCard.Fill(lastSelectedItem.runtimeItemData!).Forget();
        }

        shownItems = items;
        if (lastSelectedItem is null && currentTab == TAB_ITEMS)
            SelectFirstItem();
        ShowCapacities();
    }

    void UpdateMaterials()
    {
        var materials = PlayerMaterials.materialsData;
        while (materialCells.Count < materials.Count)
            materialCells.Add(prefabMaterialEntry.Take(materialsHolder));
        for (var index = 0; index < materials.Count; index++)
            materialCells[index].SetMaterial(materials[index], SelectMaterial);
        if (lastSelectedMaterial is not null)
            uiMaterialCard.Fill(lastSelectedMaterial.thisMaterial);
        ShowCapacities();
    }

    void ShowCapacities()
    {
        Show(txtTabCapacities[0], PlayerInventory.itemsData.Count, PlayerInventory.itemsLimitCount);
        Show(txtTabCapacities[1], playerWalletScriptable.Value.Data.GetAllMaterialsAmount(), PlayerMaterials.materialsLimitCount);

        // shows an amount and its limit, in orange if the limit is reached. The amount can exceed it, because items return from other buildings.
        static void Show(Text text, int amount, int limit)
        {
            text.Content = TextFormat.FillPlaceholders(CAPACITY_FORMAT, amount, limit);
            text.Style = text.Style with { Colour = amount < limit ? Theme.TextOnGlass.Colour : Theme.Orange };
        }
    }

    /// <summary>Locks the materials tab until the player owns an intact scrapyard, where items are dismantled into materials.</summary>
    void UpdateMaterialsTabLock()
    {
        var isLocked = GetBuilding(BuildingType.DISMANTLE) is null or { cityBuildingStatus: BuildingStatus.BROKEN };
        var tab = tabGroup.GetTab(TAB_MATERIAL)!;
        if (isLocked != (tab.tabState == Tab.TabState.LOCKED))
            tab.SetTabState(isLocked ? Tab.TabState.LOCKED : Tab.TabState.DESELECTED, force: true);
        materialHolder.SetActive(!isLocked);
    }

    static int? ScrapyardRequiredLevel =>
        GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathById("dismantle_path")?.Data.GetFirstLevel()?.Data.GetRequiredLevelForUnlock();

    public void SelectTab(Tab tab) => Send(new TriggerChangeSubPage(tab.id));

    void ShowTab(TriggerChangeSubPage change)
    {
        // ignores this event if it is for the tabs of a popup that is open over the storage
        if (tabGroup.GetTab(change.subPageState) is null)
            return;

        currentTab = change.subPageState;
        lastSelectedMaterial?.SetSelected(false);
        lastSelectedMaterial = null;
        if (currentTab == TAB_ITEMS)
            SelectFirstItem();
        else
        {
            lastSelectedItem?.SetSelected(false);
            lastSelectedItem = null;
        }

        UpdateSelection();
        ShowCapacities();
    }

    void SelectFirstItem()
    {
        if (itemsHolder.ItemCells is [var first, ..])
            SelectItem(first);
    }

    void SelectItem(ItemCell cell)
    {
        lastSelectedItem?.SetSelected(false);
        lastSelectedItem = cell;
        cell.SetSelected(true);
        uiItemCard.Fill(cell.runtimeItemData!).Forget();
        UpdateSelection();
    }

    void SelectMaterial(MaterialCell cell)
    {
        lastSelectedMaterial?.SetSelected(false);
        lastSelectedMaterial = cell;
        cell.SetSelected(true);
        uiMaterialCard.Fill(cell.thisMaterial);
        UpdateSelection();
    }

    void UpdateSelection()
    {
        var isItems = currentTab == TAB_ITEMS;
        var noItems = isItems && PlayerInventory.itemsData.Count == 0;
        noItemsText.SetActive(noItems);
        emptyStorageText.SetActive(noItems);
        goButton.Object.SetActive(noItems);
        noSelectionText[0].SetActive(isItems && !noItems && lastSelectedItem is null);
        noSelectionText[1].SetActive(currentTab == TAB_MATERIAL && lastSelectedMaterial is null);
        uiItemCardTransition.DoTween(lastSelectedItem is not null);
        uiMaterialCardTransition.DoTween(lastSelectedMaterial is not null);
        itemTab.SetActive(isItems);
        materialsHolder.SetActive(!isItems);
    }

    /// <summary>Opens the last map pin that the player has unlocked on the main trail. The player can win new items in its auctions.</summary>
    public void GoToAuction() => HelperCore.GoToLastProgressionPin(immediate: false, enterPin: true);
}

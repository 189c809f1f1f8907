namespace Vantor;

/// <summary>The page that shows one item of a collection: its model from close by, its card, its stories, and tabs for the other items.</summary>
public partial class CollectionItemSelectedMenu : Component
{
    const string UnknownText = "???";

    public Collection3DController collection3DController = null!;
    public UIItemCard itemCard = null!;
    public BaseTransition itemLoreTransition = null!;
    public ItemLoreView itemLoreView = null!;
    public Text itemNetworth = null!, collectionName = null!;

    /// <summary>The tabs for the items of the collection, one for each slot.</summary>
    public TabGroup tabGroup = null!;
    public CanvasGroupTransition exitButtonTransition = null!, tabGroupTransition = null!, goCityButtonTransition = null!;

    /// <summary>The button that places an item from the player's storage in the slot that the page shows.</summary>
    public ButtonUI placeButton = null!;

    /// <summary>Called with the number of the slot whose item the player wants to place.</summary>
    public Action<int> onPlaceItem = static _ => { };

    readonly Listeners listeners = new();
    Action goCityCallback = static () => { };
    bool isFilling;

    /// <summary>True if the player has placed an item in a collection since this page was last updated.</summary>
    public bool addedItem { private get; set; }

    protected override void OnCreated()
    {
        tabGroup.onAwake = false;
        tabGroup.onSelectTabChange.Add(OnTabSelectedChange);

        // the player may get the missing item from a mystery box while this page is open
        listeners.Add<OnPlayerDataChanged>(_ =>
        {
            if (Object.IsActiveInHierarchy && GameData.Collections is { selectedSlotCollection: { } collection, selectedItemIndex: >= 1 and var number })
                UpdatePlacing(collection, collection.collectionData.slotsData[number - 1]);
        });
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    public void SetGoCityCallback(Action callback) => goCityCallback = callback;

    /// <summary>Fills the page when it opens.</summary>
    public void Fill() => FillMenu(false);

    /// <summary>Returns true if the details of a slot's item must stay hidden, because the player has never placed this item in the collection.</summary>
    static bool CheckHideInfos(CollectionItemData collection, CollectionSlotData slot) => collection.collectionSaveData is not { } save
        || RuntimeCollectionsScriptable.CheckHideItem(save, slot.slotNumber) && !RuntimeCollectionsScriptable.CheckCompleteAgain(save);

    public void FillMenu(bool update)
    {
        ResetItemInfos();
        if (GameData.Collections.selectedSlotCollection is not { } collection || GameData.Collections.selectedItemIndex < 1)
            return;

        var slots = collection.collectionData.slotsData;
        var slot = slots[GameData.Collections.selectedItemIndex - 1];
        var entry = FindKnownEntry(collection, slot);
        var hasLore = entry is not null && slot.itemConfig?.Data.HasLore() == true;
        itemLoreTransition.DoTween(hasLore);
        if (hasLore)
            itemLoreView.Fill(slot.itemConfig!, entry!.numLore);
        collectionName.Content = collection.collectionSaveData is null ? UnknownText : HelperCore.GetLocalizedCollection(collection.collectionData);
        UpdatePlacing(collection, slot);
        itemCard.Fill(GameData.Items.CreateRuntimeItemById(slot.itemConfigId),
            useFullPrice: true, hideItem: entry is null, hideUnknownPrice: entry is null).Forget();
        if (entry is null)
            itemCard.txtName?.Content = UnknownText;
        if (!update)
            FillTabs(collection, slots);
        CheckShowAddItem(collection);
    }

    /// <summary>Returns the catalog entry of a slot's item. Null if the player doesn't know the item, or if its details must stay hidden.</summary>
    static CatalogSaveData? FindKnownEntry(CollectionItemData collection, CollectionSlotData slot) => CheckHideInfos(collection, slot) ? null
        : GameData.Catalog.GetCatalogSaveDataByItemConfigId(slot.itemConfigId);

    /// <summary>
    /// Shows the button for placing the item only while the player can place it. Shows the item's net worth or, if this must stay hidden, why the player can't
    /// place the item now.
    /// </summary>
    void UpdatePlacing(CollectionItemData collection, CollectionSlotData slot)
    {
        itemNetworth.Content = FindKnownEntry(collection, slot) is null
            ? GetPlacingHint(slot.itemConfigId) ?? UnknownText
            : $"<sprite=5> {HelperConvertAndFormat.FormatNumber(slot.GetNetworth())}";
        placeButton.Object.SetActive(collection3DController.GetPinCollectionBySlot(slot.slotNumber)?.CanPlaceItem == true);
    }

    /// <summary>
    /// Returns a text that says why the player's item can't be placed now, such as that it must be cleaned first. Null if nothing prevents it, if the player
    /// doesn't have the item, or in another player's city.
    /// </summary>
    static string? GetPlacingHint(string itemConfigId)
    {
        if (GameData.Player.isVisitingCity)
            return null;

        var ownedStates = GameData.Inventory.itemsData
            .Where(item => item.itemConfigId == itemConfigId).Select(static item => item.state).ToArray();
        var text = ownedStates.Length == 0
            ? WeeklyContestRules.Current.HasPlayerEnteredItem(itemConfigId) ? "in_league" : IsInGallery(itemConfigId) ? "in_gallery" : null
            : ownedStates.Contains(ItemState.NORMAL) ? null : ownedStates.Contains(ItemState.DIRTY) ? "clean_first" : "repair_first";
        return text is null ? null : StringTables.Get(TextTables.Collection, text);
    }

    static bool IsInGallery(string itemConfigId) =>
        GameData.Galleries.playerGalleryData
            ?.rooms.Exists(room => room.itemsData.Exists(shown => shown.itemData.itemConfigId == itemConfigId)) == true;

    void FillTabs(CollectionItemData collection, CollectionSlotData[] slots)
    {
        isFilling = true;
        try
        {
            for (var index = 0; index < tabGroup.tabs.Count; index++)
            {
                tabGroup.tabs[index].Object.SetActive(index < slots.Length);
                if (index < slots.Length && tabGroup.tabs[index] is TabItemIcon tab)
                    tab.LoadIcon(slots[index].itemConfig?.Data, CheckHideInfos(collection, slots[index])).Forget();
            }

            tabGroup.SetSelectedTab(GameData.Collections.selectedItemIndex - 1, forceRefresh: true);
        }
        finally
        {
            isFilling = false;
        }
    }

    /// <summary>Shows the "continue" button if an item was placed, and the collection is now complete or belongs to the Big Five.</summary>
    void CheckShowAddItem(CollectionItemData collection)
    {
        if (!addedItem)
            return;

        addedItem = false;
        var canContinue = collection.collectionSaveData?.CurrentTimeHasCompleted() == true || collection.collectionData.collectionType == CollectionType.BIG_5;
        ShowGoNextStep(canContinue);
        HideExit(canContinue);
        HideTabGroup(canContinue);
    }

    void OnTabSelectedChange(Tab tab)
    {
        var slot = tabGroup.GetTabIndex(tab) + 1;
        if (isFilling || slot == GameData.Collections.selectedItemIndex)
            return;

        collection3DController.SelectItemByIndex(slot, false);
        FillMenu(true);
    }

    public void HideExit(bool hide) => exitButtonTransition.DoTween(!hide);

    public void HideTabGroup(bool hide) => tabGroupTransition.DoTween(!hide);

    public void ShowGoNextStep(bool show) => goCityButtonTransition.DoTween(show);

    public void GoCity()
    {
        if (GameData.Collections.selectedSlotCollection is not { collectionSaveData: { } save } collection)
            return;

        // for a Big Five collection, leads to its monument in the city, where the player collects the reward for the complete collection
        if (collection.collectionData.collectionType == CollectionType.BIG_5)
        {
            if (save.CurrentTimeHasCompleted())
                Send(new OnCollectionCompleted(save));
            goCityCallback();
        }
        else if (save.CurrentTimeHasCompleted())
            // closes this page, because the page of the collection's room then opens and shows the reward
            Close();
        else
        {
            ShowGoNextStep(false);
            HideExit(false);
            HideTabGroup(false);
        }
    }

    void PlaceItem()
    {
        onPlaceItem(GameData.Collections.selectedItemIndex);
        Close();
    }

    public void Close()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));
        ResetMenu();
        Send(new TriggerChangeSubPage(CollectionPageNames.SelectedCollectionPage));
    }

    void ResetMenu()
    {
        collection3DController.DeselectAllItems();
        ResetItemInfos();
        tabGroup.tabs.ForEach(static tab => tab.ResetTab());
        addedItem = false;
    }

    void ResetItemInfos()
    {
        itemLoreTransition.SetState(false);
        itemNetworth.Content = UnknownText;
        placeButton.Object.SetActive(false);
        HideExit(false);
        HideTabGroup(false);
        ShowGoNextStep(false);
        itemCard.Dispose();
    }
}

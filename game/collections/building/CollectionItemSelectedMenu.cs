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

    /// <summary>True while the page selects a tab itself. This selection isn't treated as a tap.</summary>
    bool isSelectingTab;

    /// <summary>True if the player has placed an item in a collection since this page was last updated.</summary>
    public bool addedItem { private get; set; }

    /// <summary>The number of the slot whose item is selected. The first slot has the number 1. It is -1 if no item is selected.</summary>
    static int SelectedSlotNumber => GameData.Collections.selectedItemIndex;

    protected override void OnCreated()
    {
        tabGroup.onAwake = false;
        tabGroup.onSelectTabChange.Add(OnTabSelectedChange);
        listeners.Add<OnPlayerDataChanged>(_ => UpdateAfterNewItem());
    }

    protected override void OnDestroyed() => listeners.RemoveAll();

    /// <summary>Updates the open page, because the player may have got the missing item, for example from a mystery box.</summary>
    void UpdateAfterNewItem()
    {
        var isPageOpen = Object.IsActiveInHierarchy;
        if (!isPageOpen)
            return;
        if (GameData.Collections.selectedSlotCollection is not { } collection)
            return;

        if (FindSelectedSlot(collection) is not { } slot)
            return;

        ShowNetworthOrHint(collection, slot);
        ShowPlaceButton(slot);
    }

    /// <summary>Returns the slot whose item is selected, or null if none is selected.</summary>
    static CollectionSlotData? FindSelectedSlot(CollectionItemData collection)
    {
        var isItemSelected = SelectedSlotNumber > 0;
        return isItemSelected ? collection.collectionData.slotsData[SelectedSlotNumber - 1] : null;
    }

    public void SetGoCityCallback(Action callback) => goCityCallback = callback;

    /// <summary>Fills the page when it opens.</summary>
    public void Fill() => FillMenu(update: false);

    /// <summary>Returns true if the details of a slot's item must stay hidden, because the player has never placed this item in the collection.</summary>
    static bool CheckHideInfos(CollectionItemData collection, CollectionSlotData slot)
    {
        if (collection.collectionSaveData is not { } save)
            return true;

        // completing the collection empties its slots, but the player still knows the items
        var isPlacedNow = save.SlotItemHasPlaced(slot.slotNumber);
        var wasPlacedBefore = save.HasCompletedAtLeastOnceTime();
        return !isPlacedNow && !wasPlacedBefore;
    }

    /// <summary>Returns true if the details of a slot's item must stay hidden, because the player has never placed this item in the collection.</summary>
    static bool AreDetailsHidden(CollectionItemData collection, CollectionSlotData slot) => CheckHideInfos(collection, slot);

    /// <summary>Shows the selected item.</summary>
    /// <param name="update">True if the page already shows another item of the same collection. The tabs then stay as they are.</param>
    public void FillMenu(bool update)
    {
        ResetItemInfos();
        if (GameData.Collections.selectedSlotCollection is not { } collection)
            return;
        if (FindSelectedSlot(collection) is not { } slot)
            return;

        // null if the item's details must stay hidden
        var entry = FindKnownEntry(collection, slot);
        ShowLore(slot, entry);
        collectionName.Content = collection.collectionSaveData is null ? UnknownText : HelperCore.GetLocalizedCollection(collection.collectionData);
        ShowNetworthOrHint(collection, slot);
        ShowPlaceButton(slot);
        FillCard(slot.itemConfigId, isKnown: entry is not null);

        if (!update)
            FillTabs(collection);
        CheckShowAddItem(collection);
    }

    /// <summary>Shows the stories that the player has unlocked for the item. Hides their card if there are none.</summary>
    void ShowLore(CollectionSlotData slot, CatalogSaveData? entry)
    {
        var hasLore = entry is not null && slot.itemConfig?.Data.HasLore() == true;
        itemLoreTransition.DoTween(hasLore);
        if (hasLore)
            itemLoreView.Fill(slot.itemConfig!, entry!.numLore);
    }

    void FillCard(string itemConfigId, bool isKnown)
    {
        var item = GameData.Items.CreateRuntimeItemById(itemConfigId);
        itemCard.Fill(item, useFullPrice: true, hideItem: !isKnown, hideUnknownPrice: !isKnown).Forget();
        if (!isKnown)
            itemCard.txtName?.Content = UnknownText;
    }

    /// <summary>Returns the catalog entry of a slot's item. Null if the player doesn't know the item, or if its details must stay hidden.</summary>
    static CatalogSaveData? FindKnownEntry(CollectionItemData collection, CollectionSlotData slot) =>
        AreDetailsHidden(collection, slot) ? null : GameData.Catalog.GetCatalogSaveDataByItemConfigId(slot.itemConfigId);

    /// <summary>Shows the net worth of an item that the player knows. For any other item, says why it can't be placed.</summary>
    void ShowNetworthOrHint(CollectionItemData collection, CollectionSlotData slot)
    {
        var isKnown = FindKnownEntry(collection, slot) is not null;
        if (isKnown)
            itemNetworth.Content = GetNetworthText(slot);
        else
            itemNetworth.Content = GetPlacingHint(slot.itemConfigId) ?? UnknownText;
    }

    /// <summary>Shows the button that places the item, if the player can place it.</summary>
    void ShowPlaceButton(CollectionSlotData slot)
    {
        var plusButton = collection3DController.FindPlusButton(slot.slotNumber);
        var canPlaceItem = plusButton?.CanPlaceItem == true;
        placeButton.Object.SetActive(canPlaceItem);
    }

    static string GetNetworthText(CollectionSlotData slot) =>
        $"{HelperConvertAndFormat.GetTextIcon(EnumIcons.NET_WORTH)} {HelperConvertAndFormat.FormatNumber(slot.GetNetworth())}";

    /// <summary>Returns why the player can't place an own item, for example because it must be cleaned first. Null if there is no such reason.</summary>
    static string? GetPlacingHint(string itemConfigId)
    {
        // the collections in another city belong to another player
        if (GameData.Player.isVisitingCity)
            return null;

        var storedItems = GameData.Inventory.itemsData.FindAll(item => item.itemConfigId == itemConfigId);
        var isInStorage = storedItems.Count > 0;
        var textKey = isInStorage ? GetRepairHintKey(storedItems) : GetUnavailableHintKey(itemConfigId);
        return textKey is null ? null : StringTables.Get(TextTables.Collection, textKey);
    }

    /// <summary>Returns the text that asks the player to clean or to repair an item. Null if one of the items is clean and undamaged.</summary>
    static string? GetRepairHintKey(List<RuntimeItemData> storedItems)
    {
        if (storedItems.Exists(static item => item.state == ItemState.NORMAL))
            return null;

        return storedItems.Exists(static item => item.state == ItemState.DIRTY) ? "clean_first" : "repair_first";
    }

    /// <summary>Returns the text that says that the player's item is in the league or in the gallery. Null if it is in neither of them.</summary>
    static string? GetUnavailableHintKey(string itemConfigId)
    {
        if (WeeklyContestRules.Current.HasPlayerEnteredItem(itemConfigId))
            return "in_league";

        return IsInGallery(itemConfigId) ? "in_gallery" : null;
    }

    static bool IsInGallery(string itemConfigId)
    {
        var rooms = GameData.Galleries.playerGalleryData?.rooms ?? [];
        return rooms.Exists(room => room.itemsData.Exists(shown => shown.itemData.itemConfigId == itemConfigId));
    }

    /// <summary>Shows a tab for each slot of the collection, and selects the tab of the selected item.</summary>
    void FillTabs(CollectionItemData collection)
    {
        var slots = collection.collectionData.slotsData;
        for (var index = 0; index < tabGroup.tabs.Count; index++)
        {
            var tab = tabGroup.tabs[index];
            var hasSlot = index < slots.Length;
            tab.Object.SetActive(hasSlot);
            if (hasSlot && tab is TabItemIcon tabWithIcon)
                tabWithIcon.LoadIcon(slots[index].itemConfig?.Data, hideItem: AreDetailsHidden(collection, slots[index])).Forget();
        }

        SelectTabOfSelectedItem();
    }

    void SelectTabOfSelectedItem()
    {
        // OnTabSelectedChange only reacts to taps of the player
        isSelectingTab = true;
        try
        {
            var tabIndex = SelectedSlotNumber - 1;
            tabGroup.SetSelectedTab(tabIndex, forceRefresh: true);
        }
        finally
        {
            isSelectingTab = false;
        }
    }

    /// <summary>Called when the page is filled. Only does something after the player has placed an item.</summary>
    void CheckShowAddItem(CollectionItemData collection)
    {
        if (addedItem)
            ShowContinueButtonAfterPlacing(collection);
        addedItem = false;
    }

    /// <summary>Shows the "continue" button if the collection is complete or belongs to the Big Five.</summary>
    void ShowContinueButtonAfterPlacing(CollectionItemData collection) =>
        ShowContinueButton(isShown: IsComplete(collection.collectionSaveData) || IsBigFive(collection));

    static bool IsComplete(CollectionSaveData? save) => save?.CurrentTimeHasCompleted() == true;

    static bool IsBigFive(CollectionItemData collection) => collection.collectionData.collectionType == CollectionType.BIG_5;

    /// <summary>Shows the "continue" button in place of the exit button and the tabs, or the other way round.</summary>
    void ShowContinueButton(bool isShown)
    {
        ShowGoNextStep(isShown);
        HideExit(hide: isShown);
        HideTabGroup(hide: isShown);
    }

    /// <summary>Shows the item whose tab the player has tapped.</summary>
    void OnTabSelectedChange(Tab tab)
    {
        var tappedSlotNumber = tabGroup.GetTabIndex(tab) + 1;
        if (isSelectingTab || tappedSlotNumber == SelectedSlotNumber)
            return;

        // the page of the selected item is this one, which is already open
        collection3DController.SelectItemByIndex(tappedSlotNumber, openSelectedPage: false);
        FillMenu(update: true);
    }

    public void HideExit(bool hide) => exitButtonTransition.DoTween(!hide);

    public void HideTabGroup(bool hide) => tabGroupTransition.DoTween(!hide);

    public void ShowGoNextStep(bool show) => goCityButtonTransition.DoTween(show);

    void ContinueAfterPlacing() => GoCity();

    /// <summary>Called when the player taps "continue" after placing an item.</summary>
    public void GoCity()
    {
        if (GameData.Collections.selectedSlotCollection is { collectionSaveData: { } save } collection)
            ContinueAfterPlacing(collection, save);
    }

    /// <summary>Leads to the place where the player gets the reward, if the collection is complete or belongs to the Big Five.</summary>
    void ContinueAfterPlacing(CollectionItemData collection, CollectionSaveData save)
    {
        if (IsBigFive(collection))
        {
            if (IsComplete(save))
                Send(new OnCollectionCompleted(save));

            // the collection's monument stands in the city, and gives the reward there
            goCityCallback();
        }
        else if (IsComplete(save))
        {
            // returns to the collection's room, which then shows the reward
            Close();
        }
        else
            ShowContinueButton(false);
    }

    /// <summary>Returns to the collection's room, which places the item in the selected slot.</summary>
    void PlaceItem()
    {
        onPlaceItem(SelectedSlotNumber);
        Close();
    }

    /// <summary>Returns to the collection's room.</summary>
    public void Close()
    {
        Send(new TriggerClosePopup(closeAllPopups: true));
        ResetMenu();
        Send(new TriggerChangeSubPage(CollectionPageNames.SelectedCollectionPage));
    }

    void ResetMenu()
    {
        collection3DController.DeselectAllItems();

        // the item's details stay visible while the page fades out
        HideActionButtons();
        tabGroup.tabs.ForEach(static tab => tab.ResetTab());
        addedItem = false;
    }

    /// <summary>Hides the details of the item that was shown before.</summary>
    void ResetItemInfos()
    {
        itemLoreTransition.SetState(false);
        itemNetworth.Content = UnknownText;
        HideActionButtons();
        itemCard.Dispose();
    }

    /// <summary>Hides the buttons "place" and "continue".</summary>
    void HideActionButtons()
    {
        placeButton.Object.SetActive(false);
        ShowContinueButton(false);
    }
}

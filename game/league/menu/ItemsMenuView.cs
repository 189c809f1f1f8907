using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>The page on which the player selects the items to show in the league. Changes are sent only when the player confirms them.</summary>
public sealed class ItemsMenuView : Component, ISlotManager
{
    /// <summary>The scale of the board and of the buttons in a tall window, where the buttons are below the board.</summary>
    const float TallWindowEnlargement = 1.5f;

    static readonly SorterItemsSettings leagueItemFilter = new()
    {
        validForLeague = true,
        possibleItemStates = ItemStateFlag.NORMAL,
        sorterDictionary = { [ItemSorter.LEAGUE] = new(descending: true, order: 0) },
    };

    /// <summary>The inventory's cells on this page. They show the items' league score instead of their price.</summary>
    static readonly PooledTemplate<ItemCell> scoreCellTemplate = ItemListFactory.CreateDraggableCellTemplate<DraggableItem>(
        ItemListFactory.CreateCellContentTemplate(infoPanelTemplate: UILeagueItem.PanelTemplate));

    readonly Listeners listeners = new();
    readonly List<SlotLeague> slotDropItemsList = [];

    List<SlotLeagueData> itemsList = [];

    /// <summary>The items that the player has selected for the plinths, including changes that aren't confirmed yet.</summary>
    List<SlotLeagueData> SelectedSlots { get => itemsList; set => itemsList = value; }

    List<SlotLeagueData> leagueItemsCopy = [];

    /// <summary>The player's league items as the server has stored them.</summary>
    List<SlotLeagueData> StoredSlots { get => leagueItemsCopy; set => leagueItemsCopy = value; }

    LeagueMenuController menu = null!;
    FlipNumberDisplay scoreBoard = null!;
    Image networthStatusIcon = null!;
    NewInventory inventory = null!;
    CanvasGroup slots = null!;
    ButtonUI confirmButton = null!;

    IEnumerable<RuntimeItemData> SelectedItems => GetItems(SelectedSlots);

    static ItemsMenuView? CurrentView => World.Current.Scenes.Find<ItemsMenuView>();

    public static ItemsMenuView Build(SceneObject page, LeagueMenuController menu)
    {
        var root = page.AddChild("finds").FillParent();
        return root.Add<ItemsMenuView>(view =>
        {
            view.menu = menu;

            // places the slots on the screen over the plinths of the 3D hall
            var slotRow = RoomSlotRow.Build(root, firstSlotAnchor: menu.hall.plinthParent, menu.hall.camera,
                metresBetweenSlots: LeagueHall.PlinthSpacing, slotMetresAboveAnchor: LeagueHall.ItemCentreHeightAboveFloor);

            // the camera always shows all plinths
            slotRow.scroll.ScrollsHorizontally = false;
            view.slots = slotRow.SlotsParent.Add<CanvasGroup>();

            view.BuildScoreBoard(root);
            view.BuildButtons(root);
            view.BuildInventoryAndSlots(root, slotRow.SlotsParent);
        });
    }

    /// <summary>
    /// Adds the board with the score of the selected items. An arrow at its right says whether this score is higher or lower than the one on the server.
    /// </summary>
    void BuildScoreBoard(SceneObject root)
    {
        // the board is to the left of the page's middle, because the buttons are at the right
        const float distanceFromMiddle = 150, arrowSize = 40, spaceBesideBoard = 8;
        scoreBoard = AddScoreDisplay(root, x: -distanceFromMiddle);
        scoreBoard.Object.Add<TallWindowShift>(static board => (board.Way, board.Enlargement) = (new(distanceFromMiddle, 0), TallWindowEnlargement));
        networthStatusIcon = scoreBoard.Object.AddIcon("up", arrowSize);
        networthStatusIcon.PinAt(Anchor.Right, size: new(arrowSize), offset: new(arrowSize + spaceBesideBoard, BoardFaceY));
    }

    void BuildButtons(SceneObject root)
    {
        var distanceFromTop = RoomHeaderFactory.HeaderDistanceFromTop + RoomHeaderFactory.HeaderHeight + Theme.SpacingM;
        var buttonRow = root.AddRow(spacing: Theme.SpacingS, name: "buttons");
        buttonRow.PinAt(Anchor.TopRight, size: new(424, 60), offset: new(-Theme.SpacingL, -distanceFromTop));
        buttonRow.Add<TallWindowShift>(static row => (row.Way, row.Enlargement) = (new(-298, -120), TallWindowEnlargement));
        buttonRow.AddActionButton(ButtonStyle.Navigation, GetLeagueText("choose_best"), AutoComplete);
        confirmButton = buttonRow.AddActionButton(ButtonStyle.Primary, GetLeagueText("show_finds"), () => PostScoreItems().Forget()).PressOnEnterKey();
    }

    void BuildInventoryAndSlots(SceneObject root, SceneObject slotsParent)
    {
        // the layer for dragged items is above the inventory
        var dragLayer = root.AddChild("dragged").FillParent();
        inventory = NewInventory.Build(root, dragLayer, leagueItemFilter, GetLeagueText("no_finds"), scoreCellTemplate);
        dragLayer.SetAsLastSibling();

        for (var number = 1; number <= LeagueHall.PlinthCount; number++)
            slotDropItemsList.Add(BuildSlot(slotsParent, dragLayer, inventory));

        // a tap on an item in the inventory puts it into the first free slot. A double tap selects two items
        var itemTapHandler = ItemToSlotByClick.Build(root, inventory, getEmptySlot: FindFreeSlot);
        itemTapHandler.acceptsDoubleTaps = true;
    }

    SlotDropItem? FindFreeSlot() => slotDropItemsList.Find(static slot => slot.slotDropItem.IsFree)?.slotDropItem;

    /// <summary>Creates the slot into which the player drops an item for a plinth.</summary>
    static SlotLeague BuildSlot(SceneObject row, SceneObject dragLayer, NewInventory inventory)
    {
        var slotSize = new Vector2(126, 116);
        var slotObject = row.AddChild("plinth");
        slotObject.Rect!.SizeDelta = slotSize;
        var slot = slotObject.AddItemSlot(dragLayer, returnList: inventory.uiItemList.optionalItemScrollView);
        slot.PinAt(Anchor.Centre, size: slotSize);
        ShowPlusOnlyWhileEmpty(slot);
        HideItemCard(slot);

        // the remove button lies on the edge of the plinth, because the faces of the guests are beside the item
        var removeButton = slot.buttonRemoveItem!;
        removeButton.PinAt(Anchor.BottomRight, size: new(34, 36), offset: new(0, -4));
        removeButton.Object.Get<ScaleTransition>()!.enterDelay = LeaguePlinth.SecondsUntilLanded;

        // a tap on the slot opens the inventory
        slot.onClick.Add(inventory.OpenOrHighlight);
        return slotObject.Add<SlotLeague>(leagueSlot => leagueSlot.slotDropItem = slot);
    }

    /// <summary>Shows a plus sign on a bright background while the slot is empty. An occupied slot has neither.</summary>
    static void ShowPlusOnlyWhileEmpty(SlotDropItem slot)
    {
        var plusSign = slot.hideImagesWhenOccupied.OfType<Image>().First();
        plusSign.Picture = Icons.Get("plus");
        var background = (BoxGraphic)slot.thisImage!;
        background.Style = Theme.HoveredSlot;
        slot.hideImagesWhenOccupied = [.. slot.hideImagesWhenOccupied, background];
    }

    /// <summary>Makes the card of an item in the slot invisible, because the 3D scene shows the item.</summary>
    static void HideItemCard(SlotDropItem slot) => slot.dropParent.Add<CanvasGroup>(static group =>
    {
        group.Alpha = 0;
        group.CatchesTouches = false;
    });

    public void OnEnterPage()
    {
        menu.ShowOwnHall();
        UpdateStoredSlots();

        // begins with the stored items or, if a change of language has interrupted a selection, with that selection
        SelectedSlots = [.. menu.hall.selectionToRestore ?? StoredSlots];
        menu.hall.selectionToRestore = null;

        // while an item is in a slot, the inventory doesn't contain it
        ExchangeItemsWithInventory(returned: StoredSlots, taken: SelectedSlots);
        RefreshInventoryList();
        inventory.Open();
        RefreshSlots();

        menu.FillHeaderForMember();
        scoreBoard.ShowNumber(GameData.League.playerLeagueScore?.score ?? 0, isAnimated: false);
        UpdateVisual(isAnimated: false);
        StartRoutine(nameof(ShowSlotsWhenCameraArrives), ShowSlotsWhenCameraArrives());
    }

    /// <summary>
    /// Hides the slots while the camera returns from the ranking, because they are already at the places where the player will see the plinths later.
    /// </summary>
    IEnumerator ShowSlotsWhenCameraArrives()
    {
        slots.Alpha = 0;
        while (menu.hall.camera.ViewShift != Vector3.Zero)
            yield return null;
        yield return slots.TweenAlpha(1, 0.15f);
    }

    /// <summary>Updates <see cref="StoredSlots"/>, with which the player's selection is compared.</summary>
    void UpdateStoredSlots() => CopyOriginalItems();

    void CopyOriginalItems() => leagueItemsCopy = [.. GameData.League.playerLeagueScore?.items.Where(static slot => slot.HasItem()) ?? []];

    public void OnClosePage()
    {
        DiscartItemsChanges();
        inventory.Close();
    }

    protected override void OnCreated()
    {
        // removes the selected items from the inventory again, because the server's data has replaced the inventory
        listeners.Add<OnPlayerDataChanged>(_ => ExchangeItemsWithInventory(returned: StoredSlots, taken: SelectedSlots));
        StringTables.TextsChanged += KeepSelection;
    }

    /// <summary>Keeps the selected items for the new page, because a change of language creates all pages anew.</summary>
    void KeepSelection()
    {
        if (menu.currentMenu == LeagueMenu.ITEMS_MENU)
            menu.hall.selectionToRestore = SelectedSlots;
    }

    // discards unconfirmed changes to the selected items, even if the player leaves the league directly from this page
    protected override void OnDestroyed()
    {
        StringTables.TextsChanged -= KeepSelection;
        listeners.RemoveAll();
        DiscartItemsChanges();
    }

    /// <summary>Undoes the unconfirmed changes to the selected items.
    /// Newly selected items return to the inventory, and the previously selected ones are removed from it again.</summary>
    void DiscartItemsChanges()
    {
        ExchangeItemsWithInventory(returned: SelectedSlots, taken: StoredSlots);
        SelectedSlots = [];
        leagueItemsCopy = [];
    }

    /// <summary>Returns the items of some slots to the inventory, and takes the items of other slots out of it. Items in both lists stay outside.</summary>
    static void ExchangeItemsWithInventory(List<SlotLeagueData> returned, List<SlotLeagueData> taken)
    {
        var takenIds = GetItems(taken).Select(static item => item.playerItemId).ToHashSet();
        foreach (var item in GetItems(returned).ToArray())
        {
            var staysOutside = takenIds.Contains(item.playerItemId);

            // a server response can already have returned the item to the inventory
            var isInInventory = GameData.Inventory.itemsData.Exists(stored => stored.playerItemId == item.playerItemId);
            if (!staysOutside && !isInInventory)
                GameData.Inventory.AddItem(item);
        }

        var takenItemsInInventory = GameData.Inventory.itemsData.FindAll(item => takenIds.Contains(item.playerItemId));
        takenItemsInInventory.ForEach(GameData.Inventory.RemoveItem);
    }

    /// <summary>Lists the items that the inventory contains now.</summary>
    void RefreshInventoryList() => inventory.ResetItems();

    static IEnumerable<RuntimeItemData> GetItems(IEnumerable<SlotLeagueData> slots) => slots.Select(static slot => slot.item).OfType<RuntimeItemData>();

    /// <summary>Shows the selected items in the slots.</summary>
    void RefreshSlots()
    {
        for (var index = 0; index < slotDropItemsList.Count; index++)
        {
            var slotNumber = index + 1;
            var content = SelectedSlots.Find(slot => slot.slotNumber == slotNumber) ?? new() { slotNumber = slotNumber };
            slotDropItemsList[index].Fill(content, onDropped: TrySelectDroppedItem, onRemoved: OnItemRemoved);
        }
    }

    /// <summary>True if an item of the same type is already selected.</summary>
    bool IsItemTypeSelected(RuntimeItemData item) => SelectedItems.Any(selected => selected.itemConfigId == item.itemConfigId);

    public bool CanSelectItem(RuntimeItemData item) => GameData.League.ItemIsValidForLeague(item) && !IsItemTypeSelected(item);

    /// <summary>Selects the item that the player drops on a slot. Returns false and shows the reason if the item can't be selected.</summary>
    bool TrySelectDroppedItem(SlotLeague slot, ItemCell cell)
    {
        var item = cell.runtimeItemData;
        if (item is null || !GameData.League.ItemIsValidForLeague(item))
        {
            slot.slotDropItem.ShowMessage(new(TextTables.Common, "wrong_league"));
            return false;
        }

        if (IsItemTypeSelected(item))
        {
            slot.slotDropItem.ShowMessage(GetLeagueText("shown_already"));
            menu.hall.ShakeJudgesHead();
            return false;
        }

        SelectItem(slot.slotDropItem.slotNumber, item);
        return true;
    }

    /// <summary>Moves an item from the inventory to a slot. If the slot is occupied, it then calls <see cref="OnItemRemoved"/> for the old item.</summary>
    void SelectItem(int slotNumber, RuntimeItemData item)
    {
        inventory.RemoveItemCellFromInventory(item, destroy: false);
        GameData.Inventory.RemoveItem(item);

        // until the old item is removed, the hall shows the first of both items, which must be the new one
        SelectedSlots.Insert(0, new() { slotNumber = slotNumber, item = item });
        UpdateVisual(isAnimated: true);
    }

    /// <summary>Returns an item to the inventory after the player has removed it from its slot, or has replaced it by another item.</summary>
    void OnItemRemoved(int slotNumber, RuntimeItemData item)
    {
        SelectedSlots.RemoveAll(slot => slot.slotNumber == slotNumber && slot.item?.playerItemId == item.playerItemId);
        GameData.Inventory.AddItem(item);
        UpdateVisual(isAnimated: true);
    }

    /// <summary>Shows the selected items on the plinths, and their score.</summary>
    /// <param name="comeFromInventory">True if new items fly from the inventory to their plinths, without having been dropped there.</param>
    void UpdateVisual(bool isAnimated, bool comeFromInventory = false)
    {
        menu.hall.ShowItems(SelectedSlots, hasBonus: GameData.League.ItemHasBonus, isAnimated, comeFromInventory);

        // the arrow beside the score compares it with the score on the server
        var newScore = GameData.League.CalculateItemsNetworth(SelectedItems);
        var storedScore = GameData.League.playerLeagueScore?.score ?? 0;
        scoreBoard.ShowNumber(newScore, isAnimated);
        networthStatusIcon.Object.SetActive(newScore != storedScore);
        networthStatusIcon.Picture = Icons.Get(newScore > storedScore ? "up" : "down");
        confirmButton.SetEnabled(HasUnsavedChanges());
    }

    /// <summary>True if the selected items differ from those that the server has stored.</summary>
    public bool HasUnsavedChanges() => !GetSelectionKeys(SelectedSlots).SetEquals(GetSelectionKeys(StoredSlots));

    /// <summary>Returns the number and the item's id of each occupied slot. Two selections are equal if these values are equal.</summary>
    static HashSet<(int SlotNumber, string PlayerItemId)> GetSelectionKeys(IEnumerable<SlotLeagueData> slots)
    {
        var occupiedSlots = slots.Where(static slot => slot.HasItem());
        return [.. occupiedSlots.Select(static slot => (slot.slotNumber, slot.item!.playerItemId))];
    }

    /// <summary>Selects the items that together give the player the highest score.</summary>
    public void AutoComplete()
    {
        var inventoryItems = GameData.Inventory.itemsData;
        var selectedItems = SelectedItems.ToList();

        // the selected items come first, so that they aren't replaced by others with the same score
        var bestItems = GameData.League.GetBestItemsToLeague(selectedItems.Concat(inventoryItems));

        // items that are no longer selected return to the inventory
        var newInventoryCount = inventoryItems.Count + selectedItems.Count - bestItems.Count;
        var isInventoryGrowing = newInventoryCount > inventoryItems.Count;
        if (isInventoryGrowing && newInventoryCount > GameData.Inventory.itemsLimitCount)
        {
            InventoryFullPopup.Open();
            return;
        }

        ReplaceSelectedItems(selectedItems, bestItems);
        RefreshSlots();
        RefreshInventoryList();
        UpdateVisual(isAnimated: true, comeFromInventory: true);
    }

    /// <summary>Returns the old items to the inventory, and moves the new ones from there into the slots. Items that stay selected aren't moved.</summary>
    void ReplaceSelectedItems(List<RuntimeItemData> oldItems, List<RuntimeItemData> newItems)
    {
        foreach (var item in oldItems.Except(newItems))
            GameData.Inventory.AddItem(item);
        foreach (var item in newItems.Except(oldItems))
            GameData.Inventory.RemoveItem(item);
        SelectedSlots = [.. newItems.Select(static (item, index) => new SlotLeagueData { slotNumber = index + 1, item = item })];
    }

    /// <summary>Sends the selected items to the server, and then shows the ranking.</summary>
    async Task PostScoreItems()
    {
        // sends a copy, because the player may change the selection meanwhile
        var result = await GameData.League.PostLeaguePostScore(SelectedSlots.ToList());
        if (!result.isSuccess)
        {
            await menu.ExplainFailedRequest();

            // the server may have stored the new items although its response was lost
            UpdateStoredSlots();
            return;
        }

        UpdateStoredSlots();
        SelectedSlots = [.. StoredSlots];
        HelperCore.TriggerAudio("league_applause");
        SetRankingMenu();
    }

    void SetRankingMenu() => menu.SetMenu(LeagueMenu.RANKING_MENU, reload: true);

    /// <summary>Returns to the ranking or, if the player takes part without any item, leaves the league. Asks the player first if necessary.</summary>
    public void Cancel()
    {
        if (HasUnsavedChanges())
            Send(new TriggerOpenPopup(LeaguePageNames.ConfirmDiscardChanges));
        else if (StoredSlots.Count > 0)
            SetRankingMenu();
        else
            Send(new TriggerOpenPopup(LeaguePageNames.ConfirmExitWithoutItems));
    }

    /// <summary>Returns to the ranking after the player has agreed to lose the unconfirmed changes to the selected items.</summary>
    public static void DiscardChanges()
    {
        Send(new TriggerClosePopup());
        CurrentView?.SetRankingMenu();
    }

    public SlotDropItem? GetSlotDropItem(int slotNumber) => slotDropItemsList.Find(slot => slot.slotDropItem.slotNumber == slotNumber)?.slotDropItem;

    public SlotDropItem? GetSlotDropItem(string itemConfigId) => null;

    public SlotDropItem GetSlotByIndex(int index) => slotDropItemsList[index].slotDropItem;
}

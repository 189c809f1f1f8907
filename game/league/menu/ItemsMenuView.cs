using static Vantor.UI.Kit.LeaguePageElementFactory;

namespace Vantor.League;

/// <summary>The page on which the player selects the items to show in the league. Changes are sent only when the player confirms them.</summary>
public sealed class ItemsMenuView : Component, ISlotManager
{
    static readonly SorterItemsSettings leagueItemFilter = new()
    {
        validForLeague = true,
        possibleItemStates = ItemStateFlag.NORMAL,
        sorterDictionary = { [ItemSorter.LEAGUE] = new(true, 0) },
    };

    /// <summary>The inventory's cells on this page. They show the items' league score instead of their price.</summary>
    static readonly PooledTemplate<ItemCell> scoreCellTemplate =
        ItemListFactory.CreateDraggableCellTemplate<DraggableItem>(ItemListFactory.CreateCellContentTemplate(infoPanelTemplate: UILeagueItem.PanelTemplate));

    readonly Listeners listeners = new();
    readonly List<SlotLeague> slotDropItemsList = [];

    /// <summary>The items that the player has selected for the plinths, including changes that aren't confirmed yet.</summary>
    List<SlotLeagueData> itemsList = [];

    /// <summary>The player's league items as the server has stored them.</summary>
    List<SlotLeagueData> leagueItemsCopy = [];

    LeagueMenuController menu = null!;
    UILeague leagueUI = null!;
    UIDivisionLeague divisionLeagueUI = null!;
    FlipNumberDisplay scoreBoard = null!;
    Image networthStatusIcon = null!;
    NewInventory inventory = null!;
    ButtonUI confirmButton = null!;

    static ItemsMenuView? CurrentView => World.Current.Scenes.Find<ItemsMenuView>();

    public static ItemsMenuView Build(SceneObject page, LeagueMenuController menu)
    {
        var root = page.AddChild("finds").FillParent();
        return root.Add<ItemsMenuView>(view =>
        {
            view.menu = menu;
            var row = RoomSlotRow.Build(root, menu.hall.plinthParent, menu.hall.camera, LeagueHall.PlinthSpacing, LeagueHall.ItemCentreHeightAboveFloor);
            row.scroll.ScrollsHorizontally = false;
            (view.leagueUI, view.divisionLeagueUI) = AddHeader(root, view.Cancel);
            view.scoreBoard = AddScoreDisplay(root);
            view.networthStatusIcon = view.scoreBoard.Object.AddIcon("up", 40);
            view.networthStatusIcon.PinAt(Anchor.Right, size: new(40), offset: new(48, 3));
            view.scoreBoard.Object.Rect!.AnchoredPosition += new Vector2(-150, 0);
            var buttons = root.AddRow(spacing: Theme.SpacingS, name: "buttons")
                .PinAt(Anchor.TopRight, size: new(424, 60),
                    offset: new(-Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop - RoomHeaderFactory.HeaderHeight - Theme.SpacingM));
            buttons.AddActionButton(ButtonStyle.Navigation, GetLeagueText("choose_best"), view.AutoComplete);
            view.confirmButton = buttons.AddActionButton(ButtonStyle.Primary, GetLeagueText("show_finds"),
                () => view.PostScoreItems().Forget()).PressOnEnterKey();
            var dragLayer = root.AddChild("dragged").FillParent();
            view.inventory = NewInventory.Build(root, dragLayer, leagueItemFilter, GetLeagueText("no_finds"), scoreCellTemplate);
            dragLayer.SetAsLastSibling();
            for (var number = 1; number <= LeagueHall.PlinthCount; number++)
                view.slotDropItemsList.Add(BuildSlot(row.SlotsParent, dragLayer, view.inventory));
            ItemToSlotByClick.Build(root, view.inventory, () => view.slotDropItemsList.Find(static slot => slot.slotDropItem.IsFree)?.slotDropItem)
                .acceptsDoubleTaps = true;
        });
    }

    /// <summary>Creates the slot into which the player drops an item for a plinth. Its item card is invisible, because the 3D scene shows the item.</summary>
    static SlotLeague BuildSlot(SceneObject row, SceneObject dragLayer, NewInventory inventory)
    {
        var size = new Vector2(126, 132);
        var slotObject = row.AddChild("plinth");
        slotObject.Rect!.SizeDelta = size;
        var slot = slotObject.AddItemSlot(dragLayer, inventory.uiItemList.optionalItemScrollView);
        slot.PinAt(Anchor.Centre, size: size);
        var background = (BoxGraphic)slot.thisImage!;
        background.Style = Theme.HoveredSlot;
        slot.hideImagesWhenOccupied.OfType<Image>().First().Picture = Icons.Get("plus");
        slot.hideImagesWhenOccupied = [.. slot.hideImagesWhenOccupied, background];
        slot.dropParent.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.CatchesTouches = false;
        });
        slot.onClick.Add(inventory.OpenOrHighlight);
        return slotObject.Add<SlotLeague>(leagueSlot => leagueSlot.slotDropItem = slot);
    }

    public void OnEnterPage()
    {
        menu.ShowOwnHall();
        CopyOriginalItems();
        itemsList = [.. menu.hall.selectionToRestore ?? leagueItemsCopy];
        menu.hall.selectionToRestore = null;
        UpdateInventory(leagueItemsCopy, itemsList);
        inventory.ResetItems();
        inventory.Open();
        RefreshSlots();
        leagueUI.Fill(GameData.League.league, onEnded: menu.OnLeagueTimesUp);
        divisionLeagueUI.Fill(GameData.League.playerLeague?.GetCurrentDivision());
        scoreBoard.ShowNumber(GameData.League.playerLeagueScore?.score ?? 0, isAnimated: false);
        UpdateVisual(isAnimated: false);
    }

    void CopyOriginalItems() => leagueItemsCopy = [.. GameData.League.playerLeagueScore?.items.Where(static slot => slot.HasItem()) ?? []];

    public void OnClosePage()
    {
        DiscartItemsChanges();
        inventory.Close();
    }

    protected override void OnCreated()
    {
        // removes the selected items from the inventory again, because the server's data has replaced the inventory
        listeners.Add<OnPlayerDataChanged>(_ => UpdateInventory(leagueItemsCopy, itemsList));
        StringTables.TextsChanged += KeepSelection;
    }

    /// <summary>Keeps the selected items for the new page, because a change of language creates all pages anew.</summary>
    void KeepSelection()
    {
        if (menu.currentMenu == LeagueMenu.ITEMS_MENU)
            menu.hall.selectionToRestore = itemsList;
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
        UpdateInventory(itemsList, leagueItemsCopy);
        itemsList = leagueItemsCopy = [];
    }

    /// <summary>Puts items that are no longer selected back into the inventory, and removes the selected ones from it.</summary>
    static void UpdateInventory(List<SlotLeagueData> oldSlots, List<SlotLeagueData> newSlots)
    {
        var selectedIds = GetItems(newSlots).Select(static item => item.playerItemId).ToHashSet();
        foreach (var item in GetItems(oldSlots).ToArray())
            if (!selectedIds.Contains(item.playerItemId) && !GameData.Inventory.itemsData.Exists(stored => stored.playerItemId == item.playerItemId))
                GameData.Inventory.AddItem(item);
        foreach (var item in GameData.Inventory.itemsData.FindAll(item => selectedIds.Contains(item.playerItemId)))
            GameData.Inventory.RemoveItem(item);
    }

    static IEnumerable<RuntimeItemData> GetItems(IEnumerable<SlotLeagueData> slots) => slots.Select(static slot => slot.item).OfType<RuntimeItemData>();

    void RefreshSlots()
    {
        foreach (var (index, slot) in slotDropItemsList.Index())
            slot.Fill(itemsList.Find(data => data.slotNumber == index + 1) ?? new() { slotNumber = index + 1 }, ValidateDrop, OnItemRemoved);
    }

    /// <summary>True if an item of the same type is already selected.</summary>
    bool IsItemTypeSelected(RuntimeItemData item) => GetItems(itemsList).Any(selected => selected.itemConfigId == item.itemConfigId);

    public bool CanSelectItem(RuntimeItemData item) => GameData.League.ItemIsValidForLeague(item) && !IsItemTypeSelected(item);

    bool ValidateDrop(SlotLeague slot, ItemCell cell)
    {
        if (cell.runtimeItemData is not { } item || !GameData.League.ItemIsValidForLeague(item))
        {
            slot.slotDropItem.ShowMessage(new(TextTables.Common, "wrong_league"));
            return false;
        }

        if (IsItemTypeSelected(item))
        {
            slot.slotDropItem.ShowMessage(LeaguePageElementFactory.GetLeagueText("shown_already"));
            menu.hall.ShakeJudgesHead();
            return false;
        }

        inventory.RemoveItemCellFromInventory(item, destroy: false);
        GameData.Inventory.RemoveItem(item);

        // puts the new item first in the list. The item that it replaces is still in the list, and is removed right afterwards
        itemsList.Insert(0, new() { slotNumber = slot.slotDropItem.slotNumber, item = item });
        UpdateVisual(isAnimated: true);
        return true;
    }

    void OnItemRemoved(int slotNumber, RuntimeItemData item)
    {
        itemsList.RemoveAll(slot => slot.slotNumber == slotNumber && slot.item?.playerItemId == item.playerItemId);
        GameData.Inventory.AddItem(item);
        UpdateVisual(isAnimated: true);
    }

    void UpdateVisual(bool isAnimated)
    {
        menu.hall.ShowItems(itemsList, GameData.League.ItemHasBonus, isAnimated);
        var current = GameData.League.CalculateItemsNetworth(GetItems(itemsList));
        var saved = GameData.League.playerLeagueScore?.score ?? 0;
        scoreBoard.ShowNumber(current, isAnimated);
        networthStatusIcon.Object.SetActive(current != saved);
        networthStatusIcon.Picture = Icons.Get(current > saved ? "up" : "down");
        confirmButton.SetEnabled(HasUnsavedChanges());
    }

    /// <summary>True if the selected items differ from those that the server has stored.</summary>
    public bool HasUnsavedChanges() => !GetSelectionKeys(itemsList).SetEquals(GetSelectionKeys(leagueItemsCopy));

    static HashSet<(int, string)> GetSelectionKeys(IEnumerable<SlotLeagueData> slots) =>
        [.. slots.Where(static slot => slot.HasItem()).Select(static slot => (slot.slotNumber, slot.item!.playerItemId))];

    /// <summary>Selects the items that together give the player the highest score.</summary>
    public void AutoComplete()
    {
        var selected = GetItems(itemsList).ToList();
        // of two items with the same score, the first one is chosen, so an item that is already selected isn't replaced by an equal one
        var best = GameData.League.GetBestItemsToLeague(selected.Concat(GameData.Inventory.itemsData));
        var remainingCount = GameData.Inventory.itemsData.Count + selected.Count - best.Count;
        if (remainingCount > GameData.Inventory.itemsLimitCount && remainingCount > GameData.Inventory.itemsData.Count)
        {
            InventoryFullPopup.Open();
            return;
        }

        foreach (var item in selected.Except(best))
            GameData.Inventory.AddItem(item);
        foreach (var item in best.Except(selected))
            GameData.Inventory.RemoveItem(item);
        itemsList = [.. best.Select(static (item, index) => new SlotLeagueData { slotNumber = index + 1, item = item })];
        RefreshSlots();
        inventory.ResetItems();
        UpdateVisual(isAnimated: true);
    }

    async Task PostScoreItems()
    {
        var posted = itemsList.ToList();
        if (await GameData.League.PostLeaguePostScore(posted) is not { isSuccess: true })
        {
            await menu.OpenPopupErrorOrMaintaincePopup();
            // updates the copy of the stored items, because the server may have stored the new ones although its response was lost
            CopyOriginalItems();
            return;
        }

        CopyOriginalItems();
        itemsList = [.. leagueItemsCopy];
        HelperCore.TriggerAudio("league_applause");
        SetRankingMenu();
    }

    void SetRankingMenu() => menu.SetMenu(LeagueMenu.RANKING_MENU, reload: true);

    public void Cancel()
    {
        if (HasUnsavedChanges())
            Send(new TriggerOpenPopup(LeaguePageNames.ConfirmDiscardChanges));
        else if (leagueItemsCopy.Count > 0)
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

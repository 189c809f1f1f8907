using static Vantor.UI.Kit.LeaguePartFactory;

namespace Vantor.League;

/// <summary>The page on which the player selects the items that he shows in the league. Changes are only sent when he confirms them.</summary>
public sealed class ItemsMenuView : Component, ISlotManager
{
    static readonly SorterItemsSettings validItems = new()
    {
        validForLeague = true,
        possibleItemStates = ItemStateFlag.NORMAL,
        sorterDictionary = { [ItemSorter.LEAGUE] = new(true, 0) },
    };

    /// <summary>The inventory's cells on this page. They show the items' league score instead of their price.</summary>
    static readonly PooledTemplate<ItemCell> scoreCell =
        ItemListFactory.CreateDraggableCell<DraggableItem>(ItemListFactory.CreateContentTemplate(info: UILeagueItem.Panel));

    readonly Listeners listeners = new();
    readonly List<SlotLeague> slotDropItemsList = [];

    /// <summary>The items that are selected now, including unconfirmed changes.</summary>
    List<SlotLeagueData> itemsList = [];

    /// <summary>The items that the server has stored.</summary>
    List<SlotLeagueData> leagueItemsCopy = [];

    LeagueMenuController menu = null!;
    UILeague leagueUI = null!;
    UIDivisionLeague divisionLeagueUI = null!;
    FlipNumberDisplay scoreBoard = null!;
    Image networthStatusIcon = null!;
    NewInventory inventory = null!;
    ButtonUI confirmButton = null!;

    static RuntimeLeagueData League => DataContainers.Get<RuntimeLeagueScriptable>().Data;

    static PlayerInventoryData Inventory => DataContainers.Get<RuntimePlayerInventoryScriptable>().Data;

    static ItemsMenuView? Current => World.Current.Scenes.Find<ItemsMenuView>();

    public static ItemsMenuView Build(SceneObject page, LeagueMenuController menu)
    {
        var root = page.Child("finds").FillParent();
        return root.Add<ItemsMenuView>(view =>
        {
            view.menu = menu;
            var row = RoomSlotRow.Build(root, menu.hall.firstPlinth, menu.hall.camera, LeagueHall.Spacing, LeagueHall.ItemHeight);
            row.scroll.Horizontal = false;
            (view.leagueUI, view.divisionLeagueUI) = BuildHeader(root, view.Cancel);
            view.scoreBoard = BuildScoreBoard(root);
            view.networthStatusIcon = view.scoreBoard.Object.Icon("up", 40);
            view.networthStatusIcon.Object.PinAt(new(1, 0.5f), new(40), new(48, 3));
            view.scoreBoard.Object.Rect!.AnchoredPosition += new Vector2(-150, 0);
            var buttons = root.Row(null, Theme.SpacingS, name: "buttons")
                .PinAt(Vector2.One, new(424, 60), new(-Theme.SpacingL, -RoomHeader.Top - RoomHeader.Height - Theme.SpacingM));
            buttons.ActionButton(ButtonStyle.See, GetText("choose_best"), view.AutoComplete);
            view.confirmButton = buttons.ActionButton(ButtonStyle.Buy, GetText("show_finds"), () => view.PostScoreItems().Forget()).PressOnEnter();
            var dragLayer = root.Child("dragged").FillParent();
            view.inventory = NewInventory.Build(root, dragLayer, validItems, GetText("no_finds"), scoreCell);
            dragLayer.SetAsLastSibling();
            for (var number = 1; number <= LeagueHall.PlinthCount; number++)
                view.slotDropItemsList.Add(BuildSlot(row.Slots, dragLayer, view.inventory));
            root.Add<ItemToSlotByClick>(clickHandler =>
            {
                clickHandler.inventory = view.inventory;
                clickHandler.prefabFeedbackFX = UI.Kit.EffectFactory.FloatingText;
                clickHandler.itemAddedColor = Theme.GainColour;
                clickHandler.noSlotsColor = Theme.LossColour;
                clickHandler.Fill(() => view.slotDropItemsList.Find(static slot => slot.slotDropItem.IsFree)?.slotDropItem);
            });
        });
    }

    /// <summary>Creates the slot into which the player drops an item for a plinth. Its item card is invisible, because the 3D scene shows the item.</summary>
    static SlotLeague BuildSlot(SceneObject row, SceneObject dragLayer, NewInventory inventory)
    {
        var size = new Vector2(126, 132);
        var slotObject = row.Child("plinth");
        slotObject.Rect!.SizeDelta = size;
        var slot = slotObject.ItemSlot(dragLayer, inventory.uiItemList.optionalItemScrollView);
        slot.Object.PinAt(new(0.5f), size);
        var background = (BoxGraphic)slot.thisImage!;
        background.Style = Theme.SlotOver;
        slot.hideImagesWhenOccupied.OfType<Image>().First().Picture = Icons.Get("plus");
        slot.hideImagesWhenOccupied = [.. slot.hideImagesWhenOccupied, background];
        slot.dropParent.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.CatchesTouches = false;
        });
        slot.onClick.Add(inventory.PointOut);
        return slotObject.Add<SlotLeague>(leagueSlot => leagueSlot.slotDropItem = slot);
    }

    public void OnEnterPage()
    {
        menu.ShowHall();
        CopyOriginalItems();
        itemsList = [.. leagueItemsCopy];
        inventory.ResetItems();
        inventory.Open();
        RefreshSlots();
        leagueUI.Fill(League.league, onEnded: menu.OnLeagueTimesUp);
        divisionLeagueUI.Fill(League.playerLeague?.GetCurrentDivision());
        scoreBoard.Show(League.playerLeagueScore?.score ?? 0, isAnimated: false);
        UpdateVisual(isAnimated: false);
    }

    void CopyOriginalItems() => leagueItemsCopy = [.. League.playerLeagueScore?.items.Where(static slot => slot.HasItem()) ?? []];

    public void OnClosePage()
    {
        DiscartItemsChanges();
        inventory.Close();
    }

    // applies the unconfirmed changes again after the server has sent the inventory
    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => UpdateInventory(leagueItemsCopy, itemsList));

    // also discards unconfirmed changes if the player leaves the league directly from this page
    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        DiscartItemsChanges();
    }

    /// <summary>Reverts the player's unconfirmed changes. Other changes to the inventory stay.</summary>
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
            if (!selectedIds.Contains(item.playerItemId) && !Inventory.itemsData.Exists(stored => stored.playerItemId == item.playerItemId))
                Inventory.AddItem(item);
        foreach (var item in Inventory.itemsData.FindAll(item => selectedIds.Contains(item.playerItemId)))
            Inventory.RemoveItem(item);
    }

    static IEnumerable<RuntimeItemData> GetItems(IEnumerable<SlotLeagueData> slots) => slots.Select(static slot => slot.item).OfType<RuntimeItemData>();

    void RefreshSlots()
    {
        foreach (var (index, slot) in slotDropItemsList.Index())
            slot.Fill(itemsList.Find(data => data.slotNumber == index + 1) ?? new() { slotNumber = index + 1 }, ValidateDrop, OnItemRemoved);
    }

    /// <summary>True if an item of the same type is already selected.</summary>
    bool IsTypeSelected(RuntimeItemData item) => GetItems(itemsList).Any(selected => selected.itemConfigId == item.itemConfigId);

    public bool CanSelect(RuntimeItemData item) => League.ItemIsValidForLeague(item) && !IsTypeSelected(item);

    bool ValidateDrop(SlotLeague slot, ItemCell cell)
    {
        if (cell.runtimeItemData is not { } item || !League.ItemIsValidForLeague(item))
        {
            slot.slotDropItem.ShowMessage(new(Texts.Base, "wrong_league"));
            return false;
        }
        if (IsTypeSelected(item))
        {
            slot.slotDropItem.ShowMessage(LeaguePartFactory.GetText("shown_already"));
            menu.hall.ShakeHead();
            return false;
        }
        inventory.RemoveItemCellFromInventory(item, destroy: false);
        Inventory.RemoveItem(item);
        // puts the new item in front of the replaced one, which is removed from the list right afterwards
        itemsList.Insert(0, new() { slotNumber = slot.slotDropItem.slotNumber, item = item });
        UpdateVisual(isAnimated: true);
        return true;
    }

    void OnItemRemoved(int slotNumber, RuntimeItemData item)
    {
        itemsList.RemoveAll(slot => slot.slotNumber == slotNumber && slot.item?.playerItemId == item.playerItemId);
        Inventory.AddItem(item);
        UpdateVisual(isAnimated: true);
    }

    void UpdateVisual(bool isAnimated)
    {
        menu.hall.ShowItems(itemsList, League.ItemHasBonus, isAnimated);
        var (current, saved) = (League.CalculateItemsNetworth(GetItems(itemsList)), League.playerLeagueScore?.score ?? 0);
        scoreBoard.Show(current, isAnimated);
        networthStatusIcon.Object.SetActive(current != saved);
        networthStatusIcon.Picture = Icons.Get(current > saved ? "up" : "down");
        confirmButton.SetEnabled(HasChanged());
    }

    /// <summary>True if the selected items differ from those that the server has stored.</summary>
    public bool HasChanged() => !GetSelectionKeys(itemsList).SetEquals(GetSelectionKeys(leagueItemsCopy));

    static HashSet<(int, string)> GetSelectionKeys(IEnumerable<SlotLeagueData> slots) =>
        [.. slots.Where(static slot => slot.HasItem()).Select(static slot => (slot.slotNumber, slot.item!.playerItemId))];

    /// <summary>Selects the items with the highest total score.</summary>
    public void AutoComplete()
    {
        var selected = GetItems(itemsList).ToList();
        var best = League.GetBestItemsToLeague(Inventory.itemsData.Concat(selected));
        var remainingCount = Inventory.itemsData.Count + selected.Count - best.Count;
        if (remainingCount > Inventory.itemsLimitCount && remainingCount > Inventory.itemsData.Count)
        {
            InventoryFullPopup.Open();
            return;
        }
        foreach (var item in selected.Except(best))
            Inventory.AddItem(item);
        foreach (var item in best.Except(selected))
            Inventory.RemoveItem(item);
        itemsList = [.. best.Select(static (item, index) => new SlotLeagueData { slotNumber = index + 1, item = item })];
        RefreshSlots();
        inventory.ResetItems();
        UpdateVisual(isAnimated: true);
    }

    async Task PostScoreItems()
    {
        var posted = itemsList.ToList();
        if (await League.PostLeaguePostScore(posted) is not { isSuccess: true })
        {
            await menu.OpenPopupErrorOrMaintaincePopup();
            // takes over the items that the server has now, because it may have stored the new ones although its response was lost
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
        if (HasChanged())
            Send(new TriggerOpenPopup(LeaguePages.DiscardChanges));
        else if (leagueItemsCopy.Count > 0)
            SetRankingMenu();
        else
            Send(new TriggerOpenPopup(LeaguePages.ExitWithoutItems));
    }

    /// <summary>Returns to the ranking after the player has agreed to lose his changes.</summary>
    public static void DiscardChanges()
    {
        Send(new TriggerClosePopup());
        Current?.SetRankingMenu();
    }

    public SlotDropItem? GetSlotDropItem(int slotNumber) => slotDropItemsList.Find(slot => slot.slotDropItem.slotNumber == slotNumber)?.slotDropItem;

    public SlotDropItem? GetSlotDropItem(string itemConfigId) => null;

    public SlotDropItem GetSlotByIndex(int index) => slotDropItemsList[index].slotDropItem;
}

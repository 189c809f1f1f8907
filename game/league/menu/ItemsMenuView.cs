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

    /// <summary>A cell that shows an item's league score instead of its price.</summary>
    static readonly PooledTemplate<ItemCell> scoreCell =
        ItemListFactory.CreateDraggableCell<DraggableItem>(ItemListFactory.CreateContentTemplate(info: UILeagueItem.Panel));

    readonly Listeners listeners = new();
    readonly List<SlotLeague> slotDropItemsList = [];

    /// <summary>The items that are selected now, and those that the server knows.</summary>
    List<SlotLeagueData> itemsList = [], leagueItemsCopy = [];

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
        var home = page.Child("finds").FillParent();
        return home.Add<ItemsMenuView>(view =>
        {
            view.menu = menu;
            var row = RoomSlotRow.Build(home, menu.hall.firstPlinth, menu.hall.camera, LeagueHall.Spacing, LeagueHall.ItemHeight);
            row.scroll.Horizontal = false;
            (view.leagueUI, view.divisionLeagueUI) = BuildHeader(home, view.Cancel);
            view.scoreBoard = BuildScoreBoard(home);
            view.networthStatusIcon = view.scoreBoard.Object.Icon("up", 40);
            view.networthStatusIcon.Object.PinAt(new(1, 0.5f), new(40), new(48, 3));
            view.scoreBoard.Object.Rect!.AnchoredPosition += new Vector2(-150, 0);
            var buttons = home.Row(null, Theme.SpacingS, name: "buttons")
                .PinAt(Vector2.One, new(424, 60), new(-Theme.SpacingL, -RoomHeader.Top - RoomHeader.Height - Theme.SpacingM));
            buttons.ActionButton(ButtonStyle.See, GetText("choose_best"), view.AutoComplete);
            view.confirmButton = buttons.ActionButton(ButtonStyle.Buy, GetText("show_finds"), () => view.PostScoreItems().Forget()).PressOnEnter();
            var dragged = home.Child("dragged").FillParent();
            view.inventory = NewInventory.Build(home, dragged, validItems, GetText("no_finds"), scoreCell);
            dragged.SetAsLastSibling();
            for (var number = 1; number <= LeagueHall.PlinthCount; number++)
                view.slotDropItemsList.Add(BuildSlot(row.Slots, dragged, view.inventory));
            home.Add<ItemToSlotByClick>(tap =>
            {
                tap.inventory = view.inventory;
                tap.prefabFeedbackFX = UI.Kit.EffectFactory.FloatingText;
                tap.itemAddedColor = Theme.GainColour;
                tap.noSlotsColor = Theme.LossColour;
                tap.Fill(() => view.slotDropItemsList.Find(static slot => slot.slotDropItem.IsFree)?.slotDropItem);
            });
        });
    }

    /// <summary>Creates the drop slot in front of a plinth. It is invisible, because the scene shows the item itself.</summary>
    static SlotLeague BuildSlot(SceneObject row, SceneObject dragged, NewInventory inventory)
    {
        var size = new Vector2(126, 132);
        var place = row.Child("plinth");
        place.Rect!.SizeDelta = size;
        var slot = place.ItemSlot(dragged, inventory.uiItemList.optionalItemScrollView);
        slot.Object.PinAt(new(0.5f), size);
        var ground = (BoxGraphic)slot.thisImage!;
        ground.Style = Theme.SlotOver;
        slot.hideImagesWhenOccupied.OfType<Image>().First().Picture = Icons.Get("plus");
        slot.hideImagesWhenOccupied = [.. slot.hideImagesWhenOccupied, ground];
        slot.dropParent.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.CatchesTouches = false;
        });
        slot.onClick.Add(inventory.PointOut);
        return place.Add<SlotLeague>(one => one.slotDropItem = slot);
    }

    public void OnEnterPage()
    {
        menu.ShowHall();
        CopyOriginalItems();
        itemsList = [.. leagueItemsCopy];
        inventory.ResetItems();
        inventory.Open();
        RefreshSlots();
        leagueUI.Fill(League.league, ended: menu.OnLeagueTimesUp);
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

    // the server has sent the inventory again, so this applies the unconfirmed changes to it
    protected override void OnCreated() => listeners.Add<OnPlayerDataChanged>(_ => UpdateInventory(leagueItemsCopy, itemsList));

    // the page also closes when the player leaves the league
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

    /// <summary>Returns items that are no longer selected to the inventory, and removes the selected ones from it.</summary>
    static void UpdateInventory(List<SlotLeagueData> before, List<SlotLeagueData> now)
    {
        var shown = GetItems(now).Select(static item => item.playerItemId).ToHashSet();
        foreach (var item in GetItems(before).ToArray())
            if (!shown.Contains(item.playerItemId) && !Inventory.itemsData.Exists(one => one.playerItemId == item.playerItemId))
                Inventory.AddItem(item);
        foreach (var item in Inventory.itemsData.FindAll(item => shown.Contains(item.playerItemId)))
            Inventory.RemoveItem(item);
    }

    static IEnumerable<RuntimeItemData> GetItems(IEnumerable<SlotLeagueData> slots) => slots.Select(static slot => slot.item).OfType<RuntimeItemData>();

    void RefreshSlots()
    {
        foreach (var (index, slot) in slotDropItemsList.Index())
            slot.Fill(itemsList.Find(one => one.slotNumber == index + 1) ?? new() { slotNumber = index + 1 }, ValidateDrop, OnItemRemoved);
    }

    /// <summary>True if an item of the same type is already selected.</summary>
    bool IsTypeSelected(RuntimeItemData item) => GetItems(itemsList).Any(one => one.itemConfigId == item.itemConfigId);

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
        // comes before the replaced item, which is removed right afterwards
        itemsList.Insert(0, new() { slotNumber = slot.slotDropItem.slotNumber, item = item });
        UpdateVisual(isAnimated: true);
        return true;
    }

    void OnItemRemoved(int slotNumber, RuntimeItemData item)
    {
        itemsList.RemoveAll(one => one.slotNumber == slotNumber && one.item?.playerItemId == item.playerItemId);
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

    /// <summary>True if the selected items differ from those that the server knows.</summary>
    public bool HasChanged() => !GetSelectionKeys(itemsList).SetEquals(GetSelectionKeys(leagueItemsCopy));

    static HashSet<(int, string)> GetSelectionKeys(IEnumerable<SlotLeagueData> slots) =>
        [.. slots.Where(static slot => slot.HasItem()).Select(static slot => (slot.slotNumber, slot.item!.playerItemId))];

    /// <summary>Selects the items with the highest total score.</summary>
    public void AutoComplete()
    {
        var shown = GetItems(itemsList).ToList();
        var best = League.GetBestItemsToLeague(Inventory.itemsData.Concat(shown));
        var left = Inventory.itemsData.Count + shown.Count - best.Count;
        if (left > Inventory.itemsLimitCount && left > Inventory.itemsData.Count)
        {
            InventoryFullPopup.Open();
            return;
        }
        foreach (var item in shown.Except(best))
            Inventory.AddItem(item);
        foreach (var item in best.Except(shown))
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
            // the server may have received the items, and only its response was lost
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

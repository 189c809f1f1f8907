using static Vantor.UI.Kit.LeagueParts;

namespace Vantor.League;

/// <summary>Here the player chooses what he shows. Nothing lasts until he says so.</summary>
public sealed class ItemsMenuView : Component, ISlotManager
{
    static readonly SorterItemsSettings accepted = new()
    {
        validForLeague = true,
        possibleItemStates = ItemStateFlag.NORMAL,
        sorterDictionary = { [ItemSorter.LEAGUE] = new(true, 0) },
    };

    /// <summary>Shows what a find scores here, not what it sells for.</summary>
    static readonly Template<ItemCell> valuedCell = ItemLists.DraggableCellOf<DraggableItem>(ItemLists.BuildFace(info: UILeagueItem.Panel));

    readonly Listeners listeners = new();
    readonly List<SlotLeague> slotDropItemsList = [];

    /// <summary>What stands on the plinths now, and what the server knows of.</summary>
    List<SlotLeagueData> itemsList = [], leagueItemsCopy = [];

    LeagueMenuController menu = null!;
    UILeague leagueUI = null!;
    UIDivisionLeague divisionLeagueUI = null!;
    FlipBoard board = null!;
    Image networthStatusIcon = null!;
    NewInventory inventory = null!;
    ButtonUI confirmButton = null!;

    static RuntimeLeagueData League => Containers.Get<RuntimeLeagueScriptable>().Data;

    static PlayerInventoryData Inventory => Containers.Get<RuntimePlayerInventoryScriptable>().Data;

    static ItemsMenuView? Open => World.Current.Scenes.Find<ItemsMenuView>();

    public static ItemsMenuView Build(SceneObject page, LeagueMenuController menu)
    {
        var home = page.Child("finds").Filling();
        return home.Add<ItemsMenuView>(view =>
        {
            view.menu = menu;
            var row = PlaceRow.Build(home, menu.hall.start, menu.hall.eye, LeagueHall.Spacing, LeagueHall.FindHeight);
            row.scroll.Horizontal = false;
            (view.leagueUI, view.divisionLeagueUI) = Head(home, view.Cancel);
            view.board = Board(home);
            view.networthStatusIcon = view.board.Object.Icon("up", 40);
            view.networthStatusIcon.Object.Pinned(new(1, 0.5f), new(40), new(48, 3));
            view.board.Object.Rect!.AnchoredPosition += new Vector2(-150, 0);
            var buttons = home.Row(null, Theme.Space, name: "buttons").Pinned(Vector2.One, new(424, 60), new(-Theme.Wide, -RoomHead.Top - RoomHead.Height - Theme.Room));
            buttons.ActionButton(Style.See, Say("choose_best"), view.AutoComplete);
            view.confirmButton = buttons.ActionButton(Style.Buy, Say("show_finds"), () => view.PostScoreItems().Forget()).OnEnter();
            var dragged = home.Child("dragged").Filling();
            view.inventory = NewInventory.Build(home, dragged, accepted, Say("no_finds"), valuedCell);
            dragged.SetAsLastSibling();
            for (var number = 1; number <= LeagueHall.Plinths; number++)
                view.slotDropItemsList.Add(BuildSlot(row.Slots, dragged, view.inventory));
            home.Add<ItemToSlotByClick>(tap =>
            {
                tap.inventory = view.inventory;
                tap.prefabFeedbackFX = UI.Kit.Effects.RisingWords;
                tap.itemAddedColor = Theme.Raised;
                tap.noSlotsColor = Theme.Lowered;
                tap.Fill(() => view.slotDropItemsList.Find(static slot => slot.slotDropItem.IsFree)?.slotDropItem);
            });
        });
    }

    /// <summary>The find itself stands in the hall: here it only can be touched.</summary>
    static SlotLeague BuildSlot(SceneObject row, SceneObject dragged, NewInventory inventory)
    {
        var size = new Vector2(126, 132);
        var place = row.Child("plinth");
        place.Rect!.SizeDelta = size;
        var slot = place.ItemSlot(dragged, inventory.uiItemList.optionalItemScrollView);
        slot.Object.Pinned(new(0.5f), size);
        var ground = (Shape)slot.thisImage!;
        ground.Style = Theme.SlotOver;
        slot.hideImagesWhenOccupied.OfType<Image>().First().Picture = Icons.Get("plus");
        slot.hideImagesWhenOccupied = [.. slot.hideImagesWhenOccupied, ground];
        slot.dropParent.Add<CanvasGroup>(static group =>
        {
            group.Alpha = 0;
            group.BlocksRays = false;
        });
        slot.onClick.Add(inventory.Offer);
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
        board.Show(League.playerLeagueScore?.score ?? 0, turns: false);
        UpdateVisual(falls: false);
    }

    void CopyOriginalItems() => leagueItemsCopy = [.. League.playerLeagueScore?.items.Where(static slot => slot.HasItem()) ?? []];

    public void OnClosePage()
    {
        DiscartItemsChanges();
        inventory.Close();
    }

    // the server has sent the storage anew, and doesn't know yet what the player has carried to and fro
    protected override void OnCreated() => listeners.Add<OnRecordsChanged>(_ => Exchange(leagueItemsCopy, itemsList));

    // who leaves the league leaves this page with it
    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        DiscartItemsChanges();
    }

    /// <summary>Takes back what the player moved here and didn't confirm; whatever else has changed meanwhile stays.</summary>
    void DiscartItemsChanges()
    {
        Exchange(itemsList, leagueItemsCopy);
        itemsList = leagueItemsCopy = [];
    }

    /// <summary>Finds that no longer stand on the plinths are in the storage, and those that stand there now aren't.</summary>
    static void Exchange(List<SlotLeagueData> before, List<SlotLeagueData> now)
    {
        var shown = ItemsOf(now).Select(static item => item.playerItemId).ToHashSet();
        foreach (var item in ItemsOf(before).ToArray())
            if (!shown.Contains(item.playerItemId) && !Inventory.itemsData.Exists(one => one.playerItemId == item.playerItemId))
                Inventory.AddItem(item);
        foreach (var item in Inventory.itemsData.FindAll(item => shown.Contains(item.playerItemId)))
            Inventory.RemoveItem(item);
    }

    static IEnumerable<RuntimeItemData> ItemsOf(IEnumerable<SlotLeagueData> slots) => slots.Select(static slot => slot.item).OfType<RuntimeItemData>();

    void RefreshSlots()
    {
        foreach (var (index, slot) in slotDropItemsList.Index())
            slot.Fill(itemsList.Find(one => one.slotNumber == index + 1) ?? new() { slotNumber = index + 1 }, ValidateDrop, OnItemRemoved);
    }

    /// <summary>Each kind is shown once.</summary>
    bool IsShown(RuntimeItemData item) => ItemsOf(itemsList).Any(one => one.itemConfigId == item.itemConfigId);

    public bool Takes(RuntimeItemData item) => League.ItemIsValidForLeague(item) && !IsShown(item);

    bool ValidateDrop(SlotLeague slot, ItemCell cell)
    {
        if (cell.runtimeItemData is not { } item || !League.ItemIsValidForLeague(item))
        {
            slot.slotDropItem.Say(new(Texts.Base, "wrong_league"));
            return false;
        }
        if (IsShown(item))
        {
            slot.slotDropItem.Say(LeagueParts.Say("shown_already"));
            menu.hall.ShakeHead();
            return false;
        }
        inventory.RemoveItemCellFromInventory(item, destroy: false);
        Inventory.RemoveItem(item);
        // before the one that stood there, which goes right after
        itemsList.Insert(0, new() { slotNumber = slot.slotDropItem.slotNumber, item = item });
        UpdateVisual(falls: true);
        return true;
    }

    void OnItemRemoved(int slotNumber, RuntimeItemData item)
    {
        itemsList.RemoveAll(one => one.slotNumber == slotNumber && one.item?.playerItemId == item.playerItemId);
        Inventory.AddItem(item);
        UpdateVisual(falls: true);
    }

    void UpdateVisual(bool falls)
    {
        menu.hall.ShowFinds(itemsList, League.ItemHasBonus, falls);
        var (current, saved) = (League.CalculateItemsNetworth(ItemsOf(itemsList)), League.playerLeagueScore?.score ?? 0);
        board.Show(current, falls);
        networthStatusIcon.Object.SetActive(current != saved);
        networthStatusIcon.Picture = Icons.Get(current > saved ? "up" : "down");
        confirmButton.SetEnabled(HasChanged());
    }

    /// <summary>Something else stands there than the others see.</summary>
    public bool HasChanged() => !Mark(itemsList).SetEquals(Mark(leagueItemsCopy));

    static HashSet<(int, string)> Mark(IEnumerable<SlotLeagueData> slots) => [.. slots.Where(static slot => slot.HasItem()).Select(static slot => (slot.slotNumber, slot.item!.playerItemId))];

    /// <summary>Puts the most valuable selection on the plinths.</summary>
    public void AutoComplete()
    {
        var shown = ItemsOf(itemsList).ToList();
        var best = League.GetBestItemsToLeague(Inventory.itemsData.Concat(shown));
        var left = Inventory.itemsData.Count + shown.Count - best.Count;
        if (left > Inventory.itemsLimitCount && left > Inventory.itemsData.Count)
        {
            InventoryIsFull.Open();
            return;
        }
        foreach (var item in shown.Except(best))
            Inventory.AddItem(item);
        foreach (var item in best.Except(shown))
            Inventory.RemoveItem(item);
        itemsList = [.. best.Select(static (item, index) => new SlotLeagueData { slotNumber = index + 1, item = item })];
        RefreshSlots();
        inventory.ResetItems();
        UpdateVisual(falls: true);
    }

    async Task PostScoreItems()
    {
        var posted = itemsList.ToList();
        if (await League.PostLeaguePostScore(posted) is not { isSuccess: true })
        {
            await menu.OpenPopupErrorOrMaintaincePopup();
            // perhaps only the answer was lost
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

    /// <summary>The player has said that his changes may go.</summary>
    public static void DiscardChanges()
    {
        Send(new TriggerClosePopup());
        Open?.SetRankingMenu();
    }

    public SlotDropItem? GetSlotDropItem(int slotNumber) => slotDropItemsList.Find(slot => slot.slotDropItem.slotNumber == slotNumber)?.slotDropItem;

    public SlotDropItem? GetSlotDropItem(string itemConfigId) => null;

    public SlotDropItem GetSlotByIndex(int index) => slotDropItemsList[index].slotDropItem;
}

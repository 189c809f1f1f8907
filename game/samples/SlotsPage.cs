using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>Adds a page with item slots, on which their behaviour can be tried.</summary>
public sealed class SlotsFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register("slots", SlotsPage.Build);
}

static class SlotsPage
{
    /// <summary>How each slot reacts to a dropped item, and after how many seconds.</summary>
    static readonly (string Title, bool Exchanges, float Seconds, bool Accepts)[] kinds =
        [("takes_it", false, 0, true), ("exchanges", true, 0, true), ("thinks", false, 2, true), ("says_no", false, 1, false)];

    static readonly SorterItemsSettings accepted = new()
    {
        possibleItemStates = ItemStateFlag.NORMAL | ItemStateFlag.DIRTY,
        sorterDictionary = { [ItemSorter.RARITY] = new(true, 0), [ItemSorter.PRICE] = new(true, 1) },
    };

    public static void Build(Scene scene)
    {
        var canvas = Canvas.Create("slots");
        var ground = canvas.Object.Child("ground").FillParent();
        ground.Add<BoxGraphic>(static shape => shape.Style = BoxStyle.Plain with { Fill = Colour.FromHex("A9D2E4"), FillBelow = Colour.FromHex("7FB4CF") });
        SceneObject slots = null!;
        var panel = ground.Panel(Say("workbench"), body => slots = AddRow(body), 580);
        panel.Rect!.PlaceAt(new(0.5f, 1), panel.Rect.SizeDelta, new(0, -Theme.SpacingL));
        var above = canvas.Object.Child("dragged").FillParent();
        var drawer = NewInventory.Build(ground, above, accepted);
        AddSlots(slots, drawer, above);
        new SceneObject("pages").Add<PagesController>();
        var popups = Canvas.Create("slots popups", 1).Object;
        var full = InventoryFullPopup.Build(popups);
        popups.Add<Oskel.UI.UIPopupsController>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.controlledPages = [full];
        });
        OpenSoon().Forget();

        async Task OpenSoon()
        {
            await Wait.NextFrame();
            drawer.Open();
        }
    }

    /// <summary>Builds the slots in a panel, with the list of items always visible.</summary>
    public static void BuildInto(SceneObject panel)
    {
        var slots = AddRow(panel);
        var above = panel.GetInParents<Canvas>()!.Object.Child("dragged").FillParent();
        var well = panel.SunkenPanel(height: 184);
        var list = well.DraggableItemList(new(Texts.Base, "no_items"));
        list.Object.FillParent(4);
        var drawer = list.Object.Add<NewInventory>(one =>
        {
            one.uiItemList = list;
            one.draggingParent = above;
            one.sorterItemsSettings = accepted;
            one.onAwake = true;
        });
        AddSlots(slots, drawer, above);
    }

    /// <summary>Creates the slots that a college can still unlock.</summary>
    public static void BuildMore(SceneObject panel)
    {
        BuildingSlotsComponent slots = null!;
        panel.Scroll(list => slots = list.ExtraSlots(BenefitType.SLOTS, "College~Slot"),
            ItemCardFactory.CellSize.Y, isHorizontal: true, spacing: Theme.SpacingM);
        var path = DataContainers.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.COLLEGE)!;
        var building = new BuildingSaveData { buildingType = BuildingType.COLLEGE, level = 3, minorLevel = 0 };
        slots.CheckPurchasableSlot(path, building, 0, DataContainers.Get<SettingsCollegeScriptable>().Data.purchasableSlots, static () => { });
        slots.InitializeRentSlot(static _ => { });
        slots.CheckRentSlot(1, 0);
        slots.CheckLockedSlot(path, building, static () => { }, 0);
    }

    static SceneObject AddRow(SceneObject body)
    {
        var inventory = SampleInventory.Fill(40, 45);
        var row = body.Row(null, Theme.SpacingM, name: "slots");
        body.Toggle(Say("inventory_full"), false, isFull => inventory.itemsLimitCount = isFull ? inventory.itemsData.Count : inventory.itemsData.Count + 5);
        return row;
    }

    static void AddSlots(SceneObject row, NewInventory drawer, SceneObject above)
    {
        drawer.SetInfoItemPrefab(ItemInfoViewPawnShop.HeldCardTemplate);
        var slots = new List<SlotDropItem>();
        foreach (var (title, exchanges, seconds, accepts) in kinds)
            row.Column(column =>
            {
                var slot = column.ItemSlot(above, drawer.uiItemList.optionalItemScrollView, title);
                slot.InitializeSlot(slots.Count + 1, Answer, canDragBack: true, showRemoveButton: true, canExchange: exchanges);
                slot.SetExtraCallbacks(null, static slot => slot.GetItemCell()?.draggableItem?.SetCurrentSlot(null, sendCallback: true));
                slots.Add(slot);
                column.Text(Say(title), Theme.CardName);

                async Task<bool> Answer(SlotDropItem slot, ItemCell cell)
                {
                    if (seconds > 0)
                        await Wait.Seconds(seconds);
                    return accepts;
                }
            }, Theme.SpacingXS);
        ItemToSlotByClick.Build(row, drawer, () => slots.Find(static slot => slot.IsFree));
    }
}

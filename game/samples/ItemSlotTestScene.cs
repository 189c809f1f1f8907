using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>Adds a sample page with item slots, into which items can be dragged.</summary>
public sealed class ItemSlotTestScenesFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register("slots", ItemSlotTestScene.BuildScene);
}

static class ItemSlotTestScene
{
    /// <summary>How each slot reacts to a dropped item, and after how many seconds.</summary>
    static readonly (string Title, bool Exchanges, float Seconds, bool Accepts)[] slotBehaviours =
        [("takes_it", false, 0, true), ("exchanges", true, 0, true), ("thinks", false, 2, true), ("says_no", false, 1, false)];

    static readonly SorterItemsSettings acceptedItems = new()
    {
        possibleItemStates = ItemStateFlag.NORMAL | ItemStateFlag.DIRTY,
        sorterDictionary = { [ItemSorter.RARITY] = new(true, 0), [ItemSorter.PRICE] = new(true, 1) },
    };

    public static void BuildScene(Scene scene)
    {
        var canvas = Canvas.Create("slots");
        var background = canvas.Object.AddChild("ground").FillParent();
        background.Add<BoxGraphic>(static shape =>
            shape.Style = BoxStyle.Plain with { FillColour = Colour.FromHex("A9D2E4"), GradientBottomColour = Colour.FromHex("7FB4CF") });
        SceneObject slots = null!;
        var panel = background.AddPanel(GetUiKitText("workbench"), body => slots = AddRow(body), width: 580);
        panel.Rect!.PlaceAtAnchor(new(0.5f, 1), panel.Rect.SizeDelta, new(0, -Theme.SpacingL));
        var dragLayer = canvas.Object.AddChild("dragged").FillParent();
        var inventory = NewInventory.Build(background, dragLayer, acceptedItems);
        AddSlots(slots, inventory, dragLayer);
        new SceneObject("pages").Add<PagesController>();
        var popups = Canvas.Create("slots popups", 1).Object;
        var fullPopup = InventoryFullPopup.Build(popups);
        popups.Add<Oskel.UI.UIPopupsController>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.controlledPages = [fullPopup];
        });
        OpenInventory().Forget();

        async Task OpenInventory()
        {
            await Wait.NextFrame();
            inventory.Open();
        }
    }

    /// <summary>Builds a row of slots, and below it a list of items that the player can drag into the slots.</summary>
    public static void BuildSlots(SceneObject panel)
    {
        var slots = AddRow(panel);
        var dragLayer = panel.GetInParents<Canvas>()!.Object.AddChild("dragged").FillParent();
        var listPanel = panel.AddSunkenPanel(height: 184);
        var list = listPanel.AddDraggableItemList(new(TextTables.Common, "no_items"));
        list.FillParent(4);
        var inventory = list.Object.Add<NewInventory>(created =>
        {
            created.uiItemList = list;
            created.draggingParent = dragLayer;
            created.sorterItemsSettings = acceptedItems;
            created.onAwake = true;
        });
        AddSlots(slots, inventory, dragLayer);
    }

    /// <summary>Creates the slots that the player can still unlock in the college building.</summary>
    public static void BuildLockedSlots(SceneObject panel)
    {
        BuildingSlotsComponent slots = null!;
        panel.AddScrollView(list => slots = list.AddSlotsForSaleAndRent(BenefitType.SLOTS, "College~Slot"),
            ItemCardFactory.SmallCardSize.Y, isHorizontal: true, spacing: Theme.SpacingM);
        var path = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.COLLEGE)!;
        var building = new BuildingSaveData { buildingType = BuildingType.COLLEGE, level = 3, minorLevel = 0 };
        slots.CheckPurchasableSlot(path, building, 0, GameData.Get<SettingsCollegeScriptable>().Data.purchasableSlots, static () => { });
        slots.InitializeRentSlot(static _ => { });
        slots.CheckRentSlot(1, 0);
        slots.CheckLockedSlot(path, building, static () => { }, 0);
    }

    static SceneObject AddRow(SceneObject body)
    {
        var inventory = SampleInventory.FillAndGetPlayerInventory(40, 45);
        var row = body.AddRow(spacing: Theme.SpacingM, name: "slots");
        body.AddToggle(GetUiKitText("inventory_full"), false,
            isFull => inventory.itemsLimitCount = isFull ? inventory.itemsData.Count : inventory.itemsData.Count + 5);
        return row;
    }

    static void AddSlots(SceneObject row, NewInventory inventory, SceneObject dragLayer)
    {
        inventory.SetInfoItemPrefab(ItemInfoViewPawnShop.HeldCardTemplate);
        var slots = new List<SlotDropItem>();
        foreach (var (title, exchanges, seconds, accepts) in slotBehaviours)
            row.AddColumn(column =>
            {
                var slot = column.AddItemSlot(dragLayer, inventory.uiItemList.optionalItemScrollView, title);
                slot.InitializeSlot(slots.Count + 1, Answer, canDragBack: true, showRemoveButton: true, canExchange: exchanges);
                slot.SetExtraCallbacks(null, static slot => slot.GetItemCell()?.draggableItem?.SetCurrentSlot(null, sendCallback: true));
                slots.Add(slot);
                column.AddText(GetUiKitText(title), Theme.CardName);

                async Task<bool> Answer(SlotDropItem slot, ItemCell cell)
                {
                    if (seconds > 0)
                        await Wait.Seconds(seconds);
                    return accepts;
                }
            }, Theme.SpacingXS);
        ItemToSlotByClick.Build(row, inventory, () => slots.Find(static slot => slot.IsFree));
    }
}

using static Vantor.UI.Kit.KitLocalization;

namespace Vantor.UI.Kit;

/// <summary>Adds a sample page with item slots, into which items can be dragged.</summary>
public sealed class ItemSlotTestScenesFeature : IFeature
{
    public void AddTo(World world) => world.Scenes.Register("slots", ItemSlotTestScene.BuildScene);
}

static class ItemSlotTestScene
{
    static readonly SlotBehaviour[] slotBehaviours =
    [
        new("takes_it", CanExchange: false, AnswerSeconds: 0, AcceptsItems: true),
        new("exchanges", CanExchange: true, AnswerSeconds: 0, AcceptsItems: true),
        new("thinks", CanExchange: false, AnswerSeconds: 2, AcceptsItems: true),
        new("says_no", CanExchange: false, AnswerSeconds: 1, AcceptsItems: false),
    ];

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

        // the slots are in a panel at the top, and the player's inventory is below it
        SceneObject slotRow = null!;
        var panel = background.AddPanel(GetUiKitText("workbench"), body => slotRow = AddRow(body), width: 580);
        panel.Rect!.PlaceAtAnchor(Anchor.Top, panel.Rect.SizeDelta, new(0, -Theme.SpacingL));
        var dragLayer = canvas.Object.AddChild("dragged").FillParent();
        var inventory = NewInventory.Build(background, dragLayer, acceptedItems);
        AddSlots(slotRow, inventory, dragLayer);

        AddInventoryFullPopup();
        OpenInNextFrame(inventory).Forget();
    }

    /// <summary>Adds the popup that opens when the player takes an item from a slot, but the inventory is full.</summary>
    static void AddInventoryFullPopup()
    {
        new SceneObject("pages").Add<PagesController>();
        var popups = Canvas.Create("slots popups", 1).Object;
        var fullPopup = InventoryFullPopup.Build(popups);
        popups.Add<Oskel.UI.UIPopupsController>(controller =>
        {
            controller.listenToGlobalEvents = true;
            controller.controlledPages = [fullPopup];
        });
    }

    static async Task OpenInNextFrame(NewInventory inventory)
    {
        await Wait.NextFrame();
        inventory.Open();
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

    /// <summary>Adds an empty row for slots, and below it a switch that makes the player's inventory full.</summary>
    static SceneObject AddRow(SceneObject body)
    {
        var inventory = SampleInventory.FillAndGetPlayerInventory(itemCount: 40, inventoryCapacity: 45);
        var row = body.AddRow(spacing: Theme.SpacingM, name: "slots");
        body.AddToggle(GetUiKitText("inventory_full"), false, SetInventoryFull);
        return row;

        void SetInventoryFull(bool isFull)
        {
            var freePlaces = isFull ? 0 : 5;
            inventory.itemsLimitCount = inventory.itemsData.Count + freePlaces;
        }
    }

    /// <summary>Adds a slot for each behaviour. A tap on an item in the inventory moves it into the first free slot.</summary>
    static void AddSlots(SceneObject row, NewInventory inventory, SceneObject dragLayer)
    {
        inventory.SetInfoItemPrefab(ItemInfoViewPawnShop.HeldCardTemplate);
        var slots = new List<SlotDropItem>();
        foreach (var behaviour in slotBehaviours)
        {
            var column = row.AddColumn(spacing: Theme.SpacingXS);
            var slot = column.AddItemSlot(dragLayer, inventory.uiItemList.optionalItemScrollView, behaviour.TitleKey);
            slot.InitializeSlot(slots.Count + 1, (_, _) => behaviour.AnswerDroppedItem(),
                canDragBack: true, showRemoveButton: true, canExchange: behaviour.CanExchange);
            slot.SetExtraCallbacks(null, static slot => slot.GetItemCell()?.draggableItem?.SetCurrentSlot(null, sendCallback: true));
            slots.Add(slot);
            column.AddText(GetUiKitText(behaviour.TitleKey), Theme.CardName);
        }

        ItemToSlotByClick.Build(row, inventory, () => slots.Find(static slot => slot.IsFree));
    }

    /// <summary>How a slot reacts to a dropped item.</summary>
    /// <param name="CanExchange">True if a dropped item replaces the one that is already in the slot.</param>
    /// <param name="AnswerSeconds">The time until the slot accepts or refuses the item.</param>
    sealed record SlotBehaviour(string TitleKey, bool CanExchange, float AnswerSeconds, bool AcceptsItems)
    {
        public async Task<bool> AnswerDroppedItem()
        {
            if (AnswerSeconds > 0)
                await Wait.Seconds(AnswerSeconds);
            return AcceptsItems;
        }
    }
}

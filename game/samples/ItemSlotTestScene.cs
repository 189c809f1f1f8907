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
        var panel = background.AddPanel(GetUiKitText("workbench"), static body => AddSlotRowAndFullSwitch(body), width: 580);
        panel.Rect!.PlaceAtAnchor(Anchor.Top, panel.Rect.SizeDelta, new(0, -Theme.SpacingL));
        var dragLayer = canvas.Object.AddChild("dragged").FillParent();
        var inventory = NewInventory.Build(background, dragLayer, acceptedItems);
        var slotRow = panel.Find("slots")!;
        AddSlots(slotRow, inventory, dragLayer);

        AddInventoryFullPopup();
        OpenInNextFrame(inventory).Forget();
    }

    /// <summary>Adds the popup that opens when the player takes an item from a slot, but the inventory is full.</summary>
    static void AddInventoryFullPopup()
    {
        // records which popups are open
        new SceneObject("pages").Add<PagesController>();

        // opens the popup when an event asks for it
        var popups = Canvas.Create("slots popups", 1).Object;
        var fullPopup = InventoryFullPopup.Build(popups);
        popups.Add<UIPopupsController>(controller =>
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
        var slotRow = AddSlotRowAndFullSwitch(panel);

        // dragged items are in this layer, in front of everything else
        var dragLayer = panel.GetInParents<Canvas>()!.Object.AddChild("dragged").FillParent();
        var listPanel = panel.AddSunkenPanel(height: 184);
        var list = listPanel.AddDraggableItemList(new(TextTables.Common, "no_items"));
        list.FillParent(margin: 4);
        var inventory = list.Object.Add<NewInventory>(created =>
        {
            created.uiItemList = list;
            created.draggingParent = dragLayer;
            created.sorterItemsSettings = acceptedItems;
            created.onAwake = true; // fills the list at once
        });
        AddSlots(slotRow, inventory, dragLayer);
    }

    /// <summary>Creates slots of the college building that the player doesn't have yet: some are for sale, one is for rent and the others are locked.</summary>
    public static void BuildLockedSlots(SceneObject panel)
    {
        BuildingSlotsComponent slots = null!;
        panel.AddScrollView(list => slots = list.AddSlotsForSaleAndRent(BenefitType.SLOTS, adLocation: "College~Slot"),
            ItemCardFactory.SmallCardSize.Y, isHorizontal: true, spacing: Theme.SpacingM);

        // the buttons of the slots do nothing on this sample page
        slots.InitializeRentSlot(callback: static _ => { });

        // each call adds its slots at the end of the row
        var levelSettings = GameData.Get<DatabaseBuildingsScriptable>().GetBuildingPathByBuildingType(BuildingType.COLLEGE)!;
        var building = new BuildingSaveData { buildingType = BuildingType.COLLEGE, level = 3, minorLevel = 0 };
        var prices = GameData.Get<SettingsCollegeScriptable>().Data.purchasableSlots;
        slots.ShowSlotsForSale(levelSettings, building, boughtSlots: 0, prices, onBuy: static () => { });
        slots.ShowSlotForRent(rentalLimit: 1, rentedSlots: 0);
        slots.ShowLockedSlots(levelSettings, building, openUpgrade: static () => { }, boughtSlots: 0);
    }

    /// <summary>Adds an empty row for slots, and below it a switch that makes the player's inventory full. Returns the row.</summary>
    static SceneObject AddSlotRowAndFullSwitch(SceneObject body)
    {
        var inventory = SampleInventory.FillAndGetPlayerInventory(itemCount: 40, inventoryCapacity: 45);
        var slotRow = body.AddRow(spacing: Theme.SpacingM, name: "slots");
        body.AddToggle(GetUiKitText("inventory_full"), isOn: false, SetInventoryFull);
        return slotRow;

        void SetInventoryFull(bool isFull)
        {
            var freePlaces = isFull ? 0 : 5;
            inventory.itemsLimitCount = inventory.itemsData.Count + freePlaces;
        }
    }

    /// <summary>Adds a slot for each behaviour. A tap on an item in the inventory moves it into the first free slot.</summary>
    static void AddSlots(SceneObject row, NewInventory inventory, SceneObject dragLayer)
    {
        // a label appears on an item while the player presses or drags it
        inventory.SetInfoItemPrefab(ItemInfoViewPawnShop.HeldCardLabelTemplate);

        var slots = new List<SlotDropItem>();
        foreach (var behaviour in slotBehaviours)
        {
            var column = row.AddColumn(spacing: Theme.SpacingXS);
            var slot = column.AddItemSlot(dragLayer, inventory.uiItemList.optionalItemScrollView, behaviour.TitleKey);
            SetBehaviour(slot, slotNumber: slots.Count + 1, behaviour);
            slots.Add(slot);
            column.AddText(GetUiKitText(behaviour.TitleKey), Theme.CardName);
        }

        ItemToSlotByClick.Build(row, inventory, getEmptySlot: () => slots.Find(static slot => slot.IsFree));
    }

    /// <summary>Lets a slot react to dropped items. The player can take an accepted item out again.</summary>
    static void SetBehaviour(SlotDropItem slot, int slotNumber, SlotBehaviour behaviour)
    {
        slot.InitializeSlot(slotNumber, callbackOnDrop: (_, _) => behaviour.AcceptOrRefuseItem(),
            canDragBack: true, showRemoveButton: true, canExchange: behaviour.CanExchange);
        slot.SetExtraCallbacks(callbackOnItemChangeSlot: null, callbackOnItemRemovedSlot: PutItemBackIntoInventory);
    }

    /// <summary>Called when the player takes the item out of the slot with a tap, or replaces it by another one.</summary>
    static void PutItemBackIntoInventory(SlotDropItem slot) => slot.GetItemCell()?.draggableItem?.SetCurrentSlot(slot: null, sendCallback: true);

    /// <summary>How a slot reacts to a dropped item.</summary>
    /// <param name="CanExchange">True if a dropped item replaces the one that is already in the slot.</param>
    /// <param name="AnswerSeconds">The time until the slot accepts or refuses the item.</param>
    sealed record SlotBehaviour(string TitleKey, bool CanExchange, float AnswerSeconds, bool AcceptsItems)
    {
        /// <summary>Returns whether the slot accepts the item.</summary>
        public async Task<bool> AcceptOrRefuseItem()
        {
            if (AnswerSeconds > 0)
                await Wait.Seconds(AnswerSeconds);
            return AcceptsItems;
        }
    }
}

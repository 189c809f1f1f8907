namespace Vantor.Assemble;

/// <summary>The sub-page on which the player puts a vehicle frame into a free slot, or continues the work in an occupied slot.</summary>
public class AssembleSelectFramesMenu : VehicleHallBaysMenu
{
    const float BalloonWidth = 380;

    readonly Listeners listeners = new();
    readonly List<SlotDropItem> slots = [];
    SceneObject draggingLayer = null!;

    public NewInventory inventory = null!;
    public AssembleInfoBalloon balloon = null!;

    public static AssembleSelectFramesMenu Build(SceneObject parent, AssembleBuildingMenu controller)
    {
        var root = parent.AddChild("frames").FillParent();
        var menu = root.Add<AssembleSelectFramesMenu>(component => component.BuildRow(controller));
        menu.BuildFrameList();

        const float headerBottom = RoomHeaderFactory.HeaderDistanceFromTop + RoomHeaderFactory.HeaderHeight;
        menu.balloon = AssembleInfoBalloon.Build(root);
        menu.balloon.PinAt(Anchor.Top, size: new(BalloonWidth, 88), offset: new(0, -headerBottom - Theme.SpacingS));

        // a tap on a vehicle frame in the list puts it into a free slot
        ItemToSlotByClick.Build(root, menu.inventory, menu.GetEmptySlot);
        return menu;
    }

    /// <summary>Builds the list of the player's vehicle frames for this hall.</summary>
    void BuildFrameList()
    {
        var vehicleType = controller.hallRoom.vehicleType;
        var listedFrames = new SorterItemsSettings
        {
            possibleItemTypes = ItemTypeFlag.FRAME,
            possibleFrameTypes = HelperItemsSorter.ConvertFrameType(vehicleType),
            sorterDictionary = { [ItemSorter.PRICE] = new(descending: true, order: 0) },
        };
        draggingLayer = Object.AddChild("dragged").FillParent();
        inventory = NewInventory.Build(Object, draggingLayer, listedFrames,
            new(TextTables.VehicleAssembly, "no_frames"), ItemListFactory.DraggableCellWithDetailsTemplate);

        // draws a dragged vehicle frame in front of the list
        draggingLayer.SetAsLastSibling();
    }

    /// <summary>Returns the slot that the player has selected. If it isn't free, returns the first free slot.</summary>
    SlotDropItem? GetEmptySlot()
    {
        var selectedSlot = slots.Find(slot => slot.slotNumber == controller.RuntimeAssembleData.currentSelectedSlot);
        return selectedSlot is { IsFree: true } ? selectedSlot : slots.Find(static slot => slot.IsFree);
    }

    protected override void OnEnabled() => listeners.Add<OnItemCellClicked>(ClickedOnItemCard).Add<OnPlayerDataChanged>(_ => ShowBalloon());

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        inventory.Close();
    }

    /// <summary>Shows the open hall with all its bays, and the list of the player's vehicle frames.</summary>
    public override void FillMenu()
    {
        controller.RemoveVehicle();
        controller.hallRoom.IsAssembling = false;
        controller.hallRoom.SetGateIsOpen(true);

        // AddBayControls fills this list again
        slots.Clear();
        base.FillMenu();

        // these two steps of the tutorial point at the first slot
        if (slots.Count > 0)
            Send(new TriggerTargetReferencesTutorial(slots[0].Object, TutorialStageType.Assemble, "SlotFocus", "DragItem"));

        balloon.FillInfo(controller.hallRoom.vehicleType);
        ShowBalloon();
        inventory.LastFill?.Invoke();
        inventory.Open();
    }

    /// <summary>Shows where to find vehicle frames, if the player has none for this hall.</summary>
    void ShowBalloon()
    {
        var vehicleType = controller.hallRoom.vehicleType;
        var hasFrame = GameData.Inventory.itemsData.Exists(
            item => item.Definition.itemType == ItemType.FRAME && item.Definition.GetFrameType() == vehicleType);
        balloon.Object.SetActive(!hasFrame);
    }

    /// <summary>Adds the slot of a bay. The slot and its item card are invisible, because the bay itself shows the vehicle, or a mark on the floor.</summary>
    protected override void AddBayControls(SceneObject parent, AssembleSlot slotData, int index)
    {
        var slot = parent.AddItemSlot(draggingLayer, inventory.uiItemList.optionalItemScrollView, $"place {slotData.slotNumber}");
        slot.PinAt(Anchor.Centre, size: tapAreaSize, offset: tapAreaOffset);
        MakeInvisible(slot);
        slot.InitializeSlot(slotData.slotNumber, DropCallback, canDragBack: false);

        // a tap on a free slot lets the player choose a vehicle frame, and a tap on an item card opens its vehicle
        slot.onClick.Add(() => ChooseFrameFor(slotData.slotNumber));
        slot.UpdateItemCell(slotData.frame);
        MakeItemCardTappable(slot);
        slots.Add(slot);
    }

    /// <summary>Lets the item card in a slot react to taps anywhere on the slot. Without this, a card that can't be dragged out of its slot ignores
    /// them.</summary>
    static void MakeItemCardTappable(SlotDropItem slot)
    {
        if (slot.GetItemCell() is not { } cell)
            return;

        cell.draggableItem!.SetInteractable(true);

        // the card is only in the middle of its cell, and the player can also tap the vehicle beside it. An invisible background lets the whole cell take taps
        cell.Object.Add<BoxGraphic>(static background => background.Style = Theme.Transparent);
    }

    /// <summary>Opens the list of vehicle frames. The next frame that the player taps there is put into this slot.</summary>
    void ChooseFrameFor(int slotNumber)
    {
        controller.RuntimeAssembleData.currentSelectedSlot = slotNumber;
        inventory.OpenOrHighlight();
    }

    /// <summary>Hides the background of a slot, its plus sign and its item card.</summary>
    static void MakeInvisible(SlotDropItem slot)
    {
        ((BoxGraphic)slot.thisImage!).Style = Theme.Transparent;
        slot.dropParent.Add<CanvasGroup>(static cardParent => cardParent.Alpha = 0);
        HidePlusSignForever(slot);
    }

    /// <summary>Hides the plus sign, and removes it from the list of images that the slot shows again when it becomes empty.</summary>
    static void HidePlusSignForever(SlotDropItem slot)
    {
        foreach (var plusSign in slot.hideImagesWhenOccupied)
            plusSign.Enabled = false;
        slot.hideImagesWhenOccupied = [];
    }

    /// <summary>Puts a vehicle frame into the slot on which it was dropped, and shows which parts it lacks. Refuses other items.</summary>
    public Task<bool> DropCallback(SlotDropItem slot, ItemCell? droppedItem)
    {
        var item = droppedItem?.runtimeItemData;
        if (item is null || item.Definition.itemType != ItemType.FRAME)
            return Task.FromResult(false);

        StartAnalysis(slot, item);
        return Task.FromResult(true);
    }

    /// <summary>Opens the page that shows which parts the vehicle frame lacks. The player sees it instead of the message that an item was added.</summary>
    void StartAnalysis(SlotDropItem slot, RuntimeItemData frame)
    {
        var analysis = controller.StartFrameAnalysis(slot.slotNumber, frame);
        analysis.Forget();

        // the message waits for this task, and isn't shown if its page is closed by then
        slot.TaskBeforeAddedMessage = analysis;
    }

    /// <summary>Opens the vehicle of a bay. The tap on the bay has hit the invisible card of its vehicle.</summary>
    void ClickedOnItemCard(OnItemCellClicked click)
    {
        if (click.itemCell.draggableItem?.currentSlot is { } slot)
            controller.SelectSlotInProgress(slot.slotNumber).Forget();
    }
}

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
        var draggingLayer = root.AddChild("dragged").FillParent();
        var inventory = NewInventory.Build(root, draggingLayer, new()
        {
            possibleItemTypes = ItemTypeFlag.FRAME,
            possibleFrameTypes = HelperItemsSorter.ConvertFrameType(controller.hallRoom.vehicleType),
            sorterDictionary = { [ItemSorter.PRICE] = new(true, 0) },
        }, new(TextTables.VehicleAssembly, "no_frames"), ItemListFactory.DraggableCellWithDetailsTemplate);
        draggingLayer.SetAsLastSibling();
        var balloon = AssembleInfoBalloon.Build(root);
        balloon.PinAt(Anchor.Top, size: new(BalloonWidth, 88), offset: new(0, -RoomHeaderFactory.HeaderDistanceFromTop - 72));
        menu.draggingLayer = draggingLayer;
        menu.inventory = inventory;
        menu.balloon = balloon;
        ItemToSlotByClick.Build(root, inventory, menu.GetEmptySlot);
        return menu;
    }

    /// <summary>Returns the slot that the player has selected. If it isn't free, returns the first free slot.</summary>
    SlotDropItem? GetEmptySlot() =>
        slots.Find(slot => slot.IsFree && slot.slotNumber == controller.RuntimeAssembleData.currentSelectedSlot) ?? slots.Find(static slot => slot.IsFree);

    protected override void OnEnabled() => listeners.Add<OnItemCellClicked>(ClickedOnItemCard).Add<OnPlayerDataChanged>(_ => ShowBalloon());

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        inventory.Close();
    }

    public override void FillMenu()
    {
        controller.DespawnFrameItem();
        controller.hallRoom.IsAssembling = false;
        controller.hallRoom.SetGateIsOpen(true);
        slots.Clear();
        base.FillMenu();
        if (slots.Count > 0)
            Send(new TriggerTargetReferencesTutorial(slots[0].Object, TutorialStageType.Assemble, "SlotFocus", "DragItem"));
        balloon.FillInfo(controller.hallRoom.vehicleType);
        ShowBalloon();
        inventory.RefillList?.Invoke();
        inventory.Open();
    }

    /// <summary>Shows where to find vehicle frames, if the player has none for this hall.</summary>
    void ShowBalloon() => balloon.Object.SetActive(!AssembleBuildingMenu.RuntimePlayerInventory.itemsData
        .Exists(item => item.Definition is { itemType: ItemType.FRAME } kind && kind.GetFrameType() == controller.hallRoom.vehicleType));

    /// <summary>Adds the slot of a bay. Its item card is invisible and only takes taps, because the vehicle itself stands in the bay.</summary>
    protected override void AddBayControls(SceneObject parent, AssembleSlot slotData, int index)
    {
        var slot = parent.AddItemSlot(draggingLayer, inventory.uiItemList.optionalItemScrollView, $"place {slotData.slotNumber}");
        slot.PinAt(Anchor.Centre, size: tapAreaSize, offset: tapAreaOffset);

        // the slot has no background, because a mark on the floor shows that it is free
        ((BoxGraphic)slot.thisImage!).Style = Theme.Transparent;
        foreach (var plus in slot.hideImagesWhenOccupied)
            plus.Enabled = false;
        slot.hideImagesWhenOccupied = [];
        slot.dropParent.Add<CanvasGroup>(static group => group.Alpha = 0);
        slot.InitializeSlot(slotData.slotNumber, DropCallback, canDragBack: false);

        // a tap selects this slot, so that the vehicle frame that the player chooses next is put into it
        slot.onClick.Add(() =>
        {
            controller.RuntimeAssembleData.currentSelectedSlot = slotData.slotNumber;
            inventory.OpenOrHighlight();
        });
        slot.UpdateItemCell(slotData.frame);

        // enables taps on the card again; the slot has disabled them, because this card can't be dragged
        slot.GetItemCell()?.draggableItem!.SetInteractable(true);
        slots.Add(slot);
    }

    /// <summary>Puts a vehicle frame into the slot on which it was dropped, and shows which parts it lacks. Refuses other items.</summary>
    public Task<bool> DropCallback(SlotDropItem slot, ItemCell? droppedItem)
    {
        if (droppedItem?.runtimeItemData is not { } item || item.Definition.itemType != ItemType.FRAME)
            return Task.FromResult(false);
        (slot.QuestionsAnswered = controller.StartFrameAnalysis(slot.slotNumber, item)).Forget();
        return Task.FromResult(true);
    }

    void ClickedOnItemCard(OnItemCellClicked click)
    {
        if (click.itemCell.draggableItem?.currentSlot is { } slot)
            controller.SelectSlotInProgress(slot.slotNumber).Forget();
    }
}

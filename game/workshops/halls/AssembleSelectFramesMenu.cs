namespace Vantor.Assemble;

/// <summary>The sub-page on which the player puts a frame from the storage into a free slot. A tap on an occupied slot continues the work there.</summary>
public class AssembleSelectFramesMenu : HallBaysMenu
{
    const float BalloonWidth = 380;

    readonly Listeners listeners = new();
    readonly List<SlotDropItem> slots = [];
    SceneObject dragged = null!;

    public NewInventory inventory = null!;
    public AssembleInfoBalloon balloon = null!;

    public static AssembleSelectFramesMenu Build(SceneObject page, AssembleBuildingMenu controller)
    {
        var home = page.Child("frames").FillParent();
        var menu = home.Add<AssembleSelectFramesMenu>(one => one.BuildRow(controller));
        var dragged = home.Child("dragged").FillParent();
        var inventory = NewInventory.Build(home, dragged, new()
        {
            possibleItemTypes = ItemTypeFlag.FRAME,
            possibleFrameTypes = HelperItemsSorter.ConvertFrameType(controller.hall.frameType),
            sorterDictionary = { [ItemSorter.PRICE] = new(true, 0) },
        }, new(Texts.Assemble, "no_frames"), ItemListFactory.DraggableCellWithDetails);
        dragged.SetAsLastSibling();
        var balloon = AssembleInfoBalloon.Build(home);
        balloon.Object.PinAt(new(0.5f, 1), new(BalloonWidth, 88), new(0, -RoomHeader.Top - 72));
        (menu.dragged, menu.inventory, menu.balloon) = (dragged, inventory, balloon);
        ItemToSlotByClick.Build(home, inventory, menu.GetEmptySlot);
        return menu;
    }

    /// <summary>Returns the slot that the player has chosen, or else the first free one.</summary>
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
        controller.hall.IsWorking = false;
        controller.hall.SetGateIsOpen(true);
        slots.Clear();
        base.FillMenu();
        if (slots.Count > 0)
            Send(new TriggerTargetReferencesTutorial(slots[0].Object, "", TutorialStageType.Assemble, ["SlotFocus", "DragItem"]));
        balloon.FillInfo(controller.hall.frameType);
        ShowBalloon();
        inventory.LastFill?.Invoke();
        inventory.Open();
    }

    /// <summary>Shows where to find frames if the player has none for this hall.</summary>
    void ShowBalloon() => balloon.Object.SetActive(!AssembleBuildingMenu.RuntimePlayerInventory.itemsData
        .Exists(item => item.Kind is { itemType: ItemType.FRAME } kind && kind.GetFrameType() == controller.hall.frameType));

    /// <summary>Adds a slot to a bay. The slot's card is invisible and only takes taps, because the vehicle itself stands in the bay.</summary>
    protected override void FillBay(SceneObject place, AssembleSlot record, int index)
    {
        var slot = place.ItemSlot(dragged, inventory.uiItemList.optionalItemScrollView, $"place {record.slotNumber}");
        slot.Object.PinAt(new(0.5f), tapAreaSize, tapAreaOffset);
        // the slot has no background, because a mark on the floor shows that it is free
        ((BoxGraphic)slot.thisImage!).Style = Theme.Transparent;
        foreach (var plus in slot.hideImagesWhenOccupied)
            plus.Enabled = false;
        slot.hideImagesWhenOccupied = [];
        slot.dropParent.Add<CanvasGroup>(static group => group.Alpha = 0);
        slot.InitializeSlot(record.slotNumber, DropCallback, canDragBack: false);
        // the next frame that the player chooses goes into this slot
        slot.onClick.Add(() =>
        {
            controller.RuntimeAssembleData.currentSelectedSlot = record.slotNumber;
            inventory.PointOut();
        });
        slot.UpdateItemCell(record.frame);
        // the card can't be dragged, but it must take taps
        slot.GetItemCell()?.draggableItem!.SetInteractable(true);
        slots.Add(slot);
    }

    /// <summary>Accepts frames only.</summary>
    public Task<bool> DropCallback(SlotDropItem slot, ItemCell? droppedItem)
    {
        if (droppedItem?.runtimeItemData is not { } item || item.Kind.itemType != ItemType.FRAME)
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

namespace Vantor.Assemble;

/// <summary>Takes a frame from the drawer into a free place. What stands in another place is continued by a tap.</summary>
public class AssembleSelectFramesMenu : BaysMenu
{
    const float BalloonWidth = 380;

    readonly Listeners listeners = new();
    readonly List<SlotDropItem> slots = [];
    SceneObject dragged = null!;

    public NewInventory inventory = null!;
    public AssembleInfoBalloon balloon = null!;

    public static AssembleSelectFramesMenu Build(SceneObject page, AssembleBuildingMenu controller)
    {
        var home = page.Child("frames").Filling();
        var menu = home.Add<AssembleSelectFramesMenu>(one => one.BuildRow(controller));
        var dragged = home.Child("dragged").Filling();
        var inventory = NewInventory.Build(home, dragged, new()
        {
            possibleItemTypes = ItemTypeFlag.FRAME,
            possibleFrameTypes = HelperItemsSorter.ConvertFrameType(controller.hall.kind),
            sorterDictionary = { [ItemSorter.PRICE] = new(true, 0) },
        }, new(Texts.Assemble, "no_frames"), ItemLists.DetailedCell);
        dragged.SetAsLastSibling();
        var balloon = AssembleInfoBalloon.Build(home);
        balloon.Object.Pinned(new(0.5f, 1), new(BalloonWidth, 88), new(0, -RoomHead.Top - 72));
        (menu.dragged, menu.inventory, menu.balloon) = (dragged, inventory, balloon);
        ItemToSlotByClick.Build(home, inventory, menu.GetEmptySlot);
        return menu;
    }

    /// <summary>The place that was chosen, if it is free.</summary>
    SlotDropItem? GetEmptySlot() => slots.Find(slot => slot.IsFree && slot.slotNumber == controller.RuntimeAssembleData.currentSelectedSlot) ?? slots.Find(static slot => slot.IsFree);

    protected override void OnEnabled() => listeners.Add<OnItemCellClicked>(ClickedOnItemCard).Add<OnRecordsChanged>(_ => ShowBalloon());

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
        balloon.FillInfo(controller.hall.kind);
        ShowBalloon();
        inventory.LastFill?.Invoke();
        inventory.Open();
    }

    /// <summary>Tells whoever has no frame where there are some.</summary>
    void ShowBalloon() => balloon.Object.SetActive(!AssembleBuildingMenu.RuntimePlayerInventory.itemsData.Exists(item => item.Kind is { itemType: ItemType.FRAME } kind && kind.GetFrameType() == controller.hall.kind));

    /// <summary>What is built in a bay stands there itself: its card is only touched.</summary>
    protected override void FillPlace(SceneObject place, AssembleSlot record, int index)
    {
        var slot = place.ItemSlot(dragged, inventory.uiItemList.optionalItemScrollView, $"place {record.slotNumber}");
        slot.Object.Pinned(new(0.5f), window, above);
        // the free place is painted on the floor
        ((Shape)slot.thisImage!).Style = Theme.Bare;
        foreach (var plus in slot.hideImagesWhenOccupied)
            plus.Enabled = false;
        slot.hideImagesWhenOccupied = [];
        slot.dropParent.Add<CanvasGroup>(static group => group.Alpha = 0);
        slot.InitializeSlot(record.slotNumber, DropCallback, canDragBack: false);
        // what he takes from the drawer goes where he has just tapped
        slot.onClick.Add(() =>
        {
            controller.RuntimeAssembleData.currentSelectedSlot = record.slotNumber;
            inventory.Offer();
        });
        slot.UpdateItemCell(record.frame);
        // it can't be dragged, but touched
        slot.GetItemCell()?.draggableItem!.SetInteractable(true);
        slots.Add(slot);
    }

    /// <summary>Only frames are welcome.</summary>
    public Task<bool> DropCallback(SlotDropItem slot, ItemCell? droppedItem)
    {
        if (droppedItem?.runtimeItemData is not { } item || item.Kind.itemType != ItemType.FRAME)
            return Task.FromResult(false);
        (slot.Decided = controller.StartFrameAnalysis(slot.slotNumber, item)).Forget();
        return Task.FromResult(true);
    }

    void ClickedOnItemCard(OnItemCellClicked click)
    {
        if (click.itemCell.draggableItem?.currentSlot is { } slot)
            controller.SelectSlotInProgress(slot.slotNumber).Forget();
    }
}

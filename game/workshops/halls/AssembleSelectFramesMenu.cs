namespace Vantor.Assemble;

/// <summary>Takes a frame from the drawer into a free place. What stands in another place is continued by a tap.</summary>
public class AssembleSelectFramesMenu : Component
{
    const float BalloonWidth = 380;

    /// <summary>Of a place on the floor of the hall, through which one sees it.</summary>
    static readonly Vector2 place = new(230, 176);

    readonly Listeners listeners = new();
    readonly List<SlotDropItem> slots = [];
    SceneObject dragged = null!;

    public AssembleBuildingMenu controller = null!;
    public SceneObject slotsContainer = null!;
    public NewInventory inventory = null!;
    public AssembleInfoBalloon balloon = null!;

    public static AssembleSelectFramesMenu Build(SceneObject page, AssembleBuildingMenu controller)
    {
        var home = page.Child("frames").Filling();
        var row = home.Row(null, Theme.Wide, name: "places").Centred();
        row.Pinned(new(0.5f), new(900, place.Y), new(0, 30));
        row.Get<RowGroup>()!.Alignment = new(0.5f);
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
        var menu = home.Add<AssembleSelectFramesMenu>(one =>
        {
            one.controller = controller;
            one.slotsContainer = row;
            one.dragged = dragged;
            one.inventory = inventory;
            one.balloon = balloon;
        });
        ItemToSlotByClick.Build(home, inventory, menu.GetEmptySlot);
        return menu;
    }

    /// <summary>The place that was chosen, if it is free.</summary>
    SlotDropItem? GetEmptySlot() => slots.Find(slot => slot.IsFree && slot.slotNumber == controller.RuntimeAssembleData.currentSelectedSlot) ?? slots.Find(static slot => slot.IsFree);

    protected override void OnEnabled() => listeners.Add<OnItemCellClicked>(ClickedOnItemCard);

    protected override void OnDisabled()
    {
        listeners.RemoveAll();
        inventory.Close();
    }

    public void FillMenu()
    {
        controller.DespawnFrameItem();
        controller.hall.IsWorking = false;
        controller.hall.SetGateIsOpen(true);
        slots.ForEach(static slot => slot.Object.Destroy());
        slots.Clear();
        foreach (var record in controller.RuntimeAssembleData.slots!)
        {
            var slot = slotsContainer.ItemSlot(dragged, inventory.uiItemList.optionalItemScrollView, $"place {record.slotNumber}");
            slot.Object.Sized(place.X, place.Y);
            ((Shape)slot.thisImage!).Style = Theme.SlotOver;
            slot.hideImagesWhenOccupied.OfType<Image>().First().Picture = Icons.Get("plus");
            slot.InitializeSlot(record.slotNumber, DropCallback, canDragBack: false);
            slot.onClick.Add(inventory.Open);
            slot.UpdateItemCell(record.frame);
            slots.Add(slot);
        }
        balloon.FillInfo(controller.hall.kind);
        balloon.Object.SetActive(!AssembleBuildingMenu.RuntimePlayerInventory.itemsData.Exists(item => item.Kind is { itemType: ItemType.FRAME } kind && kind.GetFrameType() == controller.hall.kind));
        inventory.LastFill?.Invoke();
        inventory.Open();
    }

    /// <summary>Only frames are welcome.</summary>
    public Task<bool> DropCallback(SlotDropItem slot, ItemCell? droppedItem)
    {
        if (droppedItem?.runtimeItemData is not { } item || item.Kind.itemType != ItemType.FRAME)
            return Task.FromResult(false);
        controller.StartFrameAnalysis(slot.slotNumber, item).Forget();
        return Task.FromResult(true);
    }

    void ClickedOnItemCard(OnItemCellClicked click)
    {
        if (click.itemCell.draggableItem?.currentSlot is { } slot)
            controller.SelectSlotInProgress(slot.slotNumber).Forget();
    }
}

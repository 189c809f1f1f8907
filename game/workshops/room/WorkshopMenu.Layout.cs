namespace Vantor;

partial class WorkshopMenu<TMachine, TSlot>
{
    /// <summary>All controls of the page. They are hidden while the page shows the result of a machine.</summary>
    protected CanvasGroupTransition controls = null!;

    /// <summary>The largest scale of the storage list. On an upright screen, it thus shows several items side by side.</summary>
    const float MaxListScale = 2;

    SceneObject draggingLayer = null!;
    StorageCounter storageCounter = null!;
    LocalizedText readyButtonText;
    string hurryUpAdLocation = "";

    /// <summary>Builds the controls of the page in front of its 3D room.</summary>
    /// <param name="textKeyPrefix">The beginning of the keys of the page's texts, such as "cleaning".</param>
    /// <param name="tab">The parent of the machines and the storage list if the page has several tabs; null uses the whole page.</param>
    /// <param name="listedItems">Filters and sorts the items in the storage list.</param>
    protected void BuildPage(WorkshopRoom room, BuildingType type, string textKeyPrefix,
        SorterItemsSettings listedItems, PooledTemplate<ItemCell> cells, SceneObject? tab = null)
    {
        this.room = room;
        readyButtonText = new(TextTables.WorkshopsTableName, $"{textKeyPrefix}_result");
        hurryUpAdLocation = AdLocationIds.GetHurryUpId(type);

        controls = Object.AddChild("controls").FillParent().Add<CanvasGroupTransition>(static fade => fade.movementTime = 0.25f);
        tab ??= controls.Object;
        BuildSlotRow(tab, AdLocationIds.GetSlotRentalId(type));
        this.AddHeader(controls.Object, new(TextTables.Buildings, $"{type}_building_name".ToLowerInvariant()));
        BuildStorageList(tab, listedItems, emptyListText: new(TextTables.WorkshopsTableName, $"{textKeyPrefix}_nothing"), cells);
        itemInfoView = ItemFullView.Build(Object);
        storageCounter = StorageCounter.Build(Object);

        var fadeTransition = Object.AddFadeInAndOut();
        Object.Add<RoomPage>(page => page.transitions = [fadeTransition]);
    }

    /// <summary>Builds the row of controls that are shown over the machines.</summary>
    void BuildSlotRow(SceneObject parent, string slotRentalAdLocation)
    {
        var row = RoomSlotRow.Build(parent, room.machineParent, room.machineRowCamera, WorkshopRoom.MachineSpacing, WorkshopRoom.SlotHeightAboveFloor);
        row.Object.Add<RoomSizedLayer>();
        SetSlotRow(row, SlotCountBenefit, slotRentalAdLocation);
        slotRow.spaceOnLeft = Theme.SpacingXL;
        slotRow.backRowDistance = WorkshopRoom.CoveredMachineDistanceBehindRow;
    }

    /// <summary>Builds the list of items that the player can drag to the machines.</summary>
    void BuildStorageList(SceneObject parent, SorterItemsSettings listedItems, LocalizedText emptyListText, PooledTemplate<ItemCell> cells)
    {
        draggingLayer = parent.AddChild("dragged").FillParent();
        inventory = NewInventory.Build(parent, draggingLayer, listedItems, emptyListText, cells);

        // a tap on an item moves it to a machine. A text about this appears below the item, and is soon replaced by the remaining time
        var itemTapHandler = BuildItemTapHandler(tapOwner: parent);
        itemTapHandler.addedMessageHeight = -0.8f;
        itemTapHandler.addedMessageRise = 12;

        // green would be hard to read in front of the rooms
        itemTapHandler.itemAddedColor = Colour.White;

        // draws a dragged item in front of the list
        draggingLayer.SetAsLastSibling();

        // both have the same scale, so that items keep their size while the player drags them out of the list
        inventory.Object.Add<RoomSizedLayer>(static layer => layer.maxScale = MaxListScale);
        draggingLayer.Add<RoomSizedLayer>(static layer => layer.maxScale = MaxListScale);
    }

    TMachine BuildMachineControls(WorkshopMachine machine) =>
        WorkshopSlotController.BuildController<TMachine>(slotRow.SlotsParent, machine, inventory, draggingLayer, readyButtonText, hurryUpAdLocation);
}

namespace Vantor;

partial class WorkshopMenu<TMachine, TSlot>
{
    /// <summary>All controls of the page. They are hidden while the page shows the result of a machine.</summary>
    protected CanvasGroupTransition controls = null!;

    SceneObject draggingLayer = null!;
    LocalizedText readyButtonText;
    string hurryUpAdLocation = "";

    /// <summary>Builds the controls of the page in front of its 3D room.</summary>
    /// <param name="textKeyPrefix">The beginning of the keys of the page's texts, such as "cleaning".</param>
    /// <param name="tab">The parent of the machines and the storage list if the page has several tabs; null uses the whole page.</param>
    /// <param name="accepted">Filters and sorts the items in the storage list.</param>
    protected void BuildPage(WorkshopRoom room, BuildingType type, string textKeyPrefix,
        SorterItemsSettings accepted, PooledTemplate<ItemCell> cells, SceneObject? tab = null)
    {
        var root = Object;
        controls = root.AddChild("controls").FillParent().Add<CanvasGroupTransition>(static fade => fade.movementTime = 0.25f);
        tab ??= controls.Object;
        this.room = room;
        readyButtonText = new(TextTables.WorkshopsTableName, $"{textKeyPrefix}_result");
        SetSlotRow(RoomSlotRow.Build(tab, room.machineParent, room.machineRowCamera, WorkshopRoom.MachineSpacing, WorkshopRoom.SlotHeightAboveFloor),
            SlotCountBenefit, AdLocationIds.GetSlotRentalId(type));
        slotRow.backRowDistance = WorkshopRoom.LockedMachineDistanceBehindRow;
        hurryUpAdLocation = AdLocationIds.GetHurryUpId(type);
        this.AddHeader(controls.Object, new(TextTables.Buildings, $"{type}_building_name".ToLowerInvariant()));
        draggingLayer = tab.AddChild("dragged").FillParent();
        SetItemDrawer(NewInventory.Build(tab, draggingLayer, accepted, new(TextTables.WorkshopsTableName, $"{textKeyPrefix}_nothing"), cells), tab);
        draggingLayer.SetAsLastSibling();
        itemInfoView = ItemFullView.Build(root);
        var shown = root.AddFadeInAndOut();
        root.Add<RoomPage>(page => page.transitions = [shown]);
    }

    TMachine BuildMachineControls(WorkshopMachine machine) =>
        WorkshopSlotController.BuildController<TMachine>(slotRow.SlotsParent, machine, inventory, draggingLayer, readyButtonText, hurryUpAdLocation);
}

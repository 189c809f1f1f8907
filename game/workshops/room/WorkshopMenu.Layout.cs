namespace Vantor;

partial class WorkshopMenu<TMachine, TSlot>
{
    /// <summary>All controls of the page. They are hidden while the page shows the result of a machine.</summary>
    protected CanvasGroupTransition controls = null!;

    SceneObject dragged = null!;
    LocalizedText ready;
    string hurryLocation = "";

    /// <summary>Builds the controls of the page in front of its 3D room.</summary>
    /// <param name="textKeyPrefix">The beginning of the keys of the page's texts, such as "cleaning".</param>
    /// <param name="tab">The parent of the machines and the storage list if the page has several tabs; null uses the whole page.</param>
    /// <param name="accepted">Filters and sorts the items in the storage list.</param>
    protected void BuildPage(WorkshopRoom room, BuildingType type, string textKeyPrefix,
        SorterItemsSettings accepted, PooledTemplate<ItemCell> cells, SceneObject? tab = null)
    {
        var root = Object;
        controls = root.Child("controls").FillParent().Add<CanvasGroupTransition>(static fade => fade.movementTime = 0.25f);
        tab ??= controls.Object;
        this.room = room;
        ready = new(Texts.Workshops, $"{textKeyPrefix}_result");
        SetSlotRow(RoomSlotRow.Build(tab, room.machineParent, room.rowCamera, WorkshopRoom.Spacing, WorkshopRoom.SlotHeight),
            SlotBenefit, AdLocations.GetSlotRentalId(type));
        row.backRowDistance = WorkshopRoom.CoveredMachineOffset;
        hurryLocation = AdLocations.GetHurryUpId(type);
        this.BuildHeader(controls.Object, new(Texts.Buildings, $"{type}_building_name".ToLowerInvariant()));
        dragged = tab.Child("dragged").FillParent();
        SetItemDrawer(NewInventory.Build(tab, dragged, accepted, new(Texts.Workshops, $"{textKeyPrefix}_nothing"), cells), tab);
        dragged.SetAsLastSibling();
        itemInfoView = ItemFullView.Build(root);
        var shown = root.Fade();
        root.Add<RoomPage>(page => page.transitions = [shown]);
    }

    TMachine BuildMachine(WorkshopMachine machine) => WorkshopSlotController.Build<TMachine>(row.Slots, machine, inventory, dragged, ready, hurryLocation);
}

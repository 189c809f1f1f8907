namespace Vantor;

partial class WorkshopMenu<TMachine, TSlot>
{
    /// <summary>All controls of the page. They are hidden while a result is shown.</summary>
    protected CanvasGroupTransition controls = null!;

    SceneObject dragged = null!;
    LocalizedText ready;
    string hurryLocation = "";

    /// <summary>Builds the page over its 3D room.</summary>
    /// <param name="texts">The beginning of the keys of the page's texts, such as "cleaning".</param>
    /// <param name="tab">The parent of the machines and the storage list, if the page has other tabs as well. Null uses the whole page.</param>
    /// <param name="accepted">Selects and sorts the items in the storage list.</param>
    protected void BuildPage(WorkshopRoom room, BuildingType type, string texts,
        SorterItemsSettings accepted, PooledTemplate<ItemCell> cells, SceneObject? tab = null)
    {
        var home = Object;
        controls = home.Child("controls").FillParent().Add<CanvasGroupTransition>(static fade => fade.movementTime = 0.25f);
        tab ??= controls.Object;
        this.room = room;
        ready = new(Texts.Workshops, $"{texts}_result");
        SetSlotRow(RoomSlotRow.Build(tab, room.machineParent, room.rowCamera, WorkshopRoom.Spacing, WorkshopRoom.SlotHeight),
            SlotBenefit, AdLocations.GetSlotRentalId(type));
        row.backRowDistance = WorkshopRoom.CoveredMachineOffset;
        hurryLocation = AdLocations.GetHurryUpId(type);
        this.BuildHeader(controls.Object, new(Texts.Buildings, $"{type}_building_name".ToLowerInvariant()));
        dragged = tab.Child("dragged").FillParent();
        SetItemDrawer(NewInventory.Build(tab, dragged, accepted, new(Texts.Workshops, $"{texts}_nothing"), cells), tab);
        dragged.SetAsLastSibling();
        itemInfoView = ItemFullView.Build(home);
        var shown = home.Fade();
        home.Add<RoomPage>(page => page.transitions = [shown]);
    }

    TMachine BuildMachine(WorkshopMachine machine) => WorkshopSlotController.Build<TMachine>(row.Slots, machine, inventory, dragged, ready, hurryLocation);
}

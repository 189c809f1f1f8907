namespace Vantor;

partial class WorkshopMenu<TMachine, TSlot>
{
    /// <summary>Everything that the player can do here, while no result is shown.</summary>
    protected CanvasGroupTransition controls = null!;

    SceneObject dragged = null!;
    LocalizedText ready;
    string hurryLocation = "";

    /// <summary>Lays the page over its room.</summary>
    /// <param name="texts">The beginning of its texts' keys, such as "cleaning".</param>
    /// <param name="tab">Holds the machines and the drawer, where a page shows other things as well.</param>
    /// <param name="accepted">What the drawer lists, in cells that tell what the work is about.</param>
    protected void BuildPage(WorkshopRoom room, BuildingType type, string texts, SorterItemsSettings accepted, Template<ItemCell> cells, SceneObject? tab = null)
    {
        var home = Object;
        controls = home.Child("controls").Filling().Add<CanvasGroupTransition>(static fade => fade.movementTime = 0.25f);
        tab ??= controls.Object;
        this.room = room;
        ready = new(Texts.Workshops, $"{texts}_result");
        BuildRow(PlaceRow.Build(tab, room.start, room.eye, WorkshopRoom.Spacing, WorkshopRoom.SlotHeight), SlotBenefit, AdLocations.PlaceIn(type));
        row.setBack = WorkshopRoom.SheetsBack;
        hurryLocation = AdLocations.HurryIn(type);
        this.BuildHead(controls.Object, new(Texts.Buildings, $"{type}_building_name".ToLowerInvariant()));
        dragged = tab.Child("dragged").Filling();
        UseDrawer(NewInventory.Build(tab, dragged, accepted, new(Texts.Workshops, $"{texts}_nothing"), cells), tab);
        dragged.SetAsLastSibling();
        itemInfoView = ItemFullView.Build(home);
        var shown = home.Fade();
        home.Add<RoomPage>(page => page.transitions = [shown]);
    }

    TMachine BuildMachine(WorkMachine machine) => WorkshopSlotController.Build<TMachine>(row.Slots, machine, inventory, dragged, ready, hurryLocation);
}

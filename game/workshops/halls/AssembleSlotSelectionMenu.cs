namespace Vantor.Assemble;

/// <summary>The sub-page on which the player selects one of the hall's slots.</summary>
public class AssembleSlotSelectionMenu : VehicleHallBaysMenu
{
    public static AssembleSlotSelectionMenu Build(SceneObject parent, AssembleBuildingMenu controller) =>
        parent.AddChild("gates").FillParent().Add<AssembleSlotSelectionMenu>(menu => menu.BuildRow(controller));

    protected override void AddBayControls(SceneObject parent, AssembleSlot slot, int index)
    {
        parent.Add<BoxGraphic>(static ground => ground.Style = Theme.Transparent);
        parent.Add<Button>().AddClickSound().Clicked.Add(() => controller.SelectSlot(index));
    }
}

namespace Vantor.Assemble;

/// <summary>The sub-page on which the player selects one of several slots.</summary>
public class AssembleSlotSelectionMenu : HallBaysMenu
{
    public static AssembleSlotSelectionMenu Build(SceneObject page, AssembleBuildingMenu controller) =>
        page.Child("gates").FillParent().Add<AssembleSlotSelectionMenu>(menu => menu.BuildRow(controller));

    protected override void FillBay(SceneObject place, AssembleSlot slot, int index)
    {
        place.Add<BoxGraphic>(static ground => ground.Style = Theme.Transparent);
        place.Add<Button>().AddClickSound().Clicked.Add(() => controller.SelectSlot(index));
    }
}

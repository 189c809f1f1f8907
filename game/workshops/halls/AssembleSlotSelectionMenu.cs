namespace Vantor.Assemble;

/// <summary>The sub-page on which the player selects one of several slots.</summary>
public class AssembleSlotSelectionMenu : BaysMenu
{
    public static AssembleSlotSelectionMenu Build(SceneObject page, AssembleBuildingMenu controller) =>
        page.Child("gates").Filling().Add<AssembleSlotSelectionMenu>(menu => menu.BuildRow(controller));

    protected override void FillPlace(SceneObject place, AssembleSlot slot, int index)
    {
        place.Add<Shape>(static ground => ground.Style = Theme.Bare);
        place.Add<Button>().Heard().Clicked.Add(() => controller.SelectSlot(index));
    }
}

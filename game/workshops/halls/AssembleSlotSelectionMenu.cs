namespace Vantor.Assemble;

/// <summary>A hall with several places: a tap leads to one of them.</summary>
public class AssembleSlotSelectionMenu : BaysMenu
{
    public static AssembleSlotSelectionMenu Build(SceneObject page, AssembleBuildingMenu controller) =>
        page.Child("gates").Filling().Add<AssembleSlotSelectionMenu>(menu => menu.BuildRow(controller));

    protected override void FillPlace(SceneObject place, AssembleSlot slot, int index)
    {
        place.Add<Shape>(static ground => ground.Style = Theme.Bare);
        place.Add<Button>().Heard().Clicked.Add(() => controller.SelectSlot(index));
        if (slot.HasItem())
            return;
        var free = place.Child("free").Pinned(new(0.5f), window);
        free.Painted(Theme.SlotOver);
        free.Icon("plus", 46).Object.Pinned(new(0.5f), new(46));
    }
}

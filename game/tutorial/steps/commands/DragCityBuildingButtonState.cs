namespace Vantor.Tutorial;

/// <summary>A tutorial step that allows or forbids dragging cards out of the build menu.
/// Dragging is allowed again at the end of the tutorial stage that contains this step.</summary>
public class DragCityBuildingButtonState : ImmediatelyEndingTutorialState
{
    /// <summary>True to allow dragging, false to forbid it.</summary>
    public bool enableDrag;

    protected override void RunCommand()
    {
        var city = GameData.City;
        tutorialStage.EnsureUndoAction(nameof(enableDrag), () => city.canDragBuildings = true);
        city.canDragBuildings = enableDrag;
    }
}

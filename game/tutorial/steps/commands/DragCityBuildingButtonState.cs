namespace Vantor.Tutorial;

/// <summary>Allows or prevents dragging cards of the build menu until the tutorial ends.</summary>
public class DragCityBuildingButtonState : CommandTutorialState
{
    public bool enableDrag;

    protected override void Command()
    {
        var city = DataContainers.Get<RuntimeCityReferencesScriptable>().Data;
        tutorialStage.AddUndoAction(nameof(enableDrag), () => city.canDragBuildings = true);
        city.canDragBuildings = enableDrag;
    }
}

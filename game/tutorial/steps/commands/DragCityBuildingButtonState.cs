namespace Vantor.Tutorial;

/// <summary>Lets the cards of the build menu be dragged, or not, until the lesson ends.</summary>
public class DragCityBuildingButtonState : CommandTutorialState
{
    public bool enableDrag;

    protected override void Command()
    {
        var city = Containers.Get<RuntimeCityReferencesScriptable>().Data;
        tutorialStage.Borrow(nameof(enableDrag), () => city.canDragBuildings = true);
        city.canDragBuildings = enableDrag;
    }
}

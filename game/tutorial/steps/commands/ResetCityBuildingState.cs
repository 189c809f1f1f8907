namespace Vantor.Tutorial;

/// <summary>Lets go of whatever building is selected.</summary>
public class ResetCityBuildingState : CommandTutorialState
{
    protected override void Command() => Containers.Get<RuntimeCityReferencesScriptable>().Data.ResetSelectedBuilding(null, editCityStatus: true);
}

namespace Vantor.Tutorial;

/// <summary>Deselects the current building.</summary>
public class ResetCityBuildingState : CommandTutorialState
{
    protected override void Command() => DataContainers.Get<RuntimeCityReferencesScriptable>().Data.ResetSelectedBuilding(null, editCityStatus: true);
}

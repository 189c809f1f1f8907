namespace Vantor.Tutorial;

/// <summary>Deselects the current building.</summary>
public class ResetCityBuildingState : CommandTutorialState
{
    protected override void Command() => Containers.Get<RuntimeCityReferencesScriptable>().Data.ResetSelectedBuilding(null, editCityStatus: true);
}

namespace Vantor.Tutorial;

/// <summary>A tutorial step that deselects the selected building of the city.</summary>
public class ResetCityBuildingState : ImmediatelyEndingTutorialState
{
    protected override void RunCommand() => GameData.City.DeselectBuilding();
}

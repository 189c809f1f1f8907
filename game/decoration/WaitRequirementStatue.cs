namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player has earned a statue that doesn't stand on any square yet.</summary>
public class WaitRequirementStatue : WaitRequirementsBase
{
    protected override bool CheckRequirementIsComplete() =>
        City.HasStatueToPlaceInTheCity(GameData.Collections.collectionsSaveData);
}

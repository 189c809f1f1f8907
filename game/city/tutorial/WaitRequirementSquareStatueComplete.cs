namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: every statue square of the game has a statue.</summary>
public class WaitRequirementSquareStatueComplete : WaitRequirementsBase
{
    int squareCount;

    public override void Initialize(WaitRequirements requirements) =>
        squareCount = GameData.Get<DatabaseBuildingsScriptable>().GetAmountByType(BuildingType.STATUE_SQUARE);

    protected override bool CheckRequirementIsComplete() => City.statueSquareData.Count(static square => square.statueConfigId.Length > 0) >= squareCount;
}

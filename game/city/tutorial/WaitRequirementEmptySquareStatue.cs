namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player has a statue square without a statue.</summary>
public class WaitRequirementEmptySquareStatue : WaitRequirementsBase
{
    public BuildingSaveData? Square { get; private set; }

    protected override bool CheckRequirementIsComplete() => (Square = City.GetEmptySquareStatue()) is not null;
}

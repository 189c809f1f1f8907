namespace Vantor.Tutorial.Requirements;

/// <summary>Tutorial condition: the player has a statue square without a statue.</summary>
public class WaitRequirementEmptySquareStatue : WaitRequirementsBase
{
    public BuildingSaveData? EmptySquare { get; private set; }

    protected override bool CheckRequirementIsComplete()
    {
        EmptySquare = City.GetEmptySquareStatue();
        return EmptySquare is not null;
    }
}

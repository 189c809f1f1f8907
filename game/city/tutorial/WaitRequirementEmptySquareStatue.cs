namespace Vantor.Tutorial.Requirements;

/// <summary>A square waits for its statue.</summary>
public class WaitRequirementEmptySquareStatue : WaitRequirementsBase
{
    public BuildingSaveData? Square { get; private set; }

    protected override bool CheckRequirementIsComplete() => (Square = City.GetEmptySquareStatue()) is not null;
}

namespace Vantor.Tutorial.Requirements;

/// <summary>A requirement of a tutorial. It is fulfilled when the given slots of the pawnshop are empty.</summary>
public class WaitRequirementPawnshop : WaitRequirementsBase
{
    public int[] slots = [];

    protected override bool CheckRequirementIsComplete() => Array.TrueForAll(slots, GameData.Pawnshop.IsEmptySlot);
}

namespace Vantor.Tutorial.Requirements;

/// <summary>Places of the pawnshop are free.</summary>
public class WaitRequirementPawnshop : WaitRequirementsBase
{
    public int[] slots = [];

    protected override bool CheckRequirementIsComplete() => Array.TrueForAll(slots, Containers.Get<RuntimePawnshopScriptable>().Data.IsEmptySlot);
}

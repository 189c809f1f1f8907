namespace Vantor.Tutorial.Requirements;

/// <summary>Fulfilled when the given slots of the pawnshop are empty.</summary>
public class WaitRequirementPawnshop : WaitRequirementsBase
{
    public int[] slots = [];

    protected override bool CheckRequirementIsComplete() => Array.TrueForAll(slots, DataContainers.Get<RuntimePawnshopScriptable>().Data.IsEmptySlot);
}

namespace Vantor;

/// <summary>Makes the pawnshop in the city look busy while an item is for sale there.</summary>
public class PawnshopActivityWorkingComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimePawnshopScriptable> runtimePawnshop = new();

    public override bool CheckActivity()
    {
        var slots = runtimePawnshop.Get(ignoreError: true)?.Data.playerPawnshop?.pawnshopSlots ?? [];
        return Array.Exists(slots, static slot => HelperCore.HasItem(slot.item));
    }
}

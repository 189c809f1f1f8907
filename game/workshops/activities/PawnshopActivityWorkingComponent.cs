namespace Vantor;

/// <summary>The rule that applies while an item is for sale in the pawnshop.</summary>
public class PawnshopActivityWorkingComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimePawnshopScriptable> runtimePawnshop = new();

    public override bool CheckActivity() =>
        runtimePawnshop.Get(ignoreError: true)?.Data.playerPawnshop?.pawnshopSlots is { } slots
        && Array.Exists(slots, static slot => HelperCore.HasItem(slot.item));
}

namespace Vantor;

/// <summary>Makes the pawnshop in the city look idle.
/// This class doesn't check whether items are for sale, so <see cref="PawnshopActivityWorkingComponent"/> must be checked first.</summary>
public class PawnshopActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimePawnshopScriptable> runtimePawnshop = new();

    public override bool CheckActivity() => runtimePawnshop.Get(ignoreError: true)?.Data.playerPawnshop?.pawnshopSlots is not null;
}

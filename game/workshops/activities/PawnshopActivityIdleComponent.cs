namespace Vantor;

/// <summary>
/// Makes the pawnshop in the city look idle. Must be checked after <see cref="PawnshopActivityWorkingComponent"/>, because it doesn't check whether items are
/// for sale.
/// </summary>
public class PawnshopActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimePawnshopScriptable> runtimePawnshop = new();

    public override bool CheckActivity() => runtimePawnshop.Get(ignoreError: true)?.Data.playerPawnshop?.pawnshopSlots is not null;
}

namespace Vantor;

/// <summary>
/// The rule that applies while the pawnshop is open.
/// It is checked after <see cref="PawnshopActivityWorkingComponent"/>, so it means that nothing is for sale.
/// </summary>
public class PawnshopActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimePawnshopScriptable> runtimePawnshop = new();

    public override bool CheckActivity() => runtimePawnshop.Get(ignoreError: true)?.Data.playerPawnshop?.pawnshopSlots is not null;
}

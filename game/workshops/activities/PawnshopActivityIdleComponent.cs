namespace Vantor;

/// <summary>
/// The rule for the idle pawnshop. It is checked after <see cref="PawnshopActivityWorkingComponent"/>,
/// so it only has to check whether the player has a pawnshop.
/// </summary>
public class PawnshopActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimePawnshopScriptable> runtimePawnshop = new();

    public override bool CheckActivity() => runtimePawnshop.Get(ignoreError: true)?.Data.playerPawnshop?.pawnshopSlots is not null;
}

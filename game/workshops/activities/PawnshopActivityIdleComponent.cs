namespace Vantor;

/// <summary>
/// The rule for the idle pawnshop. <see cref="PawnshopActivityWorkingComponent"/> is checked first and applies while items are for sale,
/// so this rule only checks whether the player has a pawnshop.
/// </summary>
public class PawnshopActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimePawnshopScriptable> runtimePawnshop = new();

    public override bool CheckActivity() => runtimePawnshop.Get(ignoreError: true)?.Data.playerPawnshop?.pawnshopSlots is not null;
}

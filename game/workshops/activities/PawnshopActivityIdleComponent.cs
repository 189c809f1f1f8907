namespace Vantor;

/// <summary>The pawnshop is open; asked after <see cref="PawnshopActivityWorkingComponent"/>, this means that it sells nothing.</summary>
public class PawnshopActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimePawnshopScriptable> runtimePawnshop = new();

    public override bool CheckActivity() => runtimePawnshop.Get(ignoreError: true)?.Data.playerPawnshop?.pawnshopSlots is not null;
}

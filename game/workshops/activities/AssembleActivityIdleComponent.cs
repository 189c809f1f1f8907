namespace Vantor;

/// <summary>The rule for an idle vehicle hall. It applies while no vehicle is being assembled.</summary>
public class AssembleActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimeAssembleScriptable> runtimeAssemble = new();

    public override bool CheckActivity() => runtimeAssemble.Get(ignoreError: true) is { } workshop && workshop.Data is not { slots: not null, IsEmpty: false };
}

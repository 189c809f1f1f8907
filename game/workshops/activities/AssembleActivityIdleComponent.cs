namespace Vantor;

/// <summary>Makes a vehicle hall in the city look idle while there is no vehicle and no vehicle frame in it.</summary>
public class AssembleActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimeAssembleScriptable> runtimeAssemble = new();

    public override bool CheckActivity() => runtimeAssemble.Get(ignoreError: true) is { } workshop && workshop.Data is not { slots: not null, IsEmpty: false };
}

namespace Vantor;

/// <summary>Makes a vehicle hall in the city look idle while there is no vehicle and no vehicle frame in it.</summary>
public class AssembleActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimeAssembleScriptable> runtimeAssemble = new();

    public override bool CheckActivity()
    {
        if (runtimeAssemble.Get(ignoreError: true) is not { } hall)
            return false;

        // the hall also looks idle until its data has been loaded
        return hall.Data.slots is null || hall.Data.IsEmpty;
    }
}

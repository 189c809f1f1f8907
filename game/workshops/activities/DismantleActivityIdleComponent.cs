namespace Vantor;

/// <summary>Makes the scrapyard in the city look idle while nothing is being dismantled or waiting to be collected there.</summary>
public class DismantleActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimeDismantleScriptable> runtimeDismantle = new();

    public override bool CheckActivity() => runtimeDismantle.Get(ignoreError: true) is { } scrapyard
        && scrapyard.Data.playerDismantle is not ({ itemDismantle.IsEmpty: false } or { frameDismantle.IsEmpty: false });
}

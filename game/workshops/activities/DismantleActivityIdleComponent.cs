namespace Vantor;

/// <summary>The rule that applies while nothing is being dismantled, neither an item nor a frame.</summary>
public class DismantleActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimeDismantleScriptable> runtimeDismantle = new();

    public override bool CheckActivity() => runtimeDismantle.Get(ignoreError: true) is { } scrapyard
        && scrapyard.Data.playerDismantle is not ({ itemDismantle.IsEmpty: false } or { frameDismantle.IsEmpty: false });
}

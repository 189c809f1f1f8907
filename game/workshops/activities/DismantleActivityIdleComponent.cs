namespace Vantor;

/// <summary>Makes the scrapyard in the city look idle while nothing is being dismantled or waiting to be collected there.</summary>
public class DismantleActivityIdleComponent : BaseBuildingActivityComponent
{
    public AddressableScriptableReference<RuntimeDismantleScriptable> runtimeDismantle = new();

    public override bool CheckActivity()
    {
        if (runtimeDismantle.Get(ignoreError: true) is not { } scrapyard)
            return false;

        // presses dismantle items, and a crane dismantles vehicle frames
        var presses = scrapyard.Data.playerDismantle?.itemDismantle;
        var crane = scrapyard.Data.playerDismantle?.frameDismantle;
        var isInUse = presses is { IsEmpty: false } || crane is { IsEmpty: false };
        return !isInUse;
    }
}

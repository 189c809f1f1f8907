namespace Vantor;

/// <summary>Points at the materials that the first press has produced.</summary>
public class DismantleTip : PointingTip
{
    readonly Listeners listeners = new();

    public DismantleBuildingMenu dismantleItemMenu = null!;

    DismantleMaterialRewardComponent? Reward => dismantleItemMenu.Machines is [var first, ..]
        ? Array.Find(first.dismantleMaterialRewardComponents, static reward => reward.Object.ActiveInHierarchy) : null;

    /// <summary>Returns true if there are materials to collect, and space for them.</summary>
    public override bool CheckActiveTip() => Reward is not null && DataContainers.Get<RuntimePlayerWalletScriptable>().Data.GetAmountEmptySpaceMaterials() > 0;

    protected override void OnEnabled() => listeners.Add<OnWebRequestCompleted>(request =>
    {
        if (request.endpoint == EndpointType.GetDismantleCollectItem)
            PointAtReward();
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);
        PointAtReward();
    }

    void PointAtReward()
    {
        RemoveEffects();
        if (enable && CheckActiveTip())
            ShowEffects(GloveFactory.AllowOnlyTapOn(Reward!.collectBt.Object));
    }

    public static void Build(DismantleBuildingMenu menu, SceneObject page)
    {
        var place = page.Child("tip");
        var tip = place.Add<DismantleTip>(one => one.dismantleItemMenu = menu);
        place.Add<TipsNotificationTriggerComponent>(trigger => (trigger.checkOnUpdate, trigger.tipComponents) = (true, [tip]));
    }
}

namespace Vantor;

/// <summary>Points at the materials that the player can collect from the first machine in the scrapyard.</summary>
public class DismantleTip : PointingTip
{
    readonly Listeners listeners = new();

    public DismantleBuildingMenu dismantleItemMenu = null!;

    /// <summary>The button for the next material in the first machine; null if there is nothing to collect.</summary>
    DismantleMaterialRewardComponent? CollectableMaterial
    {
        get
        {
            var materialButtons = dismantleItemMenu.Machines.Count > 0 ? dismantleItemMenu.Machines[0].dismantleMaterialRewardComponents : [];
            return Array.Find(materialButtons, static button => button.Object.IsActiveInHierarchy);
        }
    }

    /// <summary>Returns true if there are materials to collect and the storage has space for them.</summary>
    public override bool CheckActiveTip() =>
        CollectableMaterial is not null && GameData.Wallet.GetAmountEmptySpaceMaterials() > 0;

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
        StopPointing();
        if (enable && CheckActiveTip())
            PointAt(PointingHandFactory.CreateHandSettingsBlockingOtherTaps(CollectableMaterial!.collectBt.Object));
    }

    /// <summary>Adds the tip to the scrapyard's page, with a component that checks regularly whether the tip must be shown.</summary>
    public static void Build(DismantleBuildingMenu menu, SceneObject page)
    {
        var tipObject = page.AddChild("tip");
        var tip = tipObject.Add<DismantleTip>(component => component.dismantleItemMenu = menu);
        tipObject.Add<TipsNotificationTriggerComponent>(trigger =>
        {
            trigger.checkOnUpdate = true;
            trigger.tipComponents = [tip];
        });
    }
}

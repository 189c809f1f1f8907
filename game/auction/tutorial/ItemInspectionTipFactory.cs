namespace Vantor;

/// <summary>The tip that tells the player how to look around a storage unit. It disappears when the player moves the camera or taps an item.</summary>
public class InspectItemsAndMoveCameraTip : TipComponent
{
    public SceneObject content = null!;

    static AuctionInspectItemsTip Settings => GameData.TutorialSettings.tutorialTips.inspectItemsTip;

    public override bool CheckActiveTip() =>
        Settings.enable && !HelperCore.HasTutorial() && GameData.PlayerStatus.level <= Settings.level;

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);
        content.SetActive(enable);
        if (!enable)
            return;

        StopAllRoutines();
        StartRoutine(HideWhenDone());
    }

    IEnumerator HideWhenDone()
    {
        var moved = new WaitForEvent<OnCameraMove>();
        var clicked = new WaitForEvent<OnAuctionItemClicked>();
        try
        {
            while (moved.keepWaiting && clicked.keepWaiting)
                yield return null;
        }
        finally
        {
            moved.Cancel();
            clicked.Cancel();
        }

        SetActiveTip(false);
    }
}

/// <summary>The tip that points at several items of a storage unit, one after another.</summary>
public class InspectItemsTip : PointingTip
{
    public int amountItems = 3;
    public bool removeInspectedItems = true;

    static GameplayUnitModel? Unit =>
        GameData.Gameplay is { auctionUnitModels.Count: > 0 } gameplay ? gameplay.GetCurrentUnit() : null;

    public override bool CheckActiveTip() => Unit is { itemViews.IsReady: true };

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);
        StopAllRoutines();
        RemoveTargetEffects();
        if (enable && Object.IsActiveInHierarchy)
            StartRoutine(PointAtItems());
    }

    IEnumerator PointAtItems()
    {
        var views = Unit!.GetItemViews().Where(static view => view is { box: null, startedCollecting: false, itemData: { isTrash: false } })
            .OrderByDescending(static view => view.ftueItem)
            .ThenBy(static view => MathF.Abs(view.Object.LocalPosition.X) + view.Object.Position.Z).ToList();
        for (var index = 0; index < amountItems; index++)
        {
            views.RemoveAll(view => view.IsDestroyed || removeInspectedItems && view.alreadyInspected);
            if (index >= views.Count)
                yield break;
            var glove = PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = views[index].Object });
            glove.includeChildrens = true;
            glove.hasTrigger = true;
            glove.triggersSettings = [new ItemClickTriggerSettings
            {
                itemTargetType = ItemTargetType.LOCAL_ITEM,
                itemsConfigIdList = [views[index].itemData!.itemConfigId],
                onlyClickThisItems = false,
            }];
            ShowTargetEffects(glove);
            while (HasVisibleEffects)
                yield return null;
        }
    }
}

static class ItemInspectionTipFactory
{
    const float IdleSeconds = 4;

    /// <summary>
    /// Adds two tips for inspecting items: a text that appears immediately, and a pointing hand that appears if the player then does nothing for some seconds.
    /// </summary>
    public static void AddTips(SceneObject page, SceneObject tipTextLabel)
    {
        var textTip = page.AddChild("first tip").Add<InspectItemsAndMoveCameraTip>(tip => tip.content = tipTextLabel);
        tipTextLabel.SetActive(false);
        Trigger(textTip.Object, textTip).checkOnEnable = true;
        var pointingTip = tipTextLabel.AddChild("finds").Add<InspectItemsTip>();
        Trigger(pointingTip.Object, pointingTip).checkIdleTime = true;

        static TipsNotificationTriggerComponent Trigger(SceneObject owner, TipComponent tip) =>
            owner.Add<TipsNotificationTriggerComponent>(trigger => (trigger.idleTimeSeconds, trigger.tipComponents) = (IdleSeconds, [tip]));
    }
}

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

    /// <summary>Hides the tip when the player moves the camera or taps an item.</summary>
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

    public override bool CheckActiveTip() =>
        GameData.Gameplay.auctionUnitModels.Count > 0 && GameData.Gameplay.GetCurrentUnit().itemViews.IsReady;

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
        var itemViews = FindInterestingItems();
        for (var index = 0; index < amountItems; index++)
        {
            itemViews.RemoveAll(view => view.IsDestroyed || (removeInspectedItems && view.alreadyInspected));
            if (index >= itemViews.Count)
                yield break;

            ShowTargetEffects(CreateHand(itemViews[index]));
            while (HasVisibleEffects)
                yield return null;
        }
    }

    /// <summary>
    /// Returns the visible items that aren't trash. Items that are marked for tutorials come first, and then those in the front and in the middle.
    /// </summary>
    static List<ItemView> FindInterestingItems() =>
        [.. GameData.Gameplay.GetCurrentUnit().GetItemViews()
            .Where(static view => view is { box: null, startedCollecting: false, itemData: { isTrash: false } })
            .OrderByDescending(static view => view.ftueItem)
            .ThenBy(static view => MathF.Abs(view.Object.LocalPosition.X) + view.Object.Position.Z)];

    /// <summary>Creates the hand that points at an item until the player taps this item.</summary>
    static TargetObjectSettingsData CreateHand(ItemView itemView)
    {
        var hand = PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = itemView.Object });
        hand.includeChildrens = true;
        hand.hasTrigger = true;
        hand.triggersSettings = [new ItemClickTriggerSettings
        {
            itemTargetType = ItemTargetType.LOCAL_ITEM,
            itemsConfigIdList = [itemView.itemData!.itemConfigId],

            // the player can also tap other items meanwhile, but the hand stays
            onlyClickThisItems = false,
        }];
        return hand;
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
        AddTrigger(textTip).checkOnEnable = true;

        var pointingTip = tipTextLabel.AddChild("finds").Add<InspectItemsTip>();
        AddTrigger(pointingTip).checkIdleTime = true;
    }

    /// <summary>Adds the component that shows a tip. The caller chooses the moment at which it does so.</summary>
    static TipsNotificationTriggerComponent AddTrigger(TipComponent tip) => tip.Object.Add<TipsNotificationTriggerComponent>(trigger =>
    {
        trigger.idleTimeSeconds = IdleSeconds;
        trigger.tipComponents = [tip];
    });
}

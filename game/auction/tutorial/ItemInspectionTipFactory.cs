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

        // the tip may already be visible, and waiting for its end
        StopAllRoutines();
        StartRoutine(HideWhenDone());
    }

    /// <summary>Hides the tip when the player moves the camera or taps an item.</summary>
    IEnumerator HideWhenDone()
    {
        var cameraMovement = new WaitForEvent<OnCameraMove>();
        var itemTap = new WaitForEvent<OnAuctionItemClicked>();
        try
        {
            while (cameraMovement.keepWaiting && itemTap.keepWaiting)
                yield return null;
        }
        finally
        {
            // the other event won't be awaited any more
            cameraMovement.Cancel();
            itemTap.Cancel();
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
        StopPointing();
        if (enable && Object.IsActiveInHierarchy)
            StartRoutine(PointAtItems());
    }

    /// <summary>
    /// Points at several items, one after another. The next hand appears when the player has tapped the current item. It skips one item, because the tapped one
    /// has left the list.
    /// </summary>
    IEnumerator PointAtItems()
    {
        var remainingItems = FindInterestingItems();
        for (var index = 0; index < amountItems; index++)
        {
            remainingItems.RemoveAll(view => view.IsDestroyed || (removeInspectedItems && view.alreadyInspected));
            if (index >= remainingItems.Count)
                yield break;

            PointAt(CreateHand(remainingItems[index]));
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

    /// <summary>Creates the hand that points at an item until the player taps this item. It stays if the player taps another item.</summary>
    static TargetObjectSettingsData CreateHand(ItemView itemView)
    {
        var tapOnItem = new ItemClickTriggerSettings
        {
            itemTargetType = ItemTargetType.LOCAL_ITEM,
            itemsConfigIdList = [itemView.itemData!.itemConfigId],
            onlyClickThisItems = false,
        };

        var hand = PointingHandFactory.CreatePointingHandSettings(new LocalTarget { target = itemView.Object });
        hand.includeChildrens = true;
        hand.hasTrigger = true;
        hand.triggersSettings = [tapOnItem];
        return hand;
    }
}

static class ItemInspectionTipFactory
{
    const float IdleSeconds = 4;

    /// <summary>
    /// Adds two tips for inspecting items: a text that appears immediately, and a pointing hand that appears if the player then does nothing for some seconds.
    /// </summary>
    /// <param name="text">The object with the text of the first tip.</param>
    public static void AddTips(SceneObject page, SceneObject text)
    {
        AddTextTip(page, text);
        AddPointingTip(text);
    }

    static void AddTextTip(SceneObject page, SceneObject text)
    {
        var tip = page.AddChild("first tip").Add<InspectItemsAndMoveCameraTip>(tip => tip.content = text);
        text.SetActive(false);
        AddTrigger(tip).checkOnEnable = true;
    }

    /// <summary>Adds the tip with the pointing hand. Its object belongs to the text, so that it only works while the text is visible.</summary>
    static void AddPointingTip(SceneObject text)
    {
        var tip = text.AddChild("pointing tip").Add<InspectItemsTip>();
        AddTrigger(tip).checkIdleTime = true;
    }

    /// <summary>Adds the component that shows a tip. The caller chooses the moment at which it does so.</summary>
    static TipsNotificationTriggerComponent AddTrigger(TipComponent tip) => tip.Object.Add<TipsNotificationTriggerComponent>(trigger =>
    {
        trigger.idleTimeSeconds = IdleSeconds;
        trigger.tipComponents = [tip];
    });
}

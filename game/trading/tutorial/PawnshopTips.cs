namespace Vantor;

/// <summary>Points to the pawnshop if the player can pay for its repair, or if the player has items to sell but none on sale.</summary>
public class PawnshopTip : TipComponent
{
    static BuildingView? PawnshopView => GameData.City.GetBuildingViewByType(BuildingType.PAWNSHOP);

    public override bool CheckActiveTip()
    {
        var pawnshop = PawnshopView;
        if (pawnshop?.GetBuildingStatus() == BuildingStatus.BROKEN)
            return GameData.Wallet.CheckCosts(pawnshop.GetInitialCosts());
        return ItemsSafeToSellFinder.PlayerHasItemsSafeToSell && !GameData.Pawnshop.HasItemsOnSale();
    }

    sealed class PawnshopTipDefinition : ICityTipDefinition
    {
        public int TipOrder => 0;

        public TipComponent CreateTip(SceneObject owner) => owner.Add<PawnshopTip>(tip => tip.enableTipFeedbacks = owner.AddPointingHand(FindPawnshopModel));

        static SceneObject? FindPawnshopModel() => PawnshopView?.modelComponent.NullIfDestroyed()?.buildingModel;
    }
}

/// <summary>Points to the exit if there is nothing left to do in the pawnshop.</summary>
public class PawnshopCloseTip : TipComponent
{
    /// <summary>Seconds for which there must be nothing left to do before the tip appears.</summary>
    public float delayActive = 5;

    /// <summary>Waits before the tip appears; null if the tip is hidden.</summary>
    Routine? delayedStart;

    /// <summary>Returns true if no buyer is waiting, and the player has no empty slot on the counter or no item that is safe to sell.</summary>
    public override bool CheckActiveTip()
    {
        var canSellItem = ItemsSafeToSellFinder.PlayerHasItemsSafeToSell && GameData.Pawnshop.HasEmptySlot();
        return !canSellItem && !GameData.Pawnshop.HasBuyer();
    }

    /// <summary>Shows the tip after a delay, or hides it at once.</summary>
    public override void SetActiveTip(bool enable)
    {
        // the tip may still be waiting to appear
        delayedStart?.Stop();
        delayedStart = null;
        if (enable)
            delayedStart = StartRoutine(ShowAfterDelay());
        else
            base.SetActiveTip(enable: false);
    }

    IEnumerator ShowAfterDelay()
    {
        yield return new WaitSeconds(delayActive);
        base.SetActiveTip(enable: true);
    }

    protected override void OnDestroyed() => delayedStart?.Stop();
}

/// <summary>Shows the player how to drag an item to an empty slot on the counter.</summary>
public class PawnshopSlotsTip : PointingTip
{
    /// <summary>Seconds that the player has for the next step before the tip appears.</summary>
    const float DelaySeconds = 6;

    public PawnshopBuildingMenu pawnshopBuildingMenu = null!;

    /// <summary>The part of the pawnshop's page in which the effects are shown.</summary>
    public AnchoredRect contentEffects = null!;

    /// <summary>The slot to which the hand drags an item.</summary>
    SlotPawnshop? destination;

    protected override bool AppearsAtOnce => false;

    /// <summary>Returns true if the player can put an item on the counter, and no buyer is waiting for the player's answer.</summary>
    public override bool CheckActiveTip() => GameData.Pawnshop.HasEmptySlot() && !GameData.Pawnshop.HasBuyer()
        && pawnshopBuildingMenu.GetSlots().Count > 0 && ItemsSafeToSellFinder.PlayerHasItemsSafeToSell;

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);

        // the hand may still point to slots that are no longer empty
        StopPointing();
        if (!enable)
            return;

        var emptySlots = pawnshopBuildingMenu.GetSlots().FindAll(static slot => GameData.Pawnshop.IsEmptySlot(slot.GetSlotNumber()));
        destination = emptySlots.FirstOrDefault();
        PointAt(CreateTargets(emptySlots));
    }

    /// <summary>Removes the hand as soon as the player has put an item into the slot to which the hand drags.</summary>
    protected override void OnStep()
    {
        if (destination?.IsOccupied() == true)
            StopPointing();
    }

    /// <summary>Returns the targets of the hand: an item that the player can sell, and the empty slots. The hand drags the item to the first slot.</summary>
    TargetObjectSettingsData[] CreateTargets(List<SlotPawnshop> emptySlots)
    {
        // the hand finds its destination by the index in the returned array, where the item is at index 0
        const int firstSlotIndex = 1;
        var dragToFirstSlot = new HandEffectSettings { handEffectType = HandEffectType.DRAG, indexTargetObject = firstSlotIndex };
        PlaySoundWhenHandAppears(dragToFirstSlot);

        var item = new InventoryTarget { forceOpenInventory = true, closeWhenFindSlot = false, itemFilter = ItemsSafeToSellFinder.IsSafeToSell };
        return [CreateTarget(item, dragToFirstSlot), .. emptySlots.Select(slot => CreateTarget(new LocalTarget { target = slot.Object }))];
    }

    /// <summary>Lets the tip's sound be played when the hand appears for the first time.</summary>
    void PlaySoundWhenHandAppears(HandEffectSettings hand)
    {
        hand.OnInitializeEffectEvent += OnHandAppeared;

        void OnHandAppeared()
        {
            // the hand can appear again, for example after a popup
            hand.OnInitializeEffectEvent -= OnHandAppeared;
            PlaySound();
        }
    }

    /// <summary>Creates the settings for one of the objects at which the tip points, with the effects that are shown there after a delay.</summary>
    TargetObjectSettingsData CreateTarget(TargetObject target, params EffectSettingsBase[] effects)
    {
        var settings = new TargetObjectSettingsData
        {
            target = target,
            effectSettings = effects,
            delayEnter = DelaySeconds,

            // the player can use the page while the tip searches for the target
            setLoadingReference = false,
        };
        settings.SetEffectParent(contentEffects);
        return settings;
    }
}

/// <summary>Updates the pawnshop's tips whenever the slots on the counter change.</summary>
public class PawnshopTipNotificationTriggerComponent : TipsNotificationTriggerComponent
{
    public PawnshopBuildingMenu pawnshopBuildingMenu = null!;

    protected override void OnStarted() => UpdateNotificationState();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        pawnshopBuildingMenu.OnUpdateSlots += UpdateNotificationState;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        pawnshopBuildingMenu.OnUpdateSlots -= UpdateNotificationState;
    }

    /// <summary>Adds the pawnshop's two tips to its page: to put an item on the counter, and to leave the building.</summary>
    public static void Build(PawnshopBuildingMenu menu, SceneObject page)
    {
        var root = page.AddChild("tips").FillParent();
        var slotsTip = root.AddChild("slots").Add<PawnshopSlotsTip>(tip =>
        {
            tip.pawnshopBuildingMenu = menu;
            tip.contentEffects = root.Rect!;
        });

        // a hand points to the button with which the player leaves
        var closeTip = root.AddChild("close")
            .Add<PawnshopCloseTip>(static tip => tip.enableTipFeedbacks = tip.Object.AddPointingHand(IdleTip.FindLeaveBuildingButton));

        root.Add<PawnshopTipNotificationTriggerComponent>(trigger =>
        {
            trigger.pawnshopBuildingMenu = menu;
            trigger.tipComponents = [slotsTip, closeTip];
        });
    }
}

namespace Vantor;

/// <summary>Points to the pawnshop if the player can pay for its repair, or if the player has items to sell but none on sale.</summary>
public class PawnshopTip : TipComponent
{
    static BuildingView? PawnshopView => GameData.City.GetBuildingViewByType(BuildingType.PAWNSHOP);

    public override bool CheckActiveTip() => PawnshopView is { } shop && shop.GetBuildingStatus() == BuildingStatus.BROKEN
        ? GameData.Wallet.CheckCosts(shop.GetInitialCosts())
        : ItemsSafeToSellFinder.PlayerHasItemsSafeToSell && !GameData.Pawnshop.HasItemsOnSale();

    sealed class PawnshopTipDefinition : ICityTipDefinition
    {
        public int TipOrder => 0;

        public TipComponent CreateTip(SceneObject owner) =>
            owner.Add<PawnshopTip>(tip => tip.enableTipFeedbacks =
                owner.AddPointingHand(static () => PawnshopView?.modelComponent.NullIfDestroyed()?.buildingModel));
    }
}

/// <summary>Points to the exit if there is nothing left to do in the pawnshop.</summary>
public class PawnshopCloseTip : TipComponent
{
    public float delayActive = 5;

    Routine? delay;

    static PawnShopSlotData[] Slots => GameData.Pawnshop.playerPawnshop?.pawnshopSlots ?? [];

    /// <summary>Returns true if no buyer is waiting, and the player has no empty slot on the counter or no item that is safe to sell.</summary>
    public override bool CheckActiveTip() => !Array.Exists(Slots, static slot => slot.offer is { HasBuyer: true })
        && (!ItemsSafeToSellFinder.PlayerHasItemsSafeToSell || Array.TrueForAll(Slots, static slot => slot.HasItem));

    public override void SetActiveTip(bool enable)
    {
        delay?.Stop();
        delay = null;
        if (enable)
            delay = StartRoutine(ShowAfterDelay());
        else
            base.SetActiveTip(false);
    }

    IEnumerator ShowAfterDelay()
    {
        yield return new WaitSeconds(delayActive);
        base.SetActiveTip(true);
    }

    protected override void OnDestroyed() => delay?.Stop();
}

/// <summary>Shows the player how to drag an item to an empty slot on the counter.</summary>
public class PawnshopSlotsTip : PointingTip
{
    /// <summary>Seconds that the player has for the next step before the tip appears.</summary>
    const float DelaySeconds = 6;

    public PawnshopBuildingMenu pawnshopBuildingMenu = null!;
    public AnchoredRect contentEffects = null!;

    static PawnShopSlotData[] Slots => GameData.Pawnshop.playerPawnshop?.pawnshopSlots ?? [];

    public override bool CheckActiveTip() =>
        Array.Exists(Slots, static slot => !slot.HasItem) && pawnshopBuildingMenu.GetSlots().Count > 0 && ItemsSafeToSellFinder.PlayerHasItemsSafeToSell;

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);
        RemoveTargetEffects();
        if (enable)
            ShowTargetEffects(
                [CreateTarget(new InventoryTarget { forceOpenInventory = true, itemFilter = ItemsSafeToSellFinder.IsSafeToSell }, new HandEffectSettings
                {
                    handEffectType = HandEffectType.DRAG,
                    indexTargetObject = 1,
                }),
                    .. pawnshopBuildingMenu.GetSlots()
                        .Where(static slot => Array.Exists(Slots, slotData => slotData.slotNumber == slot.GetSlotNumber() && !slotData.HasItem))
                        .Select(slot => CreateTarget(new LocalTarget { target = slot.Object }))]);
    }

    TargetObjectSettingsData CreateTarget(TargetObject target, params EffectSettingsBase[] effects) => new()
    {
        target = target,
        effectSettings = effects,
        overrideContent = true,
        contentType = ContentType.LOCAL,
        content = contentEffects,
        setLoadingReference = false,
        delayEnter = DelaySeconds,
    };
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

    public static void Build(PawnshopBuildingMenu menu, SceneObject page)
    {
        var root = page.AddChild("tips").FillParent();
        var slots = root.AddChild("slots").Add<PawnshopSlotsTip>(tip => (tip.pawnshopBuildingMenu, tip.contentEffects) = (menu, root.Rect!));
        var close = root.AddChild("close")
            .Add<PawnshopCloseTip>(static tip => tip.enableTipFeedbacks = tip.Object.AddPointingHand(IdleTip.FindLeaveBuildingButton));
        root.Add<PawnshopTipNotificationTriggerComponent>(trigger => (trigger.pawnshopBuildingMenu, trigger.tipComponents) = (menu, [slots, close]));
    }
}

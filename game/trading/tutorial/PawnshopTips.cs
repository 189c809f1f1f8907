namespace Vantor;

/// <summary>The ruined shop can be paid for; or finds lie in the storage that can be spared, and nothing on the counter.</summary>
public class PawnshopTip : TipComponent
{
    static BuildingView? Shop => Containers.Get<RuntimeCityReferencesScriptable>().Data.GetBuildingViewByType(BuildingType.PAWNSHOP);

    public override bool CheckActiveTip() => Shop is { } shop && shop.GetBuildingStatus() == BuildingStatus.BROKEN
        ? Containers.Get<RuntimePlayerWalletScriptable>().Data.CheckCosts(shop.GetInitialCosts())
        : SpareFinds.AreThere && !Containers.Get<RuntimePawnshopScriptable>().Data.HasItemsOnSale();

    sealed class InTown : ICityTip
    {
        public int Order => 0;

        public TipComponent Build(SceneObject owner) => owner.Add<PawnshopTip>(tip => tip.enableTipFeedbacks = owner.GloveOn(static () => Shop?.modelComponent.OrNone()?.buildingModel));
    }
}

/// <summary>Nothing is left to do in the shop.</summary>
public class PawnshopCloseTip : TipComponent
{
    public float delayActive = 5;

    Routine? delay;

    static PawnShopSlotData[] Slots => Containers.Get<RuntimePawnshopScriptable>().Data.playerPawnshop?.pawnshopSlots ?? [];

    /// <summary>Nobody leaves while somebody stands at the counter.</summary>
    public override bool CheckActiveTip() => !Array.Exists(Slots, static slot => slot.offer is { IsOnTable: true })
        && (!SpareFinds.AreThere || Array.TrueForAll(Slots, static slot => slot.HasItem));

    public override void SetActiveTip(bool enable)
    {
        delay?.Stop();
        delay = null;
        if (enable)
            delay = StartRoutine(Show());
        else
            base.SetActiveTip(false);
    }

    IEnumerator Show()
    {
        yield return new WaitSeconds(delayActive);
        base.SetActiveTip(true);
    }

    protected override void OnDestroyed() => delay?.Stop();
}

/// <summary>The glove carries a find to a free place.</summary>
public class PawnshopSlotsTip : PointingTip
{
    /// <summary>Who knows what he wants isn't disturbed.</summary>
    const float Patience = 6;

    public PawnshopBuildingMenu pawnshopBuildingMenu = null!;
    public Rect contentEffects = null!;

    static PawnShopSlotData[] Slots => Containers.Get<RuntimePawnshopScriptable>().Data.playerPawnshop?.pawnshopSlots ?? [];

    public override bool CheckActiveTip() => Array.Exists(Slots, static slot => !slot.HasItem) && pawnshopBuildingMenu.GetSlots().Count > 0 && SpareFinds.AreThere;

    public override void SetActiveTip(bool enable)
    {
        base.SetActiveTip(enable);
        Release();
        if (enable)
            Point([Entry(new InventoryTarget { forceOpenInventory = true, fits = SpareFinds.IsSpare }, new HandEffectSettings { handEffectType = HandEffectType.DRAG, indexTargetObject = 1 }),
                .. pawnshopBuildingMenu.GetSlots().Where(static slot => Array.Exists(Slots, one => one.slotNumber == slot.GetSlotNumber() && !one.HasItem)).Select(slot => Entry(new LocalTarget { target = slot.Object }))]);
    }

    TargetObjectSettingsData Entry(TargetObject target, params EffectSettingsBase[] effects) => new()
    {
        target = target,
        effectSettings = effects,
        overrideContent = true,
        contentType = ContentType.LOCAL,
        content = contentEffects,
        setLoadingReference = false,
        delayEnter = Patience,
    };
}

/// <summary>The tips in the shop follow what lies on its counter.</summary>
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
        var place = page.Child("tips").Filling();
        var slots = place.Child("slots").Add<PawnshopSlotsTip>(tip => (tip.pawnshopBuildingMenu, tip.contentEffects) = (menu, place.Rect!));
        var close = place.Child("close").Add<PawnshopCloseTip>(static tip => tip.enableTipFeedbacks = tip.Object.GloveOn(WayOnTip.FindDoor));
        place.Add<PawnshopTipNotificationTriggerComponent>(trigger => (trigger.pawnshopBuildingMenu, trigger.tipComponents) = (menu, [slots, close]));
    }
}

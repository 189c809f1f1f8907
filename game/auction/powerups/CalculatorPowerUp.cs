namespace Vantor;

/// <summary>The power-up that estimates the total value of the items in a storage unit, while a band of light moves through it.</summary>
public class CalculatorPowerUp : AuctionPowerUpBase
{
    const float ScanSeconds = 3.2f;

    /// <summary>How long the band of light stays in the scene after its animation has ended.</summary>
    const int ReturnSeconds = 3;

    public AddressableScriptableReference<SettingsClassicAuctionGameplayScriptable> settingsGameplay = new();
    public PooledTemplate<ScanFXAnimator> inspectAnimationPrefab = ScanFXAnimator.Template;

    /// <summary>True if the auction can't continue until the player has read the estimated value.</summary>
    bool mustWaitForPlayer;

    public override string PowerUpType => "calculator";

    public override PowerUpCalculator GetConfig() => Configs.calculator;

    protected override TutorialStageType IntroductionTutorial => TutorialStageType.PowerUpCalculator;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        listenersWhileEnabled
            .Add<TriggerAuctionInspect>(_ => ShowForInspection())
            .Add<OnFinishCalculatorAnimation>(_ => mustWaitForPlayer = false);
    }

    /// <summary>Called when the player may examine the items of a storage unit.</summary>
    void ShowForInspection()
    {
        if (ShouldShow())
            Show();
    }

    protected override async Task ApplyPowerUp()
    {
        // the player can also read the value later if it stays visible during the bidding
        var staysVisible = settingsGameplay.Value.Data.inspectConfig.enableDuringAuction;
        mustWaitForPlayer = !staysVisible;

        var unit = Gameplay.GetCurrentUnit();
        ApplyCalculations(unit);
        await RunAnimation(unit);
    }

    /// <summary>Estimates the total value of the storage unit's items, and lets the interface show it.</summary>
    public void ApplyCalculations(GameplayUnitModel unit)
    {
        var totalValue = unit.GetTotalValue(useFullPrice: false);
        var (minValue, maxValue) = HelperCore.GetEstimationRange(totalValue, GetConfig().estimationVariation);
        Send(new OnPowerUpCalculatorUsed(minValue, maxValue));
    }

    /// <summary>Moves the band of light through the storage unit, and waits until the player has read the estimated value.</summary>
    public async Task RunAnimation(GameplayUnitModel unit)
    {
        HelperCore.SetLockAllInputs(true);
        try
        {
            var itemBounds = GetBoundsOfVisibleItems(unit);
            if (itemBounds.Length > 0)
                StartLightBand(unit, itemBounds);

            HelperCore.TriggerAudio(AudioList.AUCTION_INSPECT_ITEM);
            await WaitForAnimation(ScanSeconds);

            while (mustWaitForPlayer && !IsDestroyed)
                await Wait.NextFrame();
        }
        finally
        {
            HelperCore.SetLockAllInputs(false);
        }
    }

    static Box3[] GetBoundsOfVisibleItems(GameplayUnitModel unit) =>
        [.. unit.GetItemViews()
            .Where(static view => !view.IsDestroyed && view.Object.IsActiveInHierarchy)
            .Select(static view => view.GetCollider()).OfType<BoxCollider>()
            .Select(static collider => collider.WorldBounds)];

    /// <summary>Starts the band of light, which moves through the smallest box that contains all items.</summary>
    void StartLightBand(GameplayUnitModel unit, Box3[] itemBounds)
    {
        var scannedArea = itemBounds.Aggregate(static (all, item) => all.Union(item));
        var lightBand = inspectAnimationPrefab.Take(unit.unitView!.Object);
        lightBand.lamp.Enabled = true;
        lightBand.RunAnimation(parent: null, scannedArea, ScanSeconds, extraSpacing: 0);
        CallLater(ScanSeconds + ReturnSeconds, () => ReturnLightBand(lightBand));
    }

    void ReturnLightBand(ScanFXAnimator lightBand)
    {
        // the inspection of single items uses the same band of light, but without the lamp
        lightBand.lamp.Enabled = false;
        inspectAnimationPrefab.Return(lightBand);
    }
}

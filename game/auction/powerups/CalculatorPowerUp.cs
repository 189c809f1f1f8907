namespace Vantor;

/// <summary>The power-up that estimates the total value of the items in a storage unit, while a band of light moves through it.</summary>
public class CalculatorPowerUp : AuctionPowerUpBase
{
    const float ScanSeconds = 3.2f;
    const int ReturnSeconds = 3;

    public AddressableScriptableReference<SettingsClassicAuctionGameplayScriptable> settingsGameplay = new();
    public PooledTemplate<ScanFXAnimator> inspectAnimationPrefab = ScanFXAnimator.Template;

    /// <summary>True once the player has read the estimated value.</summary>
    bool isResultRead;

    public override string PowerUpType => "calculator";

    public override PowerUpCalculator GetConfig() => Configs.calculator;

    protected override TutorialStageType IntroductionTutorial => TutorialStageType.PowerUpCalculator;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        listenersWhileEnabled
            .Add<TriggerAuctionInspect>(_ =>
            {
                if (ShouldShow())
                    Show();
            })
            .Add<OnFinishCalculatorAnimation>(_ => isResultRead = true);
    }

    protected override async Task ApplyPowerUp()
    {
        var unit = Gameplay.GetCurrentUnit();
        // the estimated value counts as read at once if it stays visible during the bidding. Otherwise the auction waits until the player has read it
        isResultRead = settingsGameplay.Value.Data.inspectConfig.enableDuringAuction;
        ApplyCalculations(unit);
        await RunAnimation(unit);
    }

    public void ApplyCalculations(GameplayUnitModel unit)
    {
        var (minValue, maxValue) = HelperCore.GetEstimationRange(unit.GetTotalValue(useFullPrice: false), GetConfig().estimationVariation);
        Send(new OnPowerUpCalculatorUsed(minValue, maxValue));
    }

    public async Task RunAnimation(GameplayUnitModel unit)
    {
        HelperCore.SetLockAllInputs(true);
        try
        {
            var boxes = unit.GetItemViews().Where(static view => !view.IsDestroyed && view.Object.IsActiveInHierarchy)
                .Select(static view => view.GetCollider()).OfType<BoxCollider>().Select(static collider => collider.WorldBounds).ToArray();
            if (boxes.Length > 0)
            {
                var scan = inspectAnimationPrefab.Take(unit.unitView!.Object);
                scan.lamp.Enabled = true;
                scan.RunAnimation(null,
                    boxes.Aggregate(static (all, box) => new(Vector3.Min(all.Min, box.Min), Vector3.Max(all.Max, box.Max))), ScanSeconds, 0);
                CallLater(ScanSeconds + ReturnSeconds, () =>
                {
                    // switches the lamp off, because the inspection of single items uses the same frame of light without it
                    scan.lamp.Enabled = false;
                    inspectAnimationPrefab.Return(scan);
                });
            }

            HelperCore.TriggerAudio(AudioList.AUCTION_INSPECT_ITEM);
            await WaitForAnimation(ScanSeconds);
            while (!isResultRead && !IsDestroyed)
                await Wait.NextFrame();
        }
        finally
        {
            HelperCore.SetLockAllInputs(false);
        }
    }
}

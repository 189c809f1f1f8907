namespace Vantor;

/// <summary>The power-up that shows how much each rival can bid at most, while coins jump out of the rival's pocket.</summary>
public class WalletPowerUp : RepeatedlyOfferedPowerUp
{
    const float StartDelaySeconds = 0.35f, CoinSeconds = 0.3f, CountSeconds = 0.35f, ShownSeconds = 1.6f;

    public UIBidderThumb[] bidderThumbs = [];

    bool alreadyUsedInThisUnit;

    public override string PowerUpType => "wallet";

    public override PowerUpWallet GetConfig() => Configs.wallet;

    protected override TutorialStageType IntroductionTutorial => TutorialStageType.PowerUpWallet;

    protected override (float Min, float Max) AppearanceDelaySeconds => (GetConfig().minSecondsToAppear, GetConfig().maxSecondsToAppear);

    /// <summary>True unless the player has kicked all rivals out of the bidding. The wallet is then of no use.</summary>
    bool HasRivals => Array.Exists(Gameplay.bidderBots, static rival => !rival.kicked);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        listenersWhileEnabled.Add<OnPowerUpFinished>(_ =>
        {
            // the player may have kicked out the last rival with another power-up
            if (!HasRivals)
                Hide();
        });
    }

    protected override void OnUnitOpened()
    {
        alreadyUsedInThisUnit = false;
        base.OnUnitOpened();
    }

    public override bool ShouldShow() => base.ShouldShow() && !alreadyUsedInThisUnit && HasRivals;

    protected override async Task ApplyPowerUp()
    {
        alreadyUsedInThisUnit = true;
        await WaitForAnimation(StartDelaySeconds);
        foreach (var rival in Gameplay.bidderBots)
        {
            if (IsDestroyed)
                return;

            if (!rival.kicked)
                await ShowMoneyOf(rival);
        }

        await WaitForAnimation(ShownSeconds);
    }

    /// <summary>Shakes the coins out of a rival's pocket, and then shows an estimate of how much this rival can bid.</summary>
    async Task ShowMoneyOf(BidderBot rival)
    {
        // the group of power-ups fades out while none of them is shown, and the coins would fade with it
        var groupOfPowerUps = Object.Parent!;
        var auctionScreen = groupOfPowerUps.Parent!;

        var thumb = bidderThumbs[rival.bidderIndex];
        thumb.TriggerAnimation("bid");
        thumb.Shake();
        CoinsFromPocketAnimation.Play(auctionScreen, thumb.Object.Position);
        HelperCore.TriggerAudio(AudioList.AUCTION_COLLECT_ITEM_VAR2);
        await WaitForAnimation(CoinSeconds);

        var (minMoney, maxMoney) = HelperCore.GetEstimationRange(rival.GetMaxBid(), GetConfig().estimationVariation);
        Send(new OnPowerUpWalletUsed(rival.bidderIndex, minMoney, maxMoney));
        await WaitForAnimation(CountSeconds);
    }
}

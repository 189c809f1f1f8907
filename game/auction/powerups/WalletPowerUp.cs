namespace Vantor;

/// <summary>Lets coins hop out of each rival's pocket, and says how far he may go.</summary>
public class WalletPowerUp : RecurringPowerUp
{
    const float Between = 0.25f, ShownSeconds = 2;
    const float HopWidth = 60;

    public UIBidderThumb[] bidderThumbs = [];

    bool alreadyUsedInThisUnit;

    public override string PowerUpType => "wallet";

    public override PowerUpWallet GetConfig() => Configs.wallet;

    protected override (float Least, float Most) Delay => (GetConfig().minSecondsToAppear, GetConfig().maxSecondsToAppear);

    protected override void OnUnitOpened()
    {
        alreadyUsedInThisUnit = false;
        base.OnUnitOpened();
    }

    public override bool ShouldShow() => base.ShouldShow() && !alreadyUsedInThisUnit;

    protected override async Task ApplyPowerUp()
    {
        alreadyUsedInThisUnit = true;
        foreach (var rival in Gameplay.bidderBots)
        {
            var thumb = bidderThumbs[rival.bidderIndex];
            var (least, most) = HelperCore.GetEstimationRange(rival.GetMaxBid(), GetConfig().estimationVariation);
            var from = thumb.Object.Position;
            thumb.Shake();
            Send(new TriggerRewardEvent(new RewardValueData { rewardType = EnumType.CURRENCY, rewardSubType = CurrencyType.SC, value = (least + most) / 2 },
                new Vector2(from.X, from.Y + HopWidth), _ => Send(new OnPowerUpWalletUsed(rival.bidderIndex, least, most)), from, forceUseEndPosition: true, showText: false));
            await Wait.Seconds(Between);
        }
        await Wait.Seconds(ShownSeconds);
    }
}

namespace Vantor;

/// <summary>The power-up that sells coins to a player who can't pay the next bid.</summary>
public class SCOfferPowerUp : AuctionPowerUpBase
{
    const string REWARD_TEXT_FORMAT = "<sprite=0>+{0}";

    public Text rewardText = null!;

    /// <summary>True once the time for buying the offered coins is over. The offer then doesn't appear again for this storage unit.</summary>
    bool powerUpExpired;

    public override string PowerUpType => "scOffer";

    public override PowerUpSCOffer GetConfig() => Configs.scOffer;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        var offeredCoins = GetConfig().GetAmount(GameData.PlayerStatus.level);
        rewardText.Content = string.Format(CultureInfo.InvariantCulture, REWARD_TEXT_FORMAT, HelperConvertAndFormat.FormatNumber(offeredCoins));

        listenersWhileEnabled.Add<OnAuctionOpened>(_ => powerUpExpired = false).Add<OnAuctionNextBidAnnounced>(_ => UpdatePowerUp());
    }

    protected override void OnUnitClosed()
    {
        powerUpExpired = true;
        base.OnUnitClosed();
    }

    public void UpdatePowerUp()
    {
        if (ShouldShow())
            Show();
    }

    public override bool ShouldShow() => base.ShouldShow() && !powerUpExpired && NeedsCoinsForNextBid();

    /// <summary>Returns true if the player doesn't have the highest bid, and has too few coins for the next one.</summary>
    bool NeedsCoinsForNextBid()
    {
        if (Gameplay.GetCurrentUnit() is not ClassicAuctionUnitModel unit)
            return false;

        return !unit.IsOwnedByPlayer() && runtimePlayerWallet.Value.Data.Coins < unit.nextBidValue;
    }

    protected override IEnumerator DelayedHide()
    {
        yield return base.DelayedHide();
        powerUpExpired = true;
    }

    /// <summary>
    /// Called when the player has bought coins with this power-up. Updates the bid button, because the player may now have enough money for the next bid.
    /// </summary>
    protected override Task ApplyPowerUp()
    {
        World.Scenes.Find<ClassicAuctionGameplayView>()?.UpdateBidButton();
        return Task.CompletedTask;
    }
}

namespace Vantor;

/// <summary>Throws one rival out of the bidding for a unit: the player says whom, and a boot does the rest.</summary>
public partial class KickPowerUp : RecurringPowerUp
{
    const float FlySeconds = 0.5f, HitPause = 0.12f, AwaySeconds = 0.6f, SettleSeconds = 0.35f;

    /// <summary>The rivals to choose from, by their places.</summary>
    public UIBidderThumb[] bidderThumbs = [];
    public UIPage selectionPage = null!;

    /// <summary>The boot, and where it comes from and goes to.</summary>
    public SceneObject kickPivot = null!, kickStart = null!, outScreenPosition = null!;

    TaskCompletionSource? selectionTcs;
    bool isKicking;

    public override string PowerUpType => "kick";

    public override PowerUpKick GetConfig() => Configs.kick;

    protected override (float Least, float Most) Delay => (GetConfig().minSecondsToAppear, GetConfig().maxSecondsToAppear);

    /// <summary>The unit that it is used on.</summary>
    public override string GetExtraId() => Gameplay.currentUnitIndex.ToString(CultureInfo.InvariantCulture);

    public override bool CanBuyPowerUp() => true;

    static SceneObject SeatOf(UIBidderThumb thumb) => thumb.Object.Parent!;

    bool HasRivals => Array.Exists(bidderThumbs, static thumb => SeatOf(thumb).ActiveSelf);

    protected override void OnEnabled()
    {
        base.OnEnabled();
        whileEnabled.Add<OnAuctionBidderLeft>(e => Remove(e.bidderIndex));
    }

    protected override void OnUnitOpened()
    {
        foreach (var thumb in bidderThumbs)
            SeatOf(thumb).SetActive(true);
        base.OnUnitOpened();
    }

    public override bool ShouldShow() => base.ShouldShow() && HasRivals;

    void Remove(int bidder)
    {
        if (bidderThumbs.ElementAtOrDefault(bidder) is not { } thumb)
            return;
        SeatOf(thumb).SetActive(false);
        if (HasRivals)
            return;
        Hide();
        if (selectionPage.isPageEnabled)
            Finish();
    }

    protected override async Task ApplyPowerUp()
    {
        selectionTcs = new();
        kickPivot.SetActive(false);
        selectionPage.DoPageOpen();
        foreach (var (index, thumb) in bidderThumbs.Index())
        {
            thumb.SetKickSelectGroup(true);
            if (Gameplay.characterData.ElementAtOrDefault(index) is { } character)
                await thumb.LoadBidderIcon(character);
        }
        if (HasRivals)
            await selectionTcs.Task;
        else
            Finish();
    }

    public void OnBotClicked(int bidder)
    {
        if (!isKicking && selectionTcs is not null)
            StartRoutine(Kick(bidder));
    }

    IEnumerator Kick(int bidder)
    {
        isKicking = true;
        Gameplay.bidderBots[bidder].totalKicksReceived++;
        var chosen = bidderThumbs[bidder];
        foreach (var thumb in bidderThumbs)
            thumb.SetKickSelectGroup(thumb == chosen);
        var seat = SeatOf(chosen);
        kickPivot.SetActive(true);
        kickPivot.Position = kickStart.Position;
        kickPivot.LocalAngles = new(0, 0, -40);
        kickPivot.TweenRotation(Maths.FromAngles(new(0, 0, 25)), FlySeconds, Ease.QuadIn);
        yield return kickPivot.TweenPosition(seat.Position, FlySeconds, Ease.QuadIn);
        HelperCore.TriggerAudio(AudioList.AUCTION_POWER_UP_KICK);
        chosen.SetExpression(ExpressionType.ANGRY, autoHide: false);
        chosen.SetKickSelectGroup(false);
        yield return new WaitSeconds(HitPause);
        Send(new TriggerAuctionKickBidder(bidder));
        // he tumbles off the screen, and the boot after him
        var place = seat.LocalPosition;
        seat.TweenRotation(Maths.FromAngles(new(0, 0, 170)), AwaySeconds, Ease.Linear);
        seat.TweenPosition(outScreenPosition.Position, AwaySeconds, Ease.QuadIn);
        yield return kickPivot.TweenPosition(outScreenPosition.Position, AwaySeconds, Ease.QuadIn, delay: 0.08f);
        World.Tweens.Kill(seat);
        seat.SetActive(false);
        seat.LocalPosition = place;
        seat.LocalAngles = default;
        kickPivot.SetActive(false);
        yield return new WaitSeconds(SettleSeconds);
        Finish();
        if (!HasRivals)
            Hide();
    }

    void Finish()
    {
        selectionPage.DoPageClose();
        isKicking = false;
        selectionTcs?.TrySetResult();
        selectionTcs = null;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        selectionTcs?.TrySetResult();
    }
}

public class KickBig5PowerUp : KickPowerUp
{
    public override string PowerUpType => "kickBig5";

    public override PowerUpKick GetConfig() => Configs.kickBig5;

    public override bool IsEnabled() => GetConfig().enabled;
}

public class ExpellerBootPowerUp : KickPowerUp
{
    public override string PowerUpType => "expellerBoot";

    public override PowerUpKick GetConfig() => Configs.expellerBoot;
}

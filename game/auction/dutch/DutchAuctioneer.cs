using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>Lowers the price until somebody dares. The first bid wins.</summary>
public class DutchAuctioneer : AuctioneerBase
{
    const string CountDown = "CountDownToNextValue";
    const float PassedSeconds = 0.1f, SecondsToClose = 1;

    public AddressableScriptableReference<SettingsDutchAuctionGameplayScriptable> settingsDutchScriptable = new();

    /// <summary>The unit is decided, and no further price is named.</summary>
    bool auctionClosed;

    /// <summary>The rest of the present step: 1 when a price is named, 0 before the next.</summary>
    public float timePercentageToNextBid { get; private set; }

    public override void Initialize(ClassicAuctionUnitModel auctionUnitModel, List<int> maxBidForBots)
    {
        base.Initialize(auctionUnitModel, maxBidForBots);
        auctionClosed = false;
        timePercentageToNextBid = 0;
    }

    public override void StartAuction()
    {
        base.StartAuction();
        StartRoutine(CountDown, CountDownToNextValue());
    }

    /// <summary>Also the rivals take a breath again.</summary>
    protected override void GiveTime()
    {
        if (auctionClosed || timePercentageToNextBid == 0)
            return;
        AnnounceNextBidValue();
        StartRoutine(CountDown, CountDownToNextValue());
    }

    protected override int GetIncrementForValue(int value) => base.GetIncrementForValue(value - 1);

    protected override int CalculateNextBidValue() => PeekNextValue();

    /// <summary>The price after the present one.</summary>
    public int PeekNextValue() => auctionUnitModel.nextBidValue - GetIncrementForValue(auctionUnitModel.nextBidValue);

    IEnumerator CountDownToNextValue()
    {
        while (true)
        {
            var seconds = playerPassed ? PassedSeconds : settingsDutchScriptable.Value.Data.secondsToChangeValue;
            yield return WaitForSecondsWithPause(seconds, left => timePercentageToNextBid = left / seconds);
            // it doesn't run past somebody who is about to bid, however fast it falls
            while (!auctionClosed && Array.Exists(gameplayScriptable.Value.Data.bidderBots, static bot => bot.CanBid))
                yield return null;
            if (auctionClosed)
                yield break;
            SetNextBidValue();
            if (auctionUnitModel.nextBidValue < 1)
            {
                auctionClosed = true;
                CloseAuction();
                yield break;
            }
            AnnounceNextBidValue();
        }
    }

    protected override void OnAuctionBid(OnAuctionBid e)
    {
        if (auctionClosed)
            return;
        auctionClosed = true;
        StopRoutine(CountDown);
        StartRoutine(CloseSoon());
    }

    /// <summary>A second in which everybody sees who it was, and nobody can tap.</summary>
    IEnumerator CloseSoon()
    {
        HelperCore.StartLoading(LoadingScreenType.INVISIBLE);
        try
        {
            yield return new WaitSeconds(SecondsToClose);
            CloseAuction();
        }
        finally
        {
            HelperCore.FinishLoading(LoadingScreenType.INVISIBLE);
        }
    }

    protected override void OnAuctionPlayerPassed(OnAuctionPlayerPassed e)
    {
        base.OnAuctionPlayerPassed(e);
        if (!auctionClosed)
            StartRoutine(CountDown, CountDownToNextValue());
    }
}

using static Vantor.UI.UILoadingScreen;

namespace Vantor;

/// <summary>The auctioneer of a Dutch auction. Lowers the price of a storage unit step by step; the first bid wins.</summary>
public class DutchAuctioneer : AuctioneerBase
{
    const string CountDownRoutine = "CountDownToNextValue";
    const float StepSecondsAfterPass = 0.1f, SecondsToClose = 0.35f;

    public AddressableScriptableReference<SettingsDutchAuctionGameplayScriptable> settingsDutchScriptable = new();

    /// <summary>True once the unit is sold, or its price has fallen to 0.</summary>
    bool auctionClosed;

    /// <summary>The remaining fraction of the time until the price falls again: 1 when a price is announced, 0 just before the next one.</summary>
    public float timePercentageToNextBid { get; private set; }

    /// <summary>True if the time for the current price is over. The price only stays the same then if a rival is about to buy the storage unit.</summary>
    bool IsRivalBuying => timePercentageToNextBid == 0;

    public override void Initialize(ClassicAuctionUnitModel auctionUnitModel, List<int> maxBidForBots)
    {
        base.Initialize(auctionUnitModel, maxBidForBots);
        auctionClosed = false;
        timePercentageToNextBid = 0;
    }

    public override void StartAuction()
    {
        base.StartAuction();
        StartRoutine(CountDownRoutine, CountDownToNextValue());
    }

    /// <summary>Announces the current price again and restarts the time until the next one, so that the player can still bid at this price.</summary>
    protected override void RestartCountdown()
    {
        if (auctionClosed || IsRivalBuying)
            return;

        AnnounceNextBidValue();
        StartRoutine(CountDownRoutine, CountDownToNextValue());
    }

    /// <summary>Returns the difference between this price and the next lower one. The settings contain the steps to the next higher price.</summary>
    protected override int GetIncrementForValue(int value) => base.GetIncrementForValue(value - 1);

    protected override int CalculateNextBidValue() => PeekNextPrice();

    /// <summary>Returns the price after the current one.</summary>
    public int PeekNextPrice() => auctionUnitModel.nextBidValue - GetIncrementForValue(auctionUnitModel.nextBidValue);

    /// <summary>Lowers the price again and again, until a bidder buys the storage unit or the price has fallen to 0.</summary>
    IEnumerator CountDownToNextValue()
    {
        while (true)
        {
            yield return WaitForBids();
            if (auctionClosed)
                yield break;

            GoToNextPrice();
            if (auctionUnitModel.nextBidValue < 1)
                break;

            AnnounceNextBidValue();
        }

        // nobody has bought the storage unit
        auctionClosed = true;
        CloseAuction();
    }

    /// <summary>Gives all bidders time to buy at the current price. If a rival can pay this price, also waits until a bid closes the auction.</summary>
    IEnumerator WaitForBids()
    {
        var seconds = playerPassed ? StepSecondsAfterPass : settingsDutchScriptable.Value.Data.secondsToChangeValue;
        yield return WaitForSecondsWithPause(seconds, secondsLeft => timePercentageToNextBid = secondsLeft / seconds);

        while (!auctionClosed && CanRivalPay())
            yield return null;
    }

    bool CanRivalPay() => Array.Exists(gameplayScriptable.Value.Data.bidderBots, static bot => bot.CanBid);

    protected override void OnAuctionBid(OnAuctionBid e)
    {
        if (auctionClosed)
            return;

        // the first bid wins
        auctionClosed = true;
        StopRoutine(CountDownRoutine);
        StartRoutine(CloseAfterDelay());
    }

    /// <summary>Closes the bidding for the storage unit a moment after the bid. Until then an invisible loading screen blocks all taps.</summary>
    IEnumerator CloseAfterDelay()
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
            StartRoutine(CountDownRoutine, CountDownToNextValue());
    }
}

namespace Vantor.UI;

/// <summary>One style of a speech balloon: the object that is visible in this style, and the text on it.</summary>
public class AuctionDialogBotDialog
{
    public SceneObject balloon = null!;
    public Text text = null!;

    public void SetBalloon(string message)
    {
        text.Content = message;
        balloon.SetActive(true);
    }

    public void Reset()
    {
        balloon.SetActive(false);
        text.Content = "";
    }
}

/// <summary>The speech balloon of the auctioneer or of a bidder. It has several styles, and shows one at a time.</summary>
public partial class UIAuctionDialogView : Component
{
    const string BALLOON_SHOWING = "showing", BALLOON_SHOW_NORMAL = "normal", BALLOON_SHOW_HAMMER = "hammer",
        BALLOON_SHOW_EXCLAMATION = "exclamation", BALLOON_ELASTIC = "elastic";

    /// <summary>The expression for a countdown, which takes the place of the auctioneer's words.</summary>
    internal const ExpressionAuctioneer CountdownExpression = ExpressionAuctioneer.INSPECT;

    const int ElasticMilliseconds = 200;

    /// <summary>The indices of the styles in <see cref="botsDialogs"/>.</summary>
    const int OrdinaryStyle = 0, AngryStyle = 1, ThoughtfulStyle = 2, BidStyle = 3;

    public Animator dialogAnimator = null!;

    /// <summary>The styles of the auctioneer's balloon, in the order of <see cref="ExpressionAuctioneer"/>.</summary>
    public AuctionDialogBotDialog[] auctioneerDialogs = [];

    /// <summary>The styles of a rival's balloon, in this order: ordinary, angry, thoughtful, and for a bid.</summary>
    public AuctionDialogBotDialog[] botsDialogs = [];
    public AuctionDialogBotDialog? playerDialog;

    /// <summary>The ring that shows the remaining time of a countdown.</summary>
    public Image? timer;

    /// <summary>The colours of the countdown's ring, by the fraction of the time that has passed.</summary>
    public (float At, Colour Colour)[] timerColor = [];

    int currentRemainingTimeRoundedUp;
    ExpressionAuctioneer currentAuctioneerExpression = ExpressionAuctioneer.NONE;

    /// <summary>True while the balloon shows a countdown instead of the auctioneer's words.</summary>
    bool ShowsCountdown => currentAuctioneerExpression == CountdownExpression;

    /// <summary>True if the balloon shows a rival's bid, false if it shows another comment or is hidden. Always false for the player's balloon.</summary>
    public bool LastDialogIsBid { get; private set; }

    public void HideAllBalloon()
    {
        foreach (var dialog in auctioneerDialogs)
            dialog.Reset();
        foreach (var dialog in botsDialogs)
            dialog.Reset();
        playerDialog?.Reset();
    }

    public void HideDialog()
    {
        dialogAnimator.SetBool(BALLOON_SHOWING, false);
        LastDialogIsBid = false;
    }

    void ShowBalloon(AuctionDialogBotDialog dialog, string message, string trigger)
    {
        HideAllBalloon();
        dialog.SetBalloon(message);
        dialogAnimator.SetBool(BALLOON_SHOWING, true);
        dialogAnimator.SetTrigger(trigger);

        // if the balloon is still popping up with its last text, it must not pop up again afterwards
        dialogAnimator.ResetTrigger(trigger);
    }

    /// <summary>Shows a rival's bid or comment. The style of the balloon fits the rival's expression, but all bids look the same.</summary>
    public void ShowBotDialog(ExpressionType expression, string message, bool isBid)
    {
        var commentStyle = expression switch
        {
            ExpressionType.THOUGHTFUL => ThoughtfulStyle,
            ExpressionType.ANGRY => AngryStyle,
            _ => OrdinaryStyle,
        };
        var style = isBid ? BidStyle : commentStyle;
        ShowBalloon(botsDialogs[style], message, BALLOON_SHOW_NORMAL);
        LastDialogIsBid = isBid;
    }

    public void ShowPlayerDialog(ExpressionType expression, string message) => ShowBalloon(playerDialog!, message, BALLOON_SHOW_NORMAL);

    /// <summary>Shows the auctioneer's words. The expression decides the style of the balloon, and the animation with which it appears.</summary>
    /// <param name="ignoreExtraAnimation">True to let the balloon only pop up, without the animations for urgent calls and for a sale.</param>
    public void ShowAuctioneerDialog(ExpressionAuctioneer expression, string message, bool ignoreExtraAnimation)
    {
        currentAuctioneerExpression = expression;
        var animation = expression switch
        {
            ExpressionAuctioneer.URGENT when !ignoreExtraAnimation => BALLOON_SHOW_EXCLAMATION,
            ExpressionAuctioneer.SOLD when !ignoreExtraAnimation => BALLOON_SHOW_HAMMER,
            _ => BALLOON_SHOW_NORMAL,
        };

        // the balloons have the order of the expressions
        var balloonIndex = expression == ExpressionAuctioneer.NONE ? 0 : (int)expression;
        ShowBalloon(auctioneerDialogs[balloonIndex], message, animation);
    }

    /// <summary>Updates the countdown. Called in each frame, but the number only changes once a second.</summary>
    public void UpdateAuctioneerTimer(float remainingTime, float totalTime)
    {
        // the balloon swells during the last three seconds
        var seconds = (int)MathF.Ceiling(remainingTime);
        var isAlmostOver = seconds is 1 or 2 or 3;
        if (!ShowsCountdown)
            ShowAuctioneerDialog(CountdownExpression, $"{seconds}", ignoreExtraAnimation: true);
        else if (seconds != currentRemainingTimeRoundedUp)
            UpdateAuctioneerTimerText($"{seconds}", elastic: isAlmostOver).Forget();
        currentRemainingTimeRoundedUp = seconds;

        // the ring around the number empties
        var remainingFraction = totalTime > 0 ? remainingTime / totalTime : 0;
        timer!.FillFraction = remainingFraction;
        timer.Tint = GetTimerColour(passedFraction: 1 - remainingFraction);
    }

    /// <summary>Returns the colour of the countdown's ring. It changes gradually from one colour of the list to the next.</summary>
    Colour GetTimerColour(float passedFraction)
    {
        if (timerColor.Length == 0)
            return Colour.White;

        for (var index = 1; index < timerColor.Length; index++)
        {
            var previous = timerColor[index - 1];
            var next = timerColor[index];
            if (passedFraction <= next.At)
                return Colour.Lerp(previous.Colour, next.Colour, Maths.InverseLerp(previous.At, next.At, passedFraction));
        }

        return timerColor[^1].Colour;
    }

    /// <summary>Changes the number of the countdown, unless the balloon no longer shows the countdown.</summary>
    /// <param name="elastic">True to let the balloon swell before the number changes.</param>
    async Task UpdateAuctioneerTimerText(string text, bool elastic)
    {
        if (elastic)
        {
            dialogAnimator.SetTrigger(BALLOON_ELASTIC);
            await Wait.Milliseconds(ElasticMilliseconds);
        }

        // the auctioneer may have said something else during the delay
        if (!IsDestroyed && ShowsCountdown)
            auctioneerDialogs[(int)CountdownExpression].SetBalloon(text);
    }
}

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

    const int ElasticMilliseconds = 200;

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
    }

    public void ShowBotDialog(ExpressionType expression, string message, bool isBid)
    {
        ShowBalloon(botsDialogs[(isBid, expression) switch
        {
            (true, _) => 3,
            (_, ExpressionType.THOUGHTFUL) => 2,
            (_, ExpressionType.ANGRY) => 1,
            _ => 0,
        }], message, BALLOON_SHOW_NORMAL);
        LastDialogIsBid = isBid;
    }

    public void ShowPlayerDialog(ExpressionType expression, string message) => ShowBalloon(playerDialog!, message, BALLOON_SHOW_NORMAL);

    public void ShowAuctioneerDialog(ExpressionAuctioneer expression, string message, bool ignoreExtraAnimation)
    {
        currentAuctioneerExpression = expression;
        ShowBalloon(auctioneerDialogs[Math.Max(0, (int)expression)], message, (ignoreExtraAnimation, expression) switch
        {
            (false, ExpressionAuctioneer.URGENT) => BALLOON_SHOW_EXCLAMATION,
            (false, ExpressionAuctioneer.SOLD) => BALLOON_SHOW_HAMMER,
            _ => BALLOON_SHOW_NORMAL,
        });
    }

    /// <summary>Updates the countdown. Called in each frame, but the number only changes once a second.</summary>
    public void UpdateAuctioneerTimer(float remainingTime, float totalTime)
    {
        var seconds = (int)MathF.Ceiling(remainingTime);
        if (currentAuctioneerExpression != ExpressionAuctioneer.INSPECT)
            ShowAuctioneerDialog(ExpressionAuctioneer.INSPECT, $"{seconds}", ignoreExtraAnimation: true);
        else if (seconds != currentRemainingTimeRoundedUp)
            UpdateAuctioneerTimerText($"{seconds}", seconds is 1 or 2 or 3).Forget();
        currentRemainingTimeRoundedUp = seconds;
        var remainingFraction = totalTime > 0 ? remainingTime / totalTime : 0;
        timer!.FillFraction = remainingFraction;
        timer.Tint = GetTimerColour(1 - remainingFraction);
    }

    Colour GetTimerColour(float passedFraction)
    {
        for (var index = 1; index < timerColor.Length; index++)
            if (passedFraction <= timerColor[index].At)
                return Colour.Lerp(timerColor[index - 1].Colour, timerColor[index].Colour,
                    Maths.InverseLerp(timerColor[index - 1].At, timerColor[index].At, passedFraction));
        return timerColor.Length > 0 ? timerColor[^1].Colour : Colour.White;
    }

    async Task UpdateAuctioneerTimerText(string text, bool elastic)
    {
        if (elastic)
        {
            dialogAnimator.SetTrigger(BALLOON_ELASTIC);
            await Wait.Milliseconds(ElasticMilliseconds);
        }

        if (!IsDestroyed && currentAuctioneerExpression == ExpressionAuctioneer.INSPECT)
            auctioneerDialogs[(int)ExpressionAuctioneer.INSPECT].SetBalloon(text);
    }
}
